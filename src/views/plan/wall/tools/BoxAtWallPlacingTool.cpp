/*
 * Finds a place where a box touches the shown wall and creates a block or a room object there.
 * FindPlace tries the box as it is, then shortened, then turned, and takes the first for which
 * ClampAt finds room along the wall. The clamp it returns then keeps the box within that room and
 * at a height the roof allows. The room object's tool also lets the pointer over a socket override
 * snapping and constraints, and does the plugging in the same undo step as the creation.
 */
#include "views/plan/wall/tools/BoxAtWallPlacingTool.h"

#include <algorithm>

#include "commands/core/ElementFactories.h"
#include "commands/elements/MuralCommands.h"
#include "commands/elements/RoomObjectCommands.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/constraints/BoxPlacing.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/input/InputEvents.h"
#include "views/plan/wall/WallView.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor::WallBehaviors {

using namespace CrossBehaviorInteractionEvents;

std::optional<WallPlacingTool::PlaceAtWall> BoxAtWallPlacingTool::FindPlace(const Ref<Wall>& wall,
                                                                            BoxObjectPositionInfo inMiddle) {
  const BoxObjectPositionInfo whole = TouchWall(inMiddle);
  const auto shortened = BoxSpace(Context().Room(), _roof).Shorten(whole, *wall);
  // The order is the order of preference. ClampAt gives an empty function if the box has no room
  // along the wall, and the next candidate is tried.
  for (const auto& box : {std::optional(whole), shortened, Turn(whole, *wall)}) {
    auto clamp = box ? ClampAt(*wall, *box) : nullptr;
    if (!clamp) continue;
    // GetAngleAt reads this later to decide whether the box may be flipped.
    _isTurned = box->Rotation != whole.Rotation;
    return PlaceAtWall{*box, std::move(clamp)};
  }
  return {};
}

// The box in the middle of the shown wall, and so far before it that it touches it.
BoxObjectPositionInfo BoxAtWallPlacingTool::TouchWall(BoxObjectPositionInfo box) const {
  const Float3 inwards = View().GetCoordinateSpace().Normal;
  float reach = 0;
  // The reach is how far the box extends from its centre towards the wall. A box 600 deep that
  // stands parallel to the wall gives 300, a square one of 600 turned by 45 degrees about 424.
  // Only offsets from the centre count, so it doesn't matter where the box was before.
  for (const Distance2 corner : BoxObjectPositionedItemDrawer::GetTopViewPolygon(box))
    reach = std::max(reach, Float2::Dot((box.Location.XY() - corner).ToMM(), inwards.XY()));
  box.Location = Elevation().GetCenter() + Distance3::FromMM(inwards * reach);
  return box;
}

std::optional<BoxObjectPositionInfo> BoxAtWallPlacingTool::Turn(BoxObjectPositionInfo box, const Wall& wall) const {
  const Ref<Wall> across = BoxPlacing::FindWallAcross(Context().Room(), wall, box.Location.XY());
  if (!across) return std::nullopt;
  box.Rotation = WallExtensions::Angle(*across);
  // Turning changes the reach, so the distance from the wall is worked out again. A box 2000 long
  // and 500 deep has its centre 250 from the wall, and 1000 after a quarter turn.
  return TouchWall(box);
}

// The back of a turned box is towards the nearer of the two walls beside the shown one.
Angle BoxAtWallPlacingTool::GetAngleAt(const BoxObjectPositionInfo& position) const {
  if (!_isTurned) return position.Rotation;
  // Measures how far the middle of the back would be from its nearest wall if the box had this
  // angle.
  const auto getGap = [&](Angle angle) {
    BoxObjectPositionInfo turned = position;
    turned.Rotation = angle;
    const Distance2 back = BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(turned, KeyPoint::TopMiddle);
    const Ref<Wall> wall = RoomExtensions::TryGetNearestWall(Context().Room(), back);
    return wall ? WallExtensions::DistanceTo(*wall, back) : Distance::Zero;
  };
  // Going half a turn down from positive angles and up from the others keeps the result between
  // -180 and 180: 90 becomes -90, and 0 becomes 180.
  const Angle opposite = position.Rotation + Angle::FromDegrees(position.Rotation > Angle::Zero ? -180 : 180);
  // If both gaps are equal, the box keeps its angle, so it doesn't flip without a reason.
  return getGap(opposite) < getGap(position.Rotation) ? opposite : position.Rotation;
}

// The box moves along the wall to where it could stand on the floor. The roof then says how high it may be. A block
// that fits nowhere below the roof stands on the floor and is cut.
ConstraintsExtensions::ClampPlace BoxAtWallPlacingTool::ClampAt(const Wall& wall,
                                                                const BoxObjectPositionInfo& start) const {
  const Room& room = Context().Room();
  BoxObjectPositionInfo onFloor = start;
  onFloor.Location.Z = onFloor.Scale.Z / 2;
  // Places where the whole box fits below the roof are preferred. Those where the roof would cut
  // it are looked for only if there are none and this tool allows cutting.
  std::vector<Range<float>> places = BoxSpace(room, Roof::Stops).FindPlacesAlong(wall, onFloor);
  if (places.empty() && _roof == Roof::Cuts) places = BoxSpace(room, Roof::Cuts).FindPlacesAlong(wall, onFloor);
  if (places.empty()) return {};
  return
      [space = BoxSpace(room, Roof::Stops), box = start, places, plane = View().GetCoordinateSpace()](Float2 middle) {
        // The places are ranges of movement relative to the starting box, so the wished middle is
        // first turned into a way from there.
        Float2 way = middle - plane.Project(box.Location.ToMM());
        // The nearest range is chosen, then the nearest value in it. With ranges 0 to 500 and 900
        // to 1200, a way of 800 becomes 900.
        way.X = BoxSpace::GetNearest(places, way.X).GetNearest(way.X);
        BoxObjectPositionInfo moved = box;
        // The way lies in the view's plane, so the box keeps its distance from the wall.
        moved.Location = moved.Location + Distance3::FromMM(plane.ToGlobalSpaceVector(way));
        // The height comes last because what the roof allows depends on where along the wall the
        // box has ended up.
        return plane.Project(space.ClampHeight(moved).Location.ToMM());
      };
}

// The base is initialised before `_factory`, so the size is read before the factory is moved from.
BlockCreateBehavior::BlockCreateBehavior(Ref<const MuralFactory> factory)
    : BoxAtWallPlacingTool(
          Roof::Cuts, factory->MuralSize, DimensioningType::Sides,
          MakeDrawable(PolygonShape({}, {Settings::ConstructionFillColor}, {Settings::ConstructionStrokeColor}),
                       ZIndexHint::Gizmo, {New<BlockCreationPreviewTag>()})),
      _factory(std::move(factory)) {}

// The wall isn't needed: Position alone says where the block stands.
Ref<IPickableItem> BlockCreateBehavior::Create(const Ref<Wall>&) {
  const auto creation = New<CreateBlockCommand>(Context().Room(), Position, *_factory);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  return creation->NewBlock;
}

void BlockCreateBehavior::Announce(const Ref<IPickableItem>& created) {
  PushEvent(MuralPlaceBehaviorDeactivateEvent(As<Mural>(created)));
}

// The base reads the size before `data` is moved from. `_data` must stay declared before
// `_inHand`, which is constructed from it.
RoomObjectCreateBehavior::RoomObjectCreateBehavior(Ref<RoomObjectData> data)
    : BoxAtWallPlacingTool(Roof::Stops, data->Dimensions, data->DimensioningType,
                           MakeDrawable(PolygonShape({}, {Settings::WallViewRoomObjectFillColor},
                                                     {Settings::WallViewRoomObjectStrokeColor}),
                                        ZIndexHint::RoomObjectHighlight, {New<RoomObjectPreviewTag>()})),
      _data(std::move(data)) {
  // These are called while the object is being placed, so they read the current Position and tiles
  // instead of keeping copies from construction.
  const auto getMiddle = [this] { return View().GetCoordinateSpace().Project(Position.Location.ToMM()); };
  const auto usesMiddles = [this] { return IsLaidOutByMiddle(*_data); };
  const auto getTiles = [this] { return Elevation().GetTiledRegions(); };
  for (const auto& factory : TileSnappingFactories(getTiles, getMiddle, usesMiddles)) RegisterSnapping(factory);
  *_inHand->Position = Position;
}

void RoomObjectCreateBehavior::OnActivate() {
  WallPlacingTool::OnActivate();
  _plugging.ShowMarkersIn(*Overlay);
}

std::optional<BoxObjectPositionInfo> RoomObjectCreateBehavior::TryPlugIn(Distance2 pointer) const {
  return _plugging.TryPlugIn(pointer);
}

Ref<IConstraint> RoomObjectCreateBehavior::GetConstraint(const PointEventPosition& pointer) {
  // Over a socket the object goes where the socket is, so the bounds of the wall must not hold the
  // pointer back.
  if (_plugging.IsOverSocket()) return EmptyConstraint::Instance();
  return WallPlacingTool::GetConstraint(pointer);
}

std::vector<Distance2> RoomObjectCreateBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  // The pointer has to be set before the question whether it is over a socket. GetConstraint sets
  // none itself and relies on this one.
  _plugging.SetPointer(pointer.World2DPosition);
  if (_plugging.IsOverSocket()) return {pointer.World2DPosition};
  const std::vector<Distance2> corners = WallPlacingTool::GetSnappingPoints(pointer);
  // An object laid out by its middle is aligned to the tiles with that point, so its corners are
  // replaced.
  return IsLaidOutByMiddle(*_data) ? GetMiddleOverTiles(corners, Elevation().GetTiledRegions()) : corners;
}

Ref<IPickableItem> RoomObjectCreateBehavior::Create(const Ref<Wall>&) {
  const auto creation = New<CreateRoomObjectCommand>(Context().Room(), Position, _data);
  // Creation and plugging in share one step, so a single undo takes back both. The creation has to
  // be done first, because the second command needs the new object.
  UndoStep step(Context().CommandsAcceptor());
  step.Do(creation);
  if (const auto plugging = _plugging.TryMakeRebindCommand(creation->NewRoomObject)) step.Do(plugging);
  step.Commit();
  return creation->NewRoomObject;
}

void RoomObjectCreateBehavior::Announce(const Ref<IPickableItem>& created) {
  PushEvent(RoomObjectPlaceBehaviorDeactivateEvent(As<RoomObject>(created)));
}

}  // namespace tessor::WallBehaviors
