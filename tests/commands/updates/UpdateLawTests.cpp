#include <gtest/gtest.h>

#include <random>

#include "commands/NoSelection.h"
#include "commands/RoomStage.h"
#include "commands/core/EditInfos.h"
#include "commands/core/ElementFactories.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/BoxCommands.h"
#include "commands/elements/DeleteCommands.h"
#include "commands/elements/MuralCommands.h"
#include "commands/elements/RoofBevelCommands.h"
#include "commands/walls/ReverseOutlineCommand.h"
#include "commands/walls/WallCommands.h"
#include "model/RecordedRooms.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Indicators.h"
#include "model/products/SurfaceMaterial.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

// Edits a recorded room at random, as a user could. Everything is placed on a raster, so that it touches.
class Editor {
 public:
  Editor(const std::string& room, unsigned seed) : Stage(LoadRoom(room)), _random(seed) {}

  void Edit() {
    using Action = void (Editor::*)();
    static constexpr Action actions[] = {
        &Editor::MoveWall,     &Editor::MoveWall,     &Editor::ChangeWall, &Editor::DrawWall,   &Editor::PlaceBlock,
        &Editor::PlaceBlock,   &Editor::MoveBlock,    &Editor::MoveBlock,  &Editor::PlaceDoor,  &Editor::PlaceDoor,
        &Editor::MoveAperture, &Editor::Delete,       &Editor::Cover,      &Editor::Cover,      &Editor::FillCorner,
        &Editor::AddSlope,     &Editor::ChangeHeight, &Editor::Reverse,    &Editor::UndoAndRedo};
    (this->*actions[Below(std::size(actions))])();
    Stage.Frame();
  }

  void Undo() {
    Stage.Commands.Undo();
    Stage.Frame();
  }
  void Redo() {
    Stage.Commands.Redo();
    Stage.Frame();
  }

  RoomStage Stage;

 private:
  size_t Below(size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(_random); }
  template <class T>
  Ref<T> Pick(const std::vector<Ref<T>>& items) {
    return items.empty() ? Ref<T>() : items[Below(items.size())];
  }
  Distance Raster(size_t count, float step = 200) { return Distance::FromMM(step * float(Below(count))); }
  void Do(Ref<CommandBase> command) { DoAndCommit(Stage.Commands, std::move(command)); }
  Room& EditedRoom() { return *Stage.Room; }

  void MoveWall() {
    const Ref<Wall> wall = Pick(EditedRoom().Walls);
    const Float2 sideways = wall->FrontFace->CoordinateSpace->Normal.XY() * (float(Below(5)) - 2) * 100;
    const Distance2 by = Distance2::FromMM(sideways);
    Do(New<WallMoveCommand>(wall, EditedRoom().Floor, EditedRoom().Ceiling, wall->StartKnot->Location + by,
                            wall->EndKnot->Location + by));
  }

  void ChangeWall() {
    const Ref<Wall> wall = Pick(EditedRoom().Walls);
    const Distance length = WallExtensions::Length(*wall) + Raster(2, 100),
                   thickness = Distance::FromMM(250) - Raster(2);
    Do(New<SetWallParametersCommand>(wall, WallExtensions::EndKnotLocationForLength(*wall, length), thickness,
                                     EditedRoom()));
  }
  // Closes a gap.
  void DrawWall() {
    std::vector<Ref<WallKnot>> ends;
    for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(EditedRoom()))
      if (As<WallKnot1>(knot)) ends.push_back(knot);
    if (ends.size() == 2)
      Do(New<CreateAttachedWallCommand>(EditedRoom(), ends[0]->Location, ends[1]->Location, Distance::FromMM(150),
                                        false));
  }
  void Reverse() { Do(New<ReverseOutlineCommand>(EditedRoom())); }

  void FillCorner() {
    const BoxObjectPositionInfo size{{}, {}, Distance3::FromMM(300, 400, 2000)};
    if (const Ref<WallKnot2> corner = As<WallKnot2>(Pick(EditedRoom().Walls)->EndKnot))
      Do(New<CreateCornerMuralCommand>(EditedRoom(), size, nullptr, corner));
  }

  BoxObjectPositionInfo AnyBlock() {
    const Distance height = Raster(3, 1000) + Distance::FromMM(500);
    const Distance3 size(Distance::FromMM(800), Distance::FromMM(400), height);
    return {{Raster(20), Raster(20), height / 2}, Angle::FromDegrees(Below(4) == 0 ? 30 : 0), size};
  }
  void PlaceBlock() {
    const BoxObjectPositionInfo position = AnyBlock();
    Do(New<CreateBlockCommand>(EditedRoom(), position, DefaultBlockFactory(nullptr, position.Scale)));
  }
  void MoveBlock() {
    if (const Ref<Mural> mural = Pick(EditedRoom().Murals))
      Do(New<MuralMoveResizeCommand>(EditedRoom(), mural, AnyBlock()));
  }

  // A wall, a block or, for windows, a roof slope.
  AperturableData AnyHost(Distance3 size, Distance mountingHeight) {
    const bool isWindow = size.Z < Distance::FromMM(1500);
    const Distance3 point(Raster(20), Raster(20), Distance::Zero);
    return AperturableHelper(EditedRoom())
        .GetNearestAperturable(point, isWindow ? OpeningType::Window : OpeningType::Door)
        ->GetAperturableData(point, size.X, size.Z, mountingHeight);
  }
  CoordinateSpace2d AnyPlaceIn(const AperturableData& host) {
    const CoordinateSpace2d& face = host.CoordinateSpace;
    const Float2 place = host.PlaceableSegment.Start + Float2(Raster(10).ToMM() + 100, 0);
    return {face.ToGlobalSpace(place), face.DirectionY, face.DirectionX};
  }
  void PlaceDoor() {
    const Distance3 size = Distance3::FromMM(800, 150, 2000);
    const AperturableData host = AnyHost(size, Distance::Zero);
    if (!host.ConstructionFace) return;
    Do(New<CreateApertureCommand>(EditedRoom(), size, New<ConstructiveAperture>(), AnyPlaceIn(host),
                                  host.ConstructionFace->Parent, *host.ConstructionFace));
  }
  void MoveAperture() {
    const Ref<Aperture> aperture = Pick(EditedRoom().Apertures);
    const Distance3 size = Distance3::FromMM(600, 150, 600);
    const AperturableData host = AnyHost(size, Raster(5));
    if (!aperture || !host.ConstructionFace) return;
    Do(New<ApertureMoveResizeCommand>(EditedRoom(), aperture, host.ConstructionFace->Parent,
                                      ApertureEditInfo{size, AnyPlaceIn(host)}, host.ConstructionFace));
  }

  void Delete() {
    if (const Ref<Mural> mural = Pick(EditedRoom().Murals); mural && Below(2))
      Do(MuralDeleteCommandMaker::CreateMuralDeleteCommand(mural, EditedRoom()));
    else if (const Ref<Aperture> aperture = Pick(EditedRoom().Apertures))
      Do(New<DeleteApertureCommand>(EditedRoom(), aperture));
    else if (EditedRoom().Walls.size() > 3)
      Do(WallDeleteCommandMaker::CreateWallDeleteCommand(Pick(EditedRoom().Walls), EditedRoom()));
  }

  // Any face, as its background or with a region on it.
  void Cover() {
    const Ref<ConstructionFace> face =
        Pick(RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(EditedRoom())));
    const TexturedRegionFactory factory(New<SurfaceMaterial>());
    const Ref<SurfaceRegion> old = face->BackgroundRegion;
    if (Below(2))
      return Do(New<ReplaceRegionCommand>(_selection, old, factory.MakeRegion(face->Area, old->Transform), face, true));
    const Area area(Raster(10).ToMM(), Raster(10).ToMM(), 700, 500);
    Do(New<CreateRegionCommand>(_selection, factory.MakeRegion(area, {}), face, false));
  }

  void AddSlope() {
    const Ref<Wall> wall = Pick(EditedRoom().Walls);
    if (!BindingExtensions::GetBoundChildren<RoofBevel>(*wall, EditedRoom()).empty()) return;
    const auto slope = New<CreateRoofBevelCommand>(EditedRoom(), Distance::FromMM(900), Angle::FromDegrees(45));
    Stage.Commands.Do(slope);
    const auto child = New<RoofBevelBindingChild>(slope->NewRoofBevel);
    Stage.Commands.Do(BindingHelper::MakeObjectBindingCommand(EditedRoom(), wall, child));
    Do(New<InvalidateRoofBevelNeighborsCommand>(slope->NewRoofBevel, EditedRoom()));
  }
  void ChangeHeight() { Do(New<SetWallHeightCommand>(EditedRoom(), Distance::FromMM(2500) + Raster(3))); }

  void UndoAndRedo() {
    const size_t steps = Below(4);
    for (size_t i = 0; i < steps && Stage.Commands.CanUndo(); i++) Undo();
    for (size_t i = 0; i < steps / 2 && Stage.Commands.CanRedo(); i++) Redo();
  }

  std::mt19937 _random;
  NoSelection _selection;
};

// Where everything is, in mm, how many relations the room has, and what shows of each face and its regions, in cm².
// Caps count together, since they come and go with the outlines of their bodies.
std::vector<double> Measure(const Room& room) {
  std::vector<double> values{room.WallHeight.ToMM(), double(room.Indicators.size())};
  const auto addPoint = [&](Float3 point) { values.insert(values.end(), {point.X, point.Y, point.Z}); };
  const auto areaOf = [](const Area& area) { return area.CalculateArea() / 100; };
  for (const Ref<Wall>& wall : room.Walls) {
    addPoint({wall->StartKnot->Location.ToMM(), 0});
    addPoint({wall->EndKnot->Location.ToMM(), 0});
  }
  for (const Ref<Mural>& mural : room.Murals) addPoint(mural->Position->Location.ToMM());
  for (const Ref<Aperture>& aperture : room.Apertures) addPoint(aperture->FrontHalfCoordinateSpace().OriginNative);

  double caps = 0, coveredCaps = 0;
  for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room))) {
    if (!face->CanJoin()) {
      (As<EmptyRegion>(face->BackgroundRegion) ? caps : coveredCaps) += areaOf(face->BackgroundRegion->FinalArea);
      continue;
    }
    values.push_back(areaOf(face->OverlapArea));
    values.push_back(areaOf(face->BackgroundRegion->OriginalArea));
    values.push_back(areaOf(face->BackgroundRegion->FinalArea));
    for (const Ref<SurfaceRegion>& region : face->Regions()) values.push_back(areaOf(region->FinalArea));
  }
  values.insert(values.end(), {caps, coveredCaps});
  return values;
}

void ExpectSame(const std::vector<double>& values, const std::vector<double>& expected) {
  ASSERT_EQ(values.size(), expected.size());
  for (size_t i = 0; i < values.size(); i++) ASSERT_NEAR(values[i], expected[i], 1) << "value " << i;
}

constexpr int histories = 2, edits = 12;  // of each recorded room

TEST(UpdateRoom, LeavesTheSameRoomAfterAnEditAsAfterAFullRebuild) {
  for (const std::string& room : RecordedRooms())
    for (int seed = 0; seed < histories; seed++) {
      Editor editor(room, unsigned(seed));
      for (int edit = 0; edit < edits; edit++) {
        SCOPED_TRACE(room + ", seed " + std::to_string(seed) + ", edit " + std::to_string(edit));
        editor.Edit();
        if (edit % 3 != 2) continue;
        const std::vector<double> partial = Measure(*editor.Stage.Room);
        editor.Stage.Rebuild();
        ASSERT_NO_FATAL_FAILURE(ExpectSame(partial, Measure(*editor.Stage.Room)));
      }
    }
}

TEST(UpdateRoom, GivesTheSameRoomBackWhenEditsAreUndone) {
  for (const std::string& room : RecordedRooms())
    for (int seed = 0; seed < histories; seed++) {
      Editor editor(room, unsigned(seed));
      CommandsManager& commands = editor.Stage.Commands;
      for (int edit = 0; edit < edits; edit++) editor.Edit();
      while (commands.CanRedo()) editor.Redo();

      std::vector<std::vector<double>> states{Measure(*editor.Stage.Room)};
      while (commands.CanUndo()) {
        editor.Undo();
        states.push_back(Measure(*editor.Stage.Room));
      }
      while (commands.CanRedo()) {
        SCOPED_TRACE(room + ", seed " + std::to_string(seed) + ", step " + std::to_string(states.size()));
        states.pop_back();
        editor.Redo();
        ASSERT_NO_FATAL_FAILURE(ExpectSame(Measure(*editor.Stage.Room), states.back()));
      }
    }
}

}  // namespace
}  // namespace tessor
