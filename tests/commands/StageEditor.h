/*
 * Edits a room at random through a RoomStage, so that real faces and connectors exist between
 * edits. Edit draws one action, which commits its commands through Do, and then runs the update
 * pass. Within an action that uses Do, faces are still those of the last pass, even after a first
 * command. Undo, Redo and the adding of slopes run the pass by themselves. The grid positions come
 * from Raster, and the seed decides the whole sequence for a given room and standard library.
 */
#pragma once
#include <random>

#include "commands/NoSelection.h"
#include "commands/RoomStage.h"
#include "commands/core/EditInfos.h"
#include "commands/core/ElementFactories.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BoxCommands.h"
#include "commands/elements/DeleteCommands.h"
#include "commands/elements/MuralCommands.h"
#include "commands/walls/ReverseOutlineCommand.h"
#include "commands/walls/WallCommands.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/products/SurfaceMaterial.h"
#include "model/room/WallChain.h"

namespace tessor {

// Edits a room at random, as a user could, with the update pass after each edit. Everything is placed on a coarse grid,
// so that elements often touch.
class StageEditor {
 public:
  // The room needs walls from the start, because several actions use the picked wall without a
  // check. Delete takes a wall away only while there are more than three. The stage's constructor
  // runs the update pass, so faces are ready for the first edit.
  StageEditor(Ref<Room> room, unsigned seed) : Stage(std::move(room)), _random(seed) {}

  void Edit() {
    using Action = void (StageEditor::*)();
    // Five of the 19 entries are pairs: MoveWall, PlaceBlock, MoveBlock, PlaceDoor and Cover each
    // come up in 2 of 19 edits on average, the others in 1.
    static constexpr Action actions[] = {
        &StageEditor::MoveWall,     &StageEditor::MoveWall,   &StageEditor::ChangeWall,   &StageEditor::DrawWall,
        &StageEditor::PlaceBlock,   &StageEditor::PlaceBlock, &StageEditor::MoveBlock,    &StageEditor::MoveBlock,
        &StageEditor::PlaceDoor,    &StageEditor::PlaceDoor,  &StageEditor::MoveAperture, &StageEditor::Delete,
        &StageEditor::Cover,        &StageEditor::Cover,      &StageEditor::FillCorner,   &StageEditor::AddSlope,
        &StageEditor::ChangeHeight, &StageEditor::Reverse,    &StageEditor::UndoAndRedo};
    (this->*actions[Below(std::size(actions))])();
    Stage.Frame();
  }

  // Each face gets a material of its own.
  void CoverAll() {
    // Each face is a commit of its own, so undoing this takes as many steps as there are faces.
    // One update pass at the end serves them all.
    for (const Ref<ConstructionFace>& face : AllFaces()) CoverBackground(face);
    Stage.Frame();
  }

  void Undo() { Stage.Undo(); }
  void Redo() {
    Stage.Commands.Redo();
    Stage.Frame();
  }

  RoomStage Stage;
  // Replace it with a catalogue's door if the room is to be saved.
  Ref<const ConstructiveAperture> Door = New<ConstructiveAperture>();

 private:
  size_t Below(size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(_random); }
  template <class T>
  Ref<T> Pick(const std::vector<Ref<T>>& items) {
    return items.empty() ? Ref<T>() : items[Below(items.size())];
  }
  // Gives a multiple of the step, starting at zero: Raster(5) is one of 0, 200, 400, 600 and 800
  // mm.
  Distance Raster(size_t count, float step = 200) { return Distance::FromMM(step * float(Below(count))); }
  void Do(Ref<CommandBase> command) { DoAndCommit(Stage.Commands, std::move(command)); }
  Room& EditedRoom() { return *Stage.Room; }

  void MoveWall() {
    const Ref<Wall> wall = Pick(EditedRoom().Walls);
    // Shifts by -200 to 200 mm along the face's normal; a draw of 0 gives (0 - 2) * 100 = -200.
    // The cast comes before the subtraction, since an unsigned 0 - 2 would wrap round. Both ends
    // move by the same amount, so the wall asks for the same length and direction as before.
    const Float2 sideways = wall->FrontFace->CoordinateSpace->Normal.XY() * (float(Below(5)) - 2) * 100;
    const Distance2 by = Distance2::FromMM(sideways);
    const WallPlaces places{{wall, wall->StartKnot->Location + by, wall->EndKnot->Location + by}};
    Do(New<MoveWallsCommand>(EditedRoom(), places, Below(2) ? MovedBy::Hand : MovedBy::Measure));
  }

  void ChangeWall() {
    const Ref<Wall> wall = Pick(EditedRoom().Walls);
    // The wall grows by 0 or 100 mm, and its thickness becomes 250 or 50 mm. Both commands get the
    // same end point, calculated once from the wall before the change, and each is an undo step of
    // its own.
    const Distance length = WallExtensions::Length(*wall) + Raster(2, 100),
                   thickness = Distance::FromMM(250) - Raster(2);
    const Distance2 end = WallExtensions::EndKnotLocationForLength(*wall, length);
    Do(New<MoveWallsCommand>(EditedRoom(), WallPlaces{{wall, wall->StartKnot->Location, end}}, MovedBy::Measure));
    Do(New<SetWallParametersCommand>(wall, end, thickness, EditedRoom()));
  }
  // Draws a wall between the two loose ends, if the outline has exactly one gap.
  void DrawWall() {
    std::vector<Ref<WallKnot>> ends;
    for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(EditedRoom()))
      if (As<WallKnot1>(knot)) ends.push_back(knot);
    // One gap leaves two loose ends and a closed outline none. With more than two it would be
    // unclear which ends belong together, so nothing is drawn.
    if (ends.size() == 2)
      Do(New<CreateAttachedWallCommand>(EditedRoom(), ends[0]->Location, ends[1]->Location, Distance::FromMM(150),
                                        false));
  }
  void Reverse() {
    if (!RoomExtensions::IsClosed(EditedRoom())) Do(New<ReverseOutlineCommand>(EditedRoom()));
  }

  void FillCorner() {
    // Only the size is given; location and rotation keep their defaults. If the picked wall ends
    // in an open end instead of a joint, there is no corner and nothing happens.
    const BoxObjectPositionInfo size{{}, {}, Distance3::FromMM(300, 400, 2000)};
    if (const Ref<WallKnot2> corner = As<WallKnot2>(Pick(EditedRoom().Walls)->EndKnot))
      Do(New<CreateCornerMuralCommand>(EditedRoom(), size, _muralMetadata, corner));
  }

  // The height is 500, 1500 or 2500 mm, and the centre lies at half of it so that the block stands
  // on the floor: 1500 gives a centre at 750. One block in four is turned by 30 degrees, the
  // others are not turned.
  BoxObjectPositionInfo AnyBlock() {
    const Distance height = Raster(3, 1000) + Distance::FromMM(500);
    const Distance3 size(Distance::FromMM(800), Distance::FromMM(400), height);
    return {{Raster(20), Raster(20), height / 2}, Angle::FromDegrees(Below(4) == 0 ? 30 : 0), size};
  }
  void PlaceBlock() {
    const BoxObjectPositionInfo position = AnyBlock();
    Do(New<CreateBlockCommand>(EditedRoom(), position, DefaultBlockFactory(_muralMetadata, position.Scale)));
  }
  // The new position comes from AnyBlock, so the size and the angle change along with the place.
  void MoveBlock() {
    if (const Ref<Mural> mural = Pick(EditedRoom().Murals))
      Do(New<MuralMoveResizeCommand>(EditedRoom(), mural, AnyBlock()));
  }

  // Picks a random host for an opening: a wall, a block or, for windows, a roof slope.
  AperturableData AnyHost(Distance3 size, Distance mountingHeight) {
    // The height decides the kind: the 2000 mm of PlaceDoor make a door, the 600 mm of
    // MoveAperture a window.
    const bool isWindow = size.Z < Distance::FromMM(1500);
    const Distance3 point(Raster(20), Raster(20), Distance::Zero);
    return AperturableHelper(EditedRoom())
        .GetNearestAperturable(point, isWindow ? OpeningType::Window : OpeningType::Door)
        ->GetAperturableData(point, size.X, size.Z, mountingHeight);
  }
  // Chooses a point 100 to 1900 mm past the start of the segment where the host accepts openings,
  // in steps of 200. Callers first make sure that the host has a face.
  CoordinateSpace2d AnyPlaceIn(const AperturableData& host) {
    const CoordinateSpace2d& face = host.CoordinateSpace;
    const Float2 place = host.PlaceableSegment.Start + Float2(Raster(10).ToMM() + 100, 0);
    return {face.ToGlobalSpace(place), face.DirectionY, face.DirectionX};
  }
  void PlaceDoor() {
    const Distance3 size = Distance3::FromMM(800, 150, 2000);
    const AperturableData host = AnyHost(size, Distance::Zero);
    if (!host.ConstructionFace) return;
    Do(New<CreateApertureCommand>(EditedRoom(), size, Door, AnyPlaceIn(host), host.ConstructionFace->Parent,
                                  *host.ConstructionFace));
  }
  void MoveAperture() {
    const Ref<Aperture> aperture = Pick(EditedRoom().Apertures);
    // A door that is picked here shrinks to 600 by 600 mm as well, and its new host is searched as
    // for a window.
    const Distance3 size = Distance3::FromMM(600, 150, 600);
    const AperturableData host = AnyHost(size, Raster(5));
    if (!aperture || !host.ConstructionFace) return;
    Do(New<ApertureMoveResizeCommand>(EditedRoom(), aperture, host.ConstructionFace->Parent,
                                      ApertureEditInfo{size, AnyPlaceIn(host)}, host.ConstructionFace));
  }

  // With a mural in the room, half of the calls delete one. Otherwise an opening goes, if there is
  // any, and a wall only when no opening is left and more than three walls remain.
  void Delete() {
    if (const Ref<Mural> mural = Pick(EditedRoom().Murals); mural && Below(2))
      Do(MuralDeleteCommandMaker::CreateMuralDeleteCommand(mural, EditedRoom()));
    else if (const Ref<Aperture> aperture = Pick(EditedRoom().Apertures))
      Do(New<DeleteApertureCommand>(EditedRoom(), aperture));
    else if (EditedRoom().Walls.size() > 3)
      Do(WallDeleteCommandMaker::CreateWallDeleteCommand(Pick(EditedRoom().Walls), EditedRoom()));
  }

  std::vector<Ref<ConstructionFace>> AllFaces() {
    return RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(EditedRoom()));
  }
  TexturedRegionFactory NewMaterial() {
    const auto metadata = New<SurfaceMaterial::MaterialMetadata>();
    // The running number gives each material a different ID, so coverings can be told apart. It
    // does not go back on undo, so no ID is used twice by one editor.
    metadata->MaterialID = std::to_string(_materials++);
    return TexturedRegionFactory(New<SurfaceMaterial>(SurfaceMaterial{Mm(500, 400), metadata}));
  }
  void CoverBackground(const Ref<ConstructionFace>& face) {
    // Keeps its own reference to the old region, because the command puts another one in its
    // place. The new region fills the whole face and takes over the old transform.
    const Ref<SurfaceRegion> old = face->BackgroundRegion;
    Do(New<ReplaceRegionCommand>(_selection, old, NewMaterial().MakeRegion(face->Area, old->Transform), face, true));
  }
  // Covers a random face with a new material, either as its background or as a region on it.
  void Cover() {
    const Ref<ConstructionFace> face = Pick(AllFaces());
    if (Below(2)) return CoverBackground(face);
    const Area area(Raster(10).ToMM(), Raster(10).ToMM(), 700, 500);
    Do(New<CreateRegionCommand>(_selection, NewMaterial().MakeRegion(area, {}), face, false));
  }

  void AddSlope() {
    const Ref<Wall> wall = Pick(EditedRoom().Walls);
    // A wall gets at most one slope; a wall that has one is left alone.
    if (!BindingExtensions::GetBoundChildren<RoofBevel>(*wall, EditedRoom()).empty()) return;
    Stage.AddSlope(wall, 900, 45);
  }
  void ChangeHeight() { Do(New<SetWallHeightCommand>(EditedRoom(), Distance::FromMM(2500) + Raster(3))); }

  void UndoAndRedo() {
    // Undoes up to three steps and redoes half as many, rounded down: 3 back and 1 forward leaves
    // two steps undone, and the next edit continues from there. Both loops stop early when the
    // history runs out.
    const size_t steps = Below(4);
    for (size_t i = 0; i < steps && Stage.Commands.CanUndo(); i++) Undo();
    for (size_t i = 0; i < steps / 2 && Stage.Commands.CanRedo(); i++) Redo();
  }

  std::mt19937 _random;
  NoSelection _selection;
  int _materials = 0;
  // Shared by all the blocks that this editor places.
  const Ref<MuralMetadata> _muralMetadata =
      New<MuralMetadata>(MultilingualStringContainer("Block"), "1", MultilingualStringContainer());
};

}  // namespace tessor
