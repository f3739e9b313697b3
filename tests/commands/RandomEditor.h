/*
 * Drives a room through random edits by sending commands to the given acceptor. Edit draws one
 * action from a table; the action picks its targets from the room as it now stands, does one or
 * more commands and commits them. An action that finds no target mostly changes nothing, which is
 * normal here. The draws come from one seeded generator, so a sequence depends on the seed, the
 * starting room and the standard library's distributions. Openings are placed through the
 * coordinate spaces of wall faces, so these must be set before the next edit, either by PlaceFaces
 * or by an update pass.
 */
#pragma once
#include <random>

#include "commands/NoSelection.h"
#include "commands/core/CommandsManager.h"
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
#include "commands/elements/RoomObjectCommands.h"
#include "commands/updates/UpdatesManager.h"
#include "commands/walls/MoveWallsCommand.h"
#include "commands/walls/ReverseOutlineCommand.h"
#include "commands/walls/WallCommands.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/products/SurfaceMaterial.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"

namespace tessor {

// Edits a room at random, as a user could.
class RandomEditor {
 public:
  // The faces are placed before the first edit, because OpeningIn reads the front face's
  // coordinate space, which has to hold a value by then.
  RandomEditor(unsigned seed, Ref<Room> room, ICommandsAcceptor& commands)
      : EditedRoom(std::move(room)), Commands(commands), _random(seed) {
    PlaceFaces();
  }

  void Edit() {
    using Action = void (RandomEditor::*)();
    // An action listed more than once is drawn more often: of the 18 entries DrawWall has three
    // and PlaceAperture two, so they come up in 3 and 2 of 18 edits on average. Adding or
    // reordering entries changes what a given seed does.
    static constexpr Action actions[] = {
        &RandomEditor::DrawWall,      &RandomEditor::DrawWall,       &RandomEditor::DrawWall,
        &RandomEditor::JoinOpenEnds,  &RandomEditor::ReverseOutline, &RandomEditor::ChangeWall,
        &RandomEditor::Delete,        &RandomEditor::PlaceAperture,  &RandomEditor::PlaceAperture,
        &RandomEditor::ChangeOpening, &RandomEditor::MoveOpening,    &RandomEditor::PlaceMural,
        &RandomEditor::MoveBox,       &RandomEditor::AddSlope,       &RandomEditor::ChangeSlope,
        &RandomEditor::PlaceObject,   &RandomEditor::Cover,          &RandomEditor::ChangeCovering};
    (this->*actions[Below(std::size(actions))])();
    // Walls may have been added or moved by the action, so their faces are placed anew before a
    // later action puts an opening on them.
    if (PlacesFaces) PlaceFaces();
  }

  bool PlacesFaces = true;  // turn it off if the update pass runs after each edit
  const Ref<Room> EditedRoom;
  // Held by reference, so the acceptor must outlive the editor.
  ICommandsAcceptor& Commands;

 private:
  // Both bounds of the distribution are inclusive, hence count - 1: Below(6) gives 0 to 5. The
  // count must be at least 1, since 0 - 1 would wrap round to the largest size_t.
  size_t Below(size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(_random); }
  bool Maybe() { return Below(2) == 0; }
  // Returns null for an empty list and draws no number then. Callers have to check the result
  // unless they know that the list has items.
  template <class T>
  Ref<T> Pick(const std::vector<Ref<T>>& items) {
    return items.empty() ? Ref<T>() : items[Below(items.size())];
  }
  // The points lie on a coarse grid, so that the ends of walls often meet.
  Distance2 AnyPoint() { return Distance2::FromMM(1000.0f * Below(6), 1000.0f * Below(6)); }
  // Gives 100.5 to 999.5 mm in steps of 1 mm, so a length is never zero and never a whole number
  // of millimetres.
  Distance AnyLength() { return Distance::FromMM(100.5f + Below(900)); }

  // Collects the knots of one type: WallKnot1 is the open end of a single wall, WallKnot2 the
  // joint between two walls.
  template <class T>
  std::vector<Ref<T>> Knots() {
    std::vector<Ref<T>> found;
    for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(*EditedRoom))
      if (const Ref<T> match = As<T>(knot)) found.push_back(match);
    return found;
  }

  // Stands in for the update pass: places the faces of walls and roof slopes, as far as openings need them.
  void PlaceFaces() {
    // Both sides of a wall get this same rectangle, whatever the wall's real length and height. It
    // is large enough to contain the points that OpeningIn chooses, with x from 0 to 2900 and y at
    // 300.
    const Area outline(0, 0, 6000, 2500);
    for (const Ref<Wall>& wall : EditedRoom->Walls) {
      const CoordinateSpace2d front = WallExtensions::GetWallFrontFaceCoordinateSpace(*wall, *EditedRoom);
      wall->FrontFace->Area = wall->BackFace->Area = outline;
      wall->FrontFace->CoordinateSpace = front;
      wall->BackFace->CoordinateSpace = WallExtensions::GetWallBackFaceCoordinateSpace(*wall, *EditedRoom);
    }
  }

  // Draws a wall, may drag its end about a few times and may join it to another, then discards or
  // commits.
  void DrawWall() {
    const Ref<WallKnot1> from = Pick(Knots<WallKnot1>());
    // If there is an open end, about half of the walls start exactly there, which lets outlines
    // grow; the others start anywhere on the grid.
    const Distance2 start = from && Maybe() ? from->Location : AnyPoint(), end = AnyPoint();
    // On a grid of 6 by 6 points both ends can coincide, and that would be a wall without length.
    // Nothing has been done yet, so there is nothing to commit either.
    if (start == end) return;
    const auto drawn = New<CreateAttachedWallCommand>(*EditedRoom, start, end, AnyLength(), Maybe());
    Commands.Do(drawn);
    // The moves keep the start and change the end, with no commit between them, like the steps of
    // one drag.
    for (int step = 0; step < 3; step++) {
      const Ref<Wall> wall = drawn->NewWall;
      if (Maybe())
        Commands.Do(
            New<WallMoveCommand>(wall, EditedRoom->Floor, EditedRoom->Ceiling, wall->StartKnot->Location, AnyPoint()));
    }
    // JoinOpenEnds commits by itself when it finds a fitting pair, so the Discard below can come
    // after a commit as well as before one.
    if (Maybe()) JoinOpenEnds();
    if (Below(5) == 0) Commands.Discard();
    Commands.Commit();
  }

  // Joins the end of one wall to the start of another at the start's location. The two knots are
  // picked independently, so this often does nothing: with two separate walls there are four open
  // ends and 16 possible picks, of which only 2 fit.
  void JoinOpenEnds() {
    // Both picks draw from the same set of knots. If the first is not null the set has items and
    // the second is not null either, so checking one is enough below.
    const Ref<WallKnot1> end = Pick(Knots<WallKnot1>()), start = Pick(Knots<WallKnot1>());
    if (end && end->Wall->EndKnot == end && start->Wall->StartKnot == start && end->Wall != start->Wall.Get())
      DoAndCommit(Commands, New<JoinKnotsCommand>(*EditedRoom, end, start, start->Location));
  }

  void ReverseOutline() { DoAndCommit(Commands, New<ReverseOutlineCommand>(*EditedRoom)); }

  // The height belongs to the room, so it may change even if there is no wall to pick.
  void ChangeWall() {
    const Ref<Wall> wall = Pick(EditedRoom->Walls);
    // Five times AnyLength gives heights from 502.5 to 4997.5 mm.
    if (Maybe()) Commands.Do(New<SetWallHeightCommand>(*EditedRoom, AnyLength() * 5));
    if (wall) {
      const WallPlaces places{{wall, wall->StartKnot->Location, AnyPoint()}};
      Commands.Do(New<MoveWallsCommand>(*EditedRoom, places, Maybe() ? MovedBy::Hand : MovedBy::Measure));
      // The end is read again after the move has been done, so that this command starts from where
      // the wall now ends and not from where it was.
      Commands.Do(New<SetWallParametersCommand>(wall, wall->EndKnot->Location, AnyLength(), *EditedRoom));
    }
    Commands.Commit();
  }

  // Each kind has the same chance, and a kind with no elements in the room is skipped without
  // trying another. The default case stands for the value 3, the room objects.
  void Delete() {
    switch (Below(4)) {
      case 0:
        if (const auto wall = Pick(EditedRoom->Walls))
          DoAndCommit(Commands, WallDeleteCommandMaker::CreateWallDeleteCommand(wall, *EditedRoom));
        break;
      case 1:
        if (const auto mural = Pick(EditedRoom->Murals))
          DoAndCommit(Commands, MuralDeleteCommandMaker::CreateMuralDeleteCommand(mural, *EditedRoom));
        break;
      case 2:
        if (const auto slope = Pick(EditedRoom->RoofBevels))
          DoAndCommit(Commands, RoofBevelDeleteCommandMaker::CreateRoofBevelDeleteCommand(slope, *EditedRoom));
        break;
      default:
        if (const auto object = Pick(EditedRoom->Objects))
          DoAndCommit(Commands, RoomObjectDeleteCommandMaker::CreateRoomObjectDeleteCommand(*EditedRoom, object));
    }
  }

  // Gives a place on the wall's front face, at 0 to 2900 mm in steps of 100 along the face's first
  // axis and 300 on its second. A draw of 7 gives the local point (700, 300). The face's
  // coordinate space must be set already.
  CoordinateSpace2d OpeningIn(const Wall& wall) {
    const CoordinateSpace2d& front = *wall.FrontFace->CoordinateSpace;
    return {front.ToGlobalSpace(Float2(100.0f * Below(30), 300)), front.DirectionY, front.DirectionX};
  }

  static Ref<ConstructiveAperture> MakeConstruction() {
    const auto construction = New<ConstructiveAperture>();
    construction->Metadata = New<ConstructiveAperture::ApertureMetadata>("", MultilingualStringContainer());
    return construction;
  }

  void PlaceAperture() {
    const Ref<Wall> wall = Pick(EditedRoom->Walls);
    if (!wall) return;
    const auto placed = New<CreateApertureCommand>(*EditedRoom, Distance3::FromMM(900, 150, 1200), MakeConstruction(),
                                                   OpeningIn(*wall), wall, *wall->FrontFace);
    Commands.Do(placed);
    // Half of the openings also get a mounting depth, inside the same commit as their creation.
    if (Maybe()) Commands.Do(New<SetApertureMountingDepth>(placed->NewAperture, AnyLength()));
    Commands.Commit();
  }

  void ChangeOpening() {
    const Ref<Aperture> aperture = Pick(EditedRoom->Apertures);
    if (!aperture) return;
    Commands.Do(New<SetApertureHingesDirection>(aperture, HingesDirections::Right));
    Commands.Do(New<SetApertureOpeningDirection>(aperture, OpeningDirections::Outside));
    // The distance is kept in the binding between the opening and its parent, not in the opening
    // itself, so the binding is looked up first.
    Commands.Do(New<SetApertureRelativeDistanceCommand>(BindingExtensions::TryGetParentBinding(*aperture, *EditedRoom),
                                                        Distance2(AnyLength(), {})));
    Commands.Commit();
  }

  void MoveOpening() {
    const Ref<Aperture> aperture = Pick(EditedRoom->Apertures);
    // Each step may pick another wall, so one commit can carry the opening across several walls
    // and sizes. Without an opening the loop does not run at all.
    for (int step = 0; aperture && step < 3; step++) {
      const Ref<Wall> wall = Pick(EditedRoom->Walls);
      const ApertureEditInfo info{{AnyLength(), AnyLength(), AnyLength()}, OpeningIn(*wall)};
      Commands.Do(New<ApertureMoveResizeCommand>(*EditedRoom, aperture, wall, info, wall->FrontFace));
    }
    Commands.Commit();
  }

  void PlaceMural() {
    const BoxObjectPositionInfo position{{AnyPoint(), AnyLength()}, Angle::FromDegrees(30)};
    const Ref<WallKnot2> corner = Pick(Knots<WallKnot2>());
    // A corner block needs a joint between two walls. While the room has none, the free-standing
    // block is always chosen.
    if (corner && Maybe())
      Commands.Do(New<CreateCornerMuralCommand>(*EditedRoom, position, nullptr, corner));
    else
      Commands.Do(New<CreateBlockCommand>(*EditedRoom, position,
                                          DefaultBlockFactory(nullptr, Distance3::FromMM(800, 200, 1000))));
    Commands.Commit();
  }

  void MoveBox() {
    const Ref<Mural> mural = Pick(EditedRoom->Murals);
    const Ref<RoomObject> object = Pick(EditedRoom->Objects);
    // In one step the mural and the object are sent to the same position and size, so they can end
    // up in the same place. The object moves in each step, the mural in about half of them.
    for (int step = 0; step < 3; step++) {
      const BoxObjectPositionInfo position{{AnyPoint(), {}}, {}, {AnyLength(), AnyLength(), AnyLength()}};
      if (mural && Maybe()) Commands.Do(New<MuralMoveResizeCommand>(*EditedRoom, mural, position));
      if (object) Commands.Do(New<RoomObjectMoveResizeCommand>(*EditedRoom, object, position));
    }
    Commands.Commit();
  }

  void AddSlope() {
    const Ref<Wall> wall = Pick(EditedRoom->Walls);
    if (!wall) return;
    // The slope is created without naming a wall. A second command binds it to the wall, and the
    // neighbours are invalidated after that, when the binding is in place. One commit covers the
    // three commands.
    const auto slope = New<CreateRoofBevelCommand>(*EditedRoom, AnyLength(), Angle::FromDegrees(40));
    Commands.Do(slope);
    Commands.Do(
        BindingHelper::MakeObjectBindingCommand(*EditedRoom, wall, New<RoofBevelBindingChild>(slope->NewRoofBevel)));
    Commands.Do(New<InvalidateRoofBevelNeighborsCommand>(slope->NewRoofBevel, *EditedRoom));
    Commands.Commit();
  }

  void ChangeSlope() {
    const Ref<RoofBevel> slope = Pick(EditedRoom->RoofBevels);
    if (!slope) return;
    Commands.Do(New<SetRoofBevelMountingHeightCommand>(*EditedRoom, slope, EditedRoom->WallHeight));
    Commands.Do(New<SetRoofBevelDepthCommand>(*EditedRoom, slope, AnyLength()));
    Commands.Commit();
  }

  // Each object has a socket and a pin.
  void PlaceObject() {
    const Ref<RoomObjectData> data = New<RoomObjectData>();
    data->Punkts = {New<Punkt>(), New<Punkt>()};
    // Only the first point is given a type; the second keeps the one that a new Punkt starts with.
    data->Punkts[0]->ConnectionPointType = Punkt::PunktType::Socket;
    data->Dimensions = Distance3::FromMM(100, 100, 100);
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    // If the room has an object already, the new one takes exactly its position, which gives the
    // socket search below a possible partner at the same place. Otherwise it goes to a random grid
    // point.
    const Ref<RoomObject> holder = Pick(EditedRoom->Objects);
    const auto placed = New<CreateRoomObjectCommand>(
        *EditedRoom, holder ? *holder->Position : BoxObjectPositionInfo{{AnyPoint(), {}}, {}}, data);
    Commands.Do(placed);
    // The result is null if no binding can be made, and the object then stays unbound.
    if (const auto plugged = BindingHelper::TryMakeSocketBindingCommand(*EditedRoom, CoordinateSpace2d::XYSpace(),
                                                                        placed->NewRoomObject))
      Commands.Do(plugged);
    // Unbinding may follow at once within the same commit, so binding and unbinding also occur as
    // parts of one step.
    if (Maybe())
      if (const auto unplugged = BindingHelper::TryMakeUnbindCommand(*EditedRoom, *placed->NewRoomObject))
        Commands.Do(unplugged);
    Commands.Commit();
  }

  void Cover() {
    const Ref<ConstructionFace>& face = EditedRoom->Floor->Face;
    const auto material = New<SurfaceMaterial>();
    material->Metadata = New<SurfaceMaterial::MaterialMetadata>();
    const TexturedRegionFactory factory(material);
    // The region is 500 to 999 mm wide and 500 mm high.
    const Ref<SurfaceRegion> region = factory.MakeRegion(
        Area(0, 0, 500 + Below(500), 500), AffineTransform::CreateTransform(1, 1, 0, Geom2D::Vector2D(100, 200)));
    const Ref<SurfaceRegion> present = Pick(face->Regions());
    // Half of the calls replace the floor's background. If the floor has regions, a quarter
    // replace one of them and a quarter add a new one; if it has none, the other half all add one.
    // The last argument is true only for the background.
    if (Maybe())
      DoAndCommit(Commands, New<ReplaceRegionCommand>(_selection, face->BackgroundRegion, region, face, true));
    else if (present && Maybe())
      DoAndCommit(Commands, New<ReplaceRegionCommand>(_selection, present, region, face, false));
    else
      DoAndCommit(Commands, New<CreateRegionCommand>(_selection, region, face, false));
  }

  void ChangeCovering() {
    const Ref<ConstructionFace>& face = EditedRoom->Floor->Face;
    const Ref<SurfaceRegion> region = Pick(face->Regions());
    if (!region) return;
    for (int step = 0; step < 3; step++) {
      Commands.Do(New<SetRegionOffsetPointCommand>(face, region, AnyPoint()));
      // Numbers such as 1.1 and 0.7 have no exact binary form. Undoing such a transform by
      // calculating backwards would rarely give the same bits, so a bitwise comparison can tell
      // that apart from restoring the old value.
      Commands.Do(New<RegionEditCommand>(
          face, region, AffineTransform::CreateTransform(1.1, 0.7, 0.3, Geom2D::Vector2D(0.1 * Below(10), 3))));
    }
    Commands.Do(New<BringRegionToFrontCommand>(face, region));
    if (const auto textured = As<TexturedSurfaceRegion>(region))
      Commands.Do(New<SetTexturedRegionTextureSize>(face, textured, AnyPoint()));
    // Deleting comes last, because the commands above work on a region that is still on the face.
    if (Maybe()) Commands.Do(New<DeleteRegionCommand>(face, region, false));
    Commands.Commit();
  }

  // Each draw advances this state, so one draw more or less in an action changes everything that
  // follows for the same seed.
  std::mt19937 _random;
  NoSelection _selection;
};

}  // namespace tessor
