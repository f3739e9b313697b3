/*
 * Puts new openings, blocks and room objects at the wall that an elevation shows, with a preview
 * that follows the pointer. For each shown wall the base tool starts over: the subclass's
 * `StartAt` fits `Position` to the wall and returns a clamp, which stays empty if there is no
 * place. Pointer moves pass through that clamp into `_atWall`, and from there into `Position` and
 * the drawn front. Placing hands `Position` to the subclass's `Create`, whose command changes the
 * room, and then calls `Announce`. `_clamp`, `_atWall` and `Position` describe one start at one
 * wall, so they are renewed together.
 */
#include "views/plan/wall/tools/WallPlacingTools.h"

#include <algorithm>

#include "commands/core/ElementFactories.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/MuralCommands.h"
#include "commands/elements/RoomObjectCommands.h"
#include "commands/updates/UpdatesManager.h"
#include "math/polygons/PolygonTools.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "views/base/Events.h"
#include "views/constraints/BoxPlacing.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/dimensions/DimensionParameters.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/input/InputEvents.h"
#include "views/plan/wall/WallView.h"
#include "views/snapping/ElementSnappingFactories.h"
#include "views/wallfloor/WallSwitchingBehavior.h"

namespace tessor {

WallPlacingTool::WallPlacingTool(Distance3 size, DimensioningType type, const Ref<UiAdapterShape<PolygonShape>>& front)
    : PlacingTool(true), _type(type), _front(front) {
  Position.Scale = size;
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(WallViewWallSnappingFactory([this] {
    // Asked anew whenever the snapping targets are built, so the lines follow a switch to another
    // wall. Without a wall the list must be empty, as the factory dereferences its items.
    const auto wall = Elevation().Wall();
    return wall ? std::vector{wall} : std::vector<Ref<Wall>>();
  }));
}

// The tool needs a `WallView`: the cast of a reference throws `std::bad_cast` for another kind of
// view.
WallView& WallPlacingTool::Elevation() const { return dynamic_cast<WallView&>(View()); }

std::vector<Float2> WallPlacingTool::GetFront(const BoxObjectPositionInfo& position) const {
  return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(position, View().GetCoordinateSpace()));
}

void WallPlacingTool::OnActivate() {
  PlacingTool::OnActivate();
  SubscribeTo(*this, Elevation().WallChanged(), [this] { StartAtWall(); });
  // Undo can change the room while the tool is in hand.
  SubscribeTo(*this, Context().UpdatesManager().RoomChanged(), [this] {
    // The clamp holds places that were worked out for the room as it was, so a changed room needs
    // a new one. A tool that is over needs none.
    if (!IsOver()) StartAtWall();
  });
  StartAtWall();
}

// On a hand-held device, leaving the tool can create the element at its preview. `Announce` isn't called then, as the
// view model would answer by replacing the tool that the user has just chosen.
void WallPlacingTool::OnDeactivate() {
  // A set `_clamp` tells that the last start found a wall and a place there. `IsOver` keeps an
  // element that has already been placed from being created a second time.
  if (Settings::IsHandHeldDevice && StaysWhenLeft() && _clamp && !IsOver()) Create(Elevation().Wall());
  PlacingTool::OnDeactivate();
}

// Clears the old state before it looks for a place. So no wall, or a wall without a place, leaves
// no preview, no dimensions and an empty `_clamp`, which the other methods take as the sign that
// there is nothing to move or place.
void WallPlacingTool::StartAtWall() {
  _clamp = {};
  Preview->Clear();
  ShowDimensions(std::vector<DimensionParameters>());
  const auto wall = Elevation().Wall();
  if (!wall) return;
  Position.Location = Elevation().GetCenter();
  Position.Rotation = WallExtensions::Angle(*wall);
  // `StartAt` reads the location and angle set above and changes `Position` itself, so this order
  // matters.
  _clamp = StartAt(wall);
  if (!_clamp) return;
  // `MoveTo` measures from `_atWall`, which must hold the fitted box before the first move.
  _atWall = Position;
  // The middle of the wall may itself be no place for the element, so even the first place goes
  // through the clamp.
  MoveTo(_clamp(View().GetCoordinateSpace().Project(Position.Location.ToMM())));
  Preview->AddItem(_front);
}

// Shifts the box by a vector in the plane of the view, so its distance from the wall stays as
// `StartAt` set it. A box whose middle projects to (1000, 400) and should go to (1200, 500) moves
// by (200, 100) in that plane.
void WallPlacingTool::MoveTo(Float2 middle) {
  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  const Float2 way = middle - plane.Project(_atWall.Location.ToMM());
  _atWall.Location = _atWall.Location + Distance3::FromMM(plane.ToGlobalSpaceVector(way));
  // Comes after the move, since the angle of a turned box depends on which wall is nearer at the
  // new place.
  _atWall.Rotation = GetAngleAt(_atWall);
  Position = _atWall;
  _front->Change()->Path = GetFront(Position);
}

void WallPlacingTool::MovePreview(Distance2 snapped, Distance2 unsnapped) {
  if (!_clamp) return;
  // Clamps the pointer's own place and then adds the shift found by snapping, which was measured
  // from the clamped corners. With a limit at 800, a pointer at 950 that snaps to 940 gives 800 -
  // 10 = 790. Clamping 940 would give 800 and lose the shift.
  MoveTo(_clamp(unsnapped.ToMM()) + (snapped - unsnapped).ToMM());
  if (const auto pluggedIn = TryPlugIn(snapped)) {
    // `_atWall` keeps the box at the wall, so the next move doesn't start from the socket.
    Position = *pluggedIn;
    _front->Change()->Path = GetFront(Position);
  }
  ShowDimensions(Elevation().MeasureBox(Position, _type));
}

bool WallPlacingTool::Place() {
  if (!_clamp) {
    // Without a wall there is nothing to tell the user; with one, the event says why nothing was
    // placed.
    if (Elevation().Wall()) PushEvent(NoRoomAtWallEvent());
    return false;
  }
  const Ref<IPickableItem> created = Create(Elevation().Wall());
  if (!created) return false;
  // Queued before `Announce`, since the view model can answer that by replacing this tool.
  Context().SelectionManager().QueueForSelection(created);
  Announce(created);
  return true;
}

void WallPlacingTool::OnMouseUp(const ToolMouseEvent& e) {
  // The arrows are tried just for the left button. A release that switches the wall isn't passed
  // on, so it can't place the element as well.
  const bool isOnArrow = Has(e.ChangedButton, MouseButton::Left) && WallSwitchingBehavior::TrySwitchWall(View());
  if (!isOnArrow) PlacingTool::OnMouseUp(e);
}

void WallPlacingTool::OnTap(const TouchEvent& e) {
  if (WallSwitchingBehavior::TrySwitchWall(View())) return;
  // Tests the drawn front, which may be plugged into a socket, against the unsnapped place, where
  // the finger really is.
  if (PolygonTools::ContainsPoint(GetFront(Position), e.UnsnappedPosition.World2DPosition.ToMM())) TryPlace();
}

// Gives the corners that the box would have at the clamped pointer, without moving it. They come
// from `_atWall`, so a preview that is plugged in doesn't change what snaps.
std::vector<Distance2> WallPlacingTool::GetSnappingPoints(const PointEventPosition& pointer) {
  if (IsOver() || !_clamp) return {};
  const Float2 way =
      _clamp(pointer.World2DPosition.ToMM()) - View().GetCoordinateSpace().Project(_atWall.Location.ToMM());
  std::vector<Float2> front = GetFront(_atWall);
  for (Float2& corner : front) corner = corner + way;
  return Distance2::FromNativeArray(front);
}

Ref<IConstraint> WallPlacingTool::GetConstraint(const PointEventPosition& pointer) {
  if (!_clamp) return EmptyConstraint::Instance();
  return ConstraintsExtensions::ConstrainSnapping(_clamp, pointer.World2DPosition.ToMM());
}

namespace WallBehaviors {

using namespace CrossBehaviorInteractionEvents;

ApertureCreateBehavior::ApertureCreateBehavior(Ref<const ConstructiveAperture> data, Distance3 size)
    : WallPlacingTool(
          size, DimensioningType::Sides,
          MakeDrawable(PolygonShape({}, {Settings::ApertureBodyFillColor}, {Settings::ApertureBodyStrokeColor}),
                       ZIndexHint::ApertureHighlight, {New<ApertureCreationPreviewTag>()})),
      _data(std::move(data)),
      _size(size) {
  RegisterSnapping(
      MountingHeightSnappingFactory([this] { return Elevation().GetUsualSill(*_data, Position.Scale.Z); }));
}

ConstraintsExtensions::ClampPlace ApertureCreateBehavior::StartAt(const Ref<Wall>& wall) {
  const Distance wallHeight = AperturableHelper::GetAperturable(wall)->AperturableHeight();
  // Each side is cut separately. A wanted 900 by 2100 in a wall 800 long and 2000 high, with an
  // offset of 100, becomes 800 by 1900.
  Position.Scale = {std::min(_size.X, WallExtensions::Length(*wall)), wall->Thickness,
                    std::min(_size.Z, wallHeight - Settings::DefaultApertureMountingHeightTopOffset)};
  // Puts the lower edge at height 0: a door 2100 high has its middle at 1050.
  if (_data->OpeningType == OpeningType::Door) Position.Location.Z = Position.Scale.Z / 2;
  if (Position.Scale.Z < Settings::MinimumBlockSize) return {};
  const Float3 inwards = View().GetCoordinateSpace().Normal;
  Position.Location = Position.Location + Distance3::FromMM(inwards * (Position.Scale.Y.ToMM() / 2));
  // The clamp keeps copies of the fitted front and the outline, so `Position` must have its final
  // size here. If no place is found for a pointer, the middle goes back to where it started.
  return [front = GetFront(Position),
          outline = Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*wall))](Float2 middle) {
    const Float2 start = BoundingBoxN<Float2>::FromPoints(front).GetCenter();
    return PolygonEnclosingConstraint::FindNearestPlace(front, outline, middle).value_or(start);
  };
}

Ref<IPickableItem> ApertureCreateBehavior::Create(const Ref<Wall>& wall) {
  const auto outline = Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*wall));
  const auto bounds = BoundingBoxN<Float2>::FromPoints(GetFront(Position));
  // The snapping shift is added after the clamp, so the corners are tested once more. The
  // tolerance keeps an opening whose edge lies on the outline from being refused for a rounding
  // error.
  if (!std::ranges::all_of(GetFront(Position), [&](Float2 corner) {
        return PolygonTools::ContainsPoint(outline, corner, Tolerances::Unseen);
      }))
    return {};

  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  const CoordinateSpace2d frame(plane.ToGlobalSpace(bounds.Minimum), plane.DirectionY, plane.DirectionX);
  const auto creation =
      New<CreateApertureCommand>(Context().Room(), Position.Scale, _data, frame, wall, *wall->FrontFace);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  return creation->NewAperture;
}

void ApertureCreateBehavior::Announce(const Ref<IPickableItem>& created) {
  PushEvent(AperturePlacedBehaviorDeactivateEvent(As<Aperture>(created)));
}

// Tries the wanted size first, then a shortened box, then the wanted size turned along a wall
// across. The first try that yields a clamp wins, and `Position` and `_isTurned` are left as that
// try set them.
ConstraintsExtensions::ClampPlace BoxAtWallPlacingTool::StartAt(const Ref<Wall>& wall) {
  const BoxObjectPositionInfo inMiddle{Position.Location, Position.Rotation, _size};
  const auto reset = [&] {
    _isTurned = false;
    Position = inMiddle;
    TouchWall(inMiddle.Location);
  };
  reset();
  if (auto clamp = ClampAt(*wall)) return clamp;
  if (TryShorten(*wall))
    if (auto clamp = ClampAt(*wall)) return clamp;
  // Drops the shortened size, so that the turned box starts with the wanted one.
  reset();
  if (!TryTurn(*wall)) return {};
  // Turning changes how far the box reaches back. One 800 wide and 600 deep needs its middle 300
  // from the wall, but 400 after a quarter turn.
  TouchWall(inMiddle.Location);
  return ClampAt(*wall);
}

// Finds how far the corners reach from the middle towards the wall and moves the middle out by
// that much. Just the size and angle in `Position` count, as its old location cancels out.
void BoxAtWallPlacingTool::TouchWall(Distance3 middleOfWall) {
  const Float3 inwards = View().GetCoordinateSpace().Normal;
  float reach = 0;
  for (const Distance2 corner : BoxObjectPositionedItemDrawer::GetTopViewPolygon(Position))
    reach = std::max(reach, Float2::Dot((Position.Location.XY() - corner).ToMM(), inwards.XY()));
  Position.Location = middleOfWall + Distance3::FromMM(inwards * reach);
}

bool BoxAtWallPlacingTool::TryShorten(const Wall& wall) {
  if (_roof == Roof::Stops) return false;  // only blocks are built to measure
  const auto shortened = BoxSpace(Context().Room(), _roof).Shorten(Position, wall);
  if (shortened) Position = *shortened;
  return shortened.has_value();
}

bool BoxAtWallPlacingTool::TryTurn(const Wall& wall) {
  const Ref<Wall> across = BoxPlacing::FindWallAcross(Context().Room(), wall, Position.Location.XY());
  if (across) Position.Rotation = WallExtensions::Angle(*across);
  // `GetAngleAt` reads this flag on each move, so a failed search must clear it too.
  return _isTurned = across != nullptr;
}

// The back of a turned box is towards the nearer of the two walls beside the shown one.
Angle BoxAtWallPlacingTool::GetAngleAt(const BoxObjectPositionInfo& position) const {
  if (!_isTurned) return position.Rotation;
  const auto getGap = [&](Angle angle) {
    BoxObjectPositionInfo turned = position;
    turned.Rotation = angle;
    const Distance2 back = BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(turned, KeyPoint::TopMiddle);
    const Ref<Wall> wall = RoomExtensions::TryGetNearestWall(Context().Room(), back);
    return wall ? WallExtensions::DistanceTo(*wall, back) : Distance::Zero;
  };
  // Turns by 180 degrees towards zero: 90 becomes -90, and -90 becomes 90.
  const Angle opposite = position.Rotation + Angle::FromDegrees(position.Rotation > Angle::Zero ? -180 : 180);
  // On a tie the present angle stays, so a box halfway between the walls doesn't flip. That also
  // holds when no wall is found, as both gaps are zero then.
  return getGap(opposite) < getGap(position.Rotation) ? opposite : position.Rotation;
}

// The box moves along the wall to where it could stand on the floor. The roof then says how high it may be. A block
// that fits nowhere below the roof stands on the floor and is cut.
ConstraintsExtensions::ClampPlace BoxAtWallPlacingTool::ClampAt(const Wall& wall) const {
  const Room& room = Context().Room();
  BoxObjectPositionInfo onFloor = Position;
  onFloor.Location.Z = onFloor.Scale.Z / 2;
  std::vector<Range<float>> places = BoxSpace(room, Roof::Stops).FindPlacesAlong(wall, onFloor);
  if (places.empty() && _roof == Roof::Cuts) places = BoxSpace(room, Roof::Cuts).FindPlacesAlong(wall, onFloor);
  if (places.empty()) return {};
  return [space = BoxSpace(room, Roof::Stops), box = Position, places,
          plane = View().GetCoordinateSpace()](Float2 middle) {
    Float2 way = middle - plane.Project(box.Location.ToMM());
    // The ranges are shifts along the wall from the box's start. With -900 to -200 and 300 to
    // 1100, a wanted shift of 100 is nearer to the second range and becomes 300.
    way.X = BoxSpace::GetNearest(places, way.X).GetNearest(way.X);
    // Starts from the captured box each time, so the result doesn't depend on earlier calls. The
    // height is clamped after the shift, because the room under the roof can differ along the
    // wall.
    BoxObjectPositionInfo moved = box;
    moved.Location = moved.Location + Distance3::FromMM(plane.ToGlobalSpaceVector(way));
    return plane.Project(space.ClampHeight(moved).Location.ToMM());
  };
}

BlockCreateBehavior::BlockCreateBehavior(Ref<const MuralFactory> factory)
    : BoxAtWallPlacingTool(
          Roof::Cuts, factory->MuralSize, DimensioningType::Sides,
          MakeDrawable(PolygonShape({}, {Settings::ConstructionFillColor}, {Settings::ConstructionStrokeColor}),
                       ZIndexHint::Gizmo, {New<BlockCreationPreviewTag>()})),
      _factory(std::move(factory)) {}

Ref<IPickableItem> BlockCreateBehavior::Create(const Ref<Wall>&) {
  const auto creation = New<CreateBlockCommand>(Context().Room(), Position, *_factory);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  return creation->NewBlock;
}

void BlockCreateBehavior::Announce(const Ref<IPickableItem>& created) {
  PushEvent(MuralPlaceBehaviorDeactivateEvent(As<Mural>(created)));
}

// The base class is built before the members, so it has read `data` by the time `_data` takes it
// over.
RoomObjectCreateBehavior::RoomObjectCreateBehavior(Ref<RoomObjectData> data)
    : BoxAtWallPlacingTool(Roof::Stops, data->Dimensions, data->DimensioningType,
                           MakeDrawable(PolygonShape({}, {Settings::WallViewRoomObjectFillColor},
                                                     {Settings::WallViewRoomObjectStrokeColor}),
                                        ZIndexHint::RoomObjectHighlight, {New<RoomObjectPreviewTag>()})),
      _data(std::move(data)) {
  const auto getMiddle = [this] { return View().GetCoordinateSpace().Project(Position.Location.ToMM()); };
  const auto usesMiddles = [this] { return IsLaidOutByMiddle(*_data); };
  const auto getTiles = [this] { return Elevation().GetTiledRegions(); };
  for (const auto& factory : TileSnappingFactories(getTiles, getMiddle, usesMiddles)) RegisterSnapping(factory);
  *_inHand->Position = Position;
}

void RoomObjectCreateBehavior::OnActivate() {
  WallPlacingTool::OnActivate();
  // The markers go to `Overlay`, because `StartAtWall` clears `Preview` at each start.
  _plugging.ShowMarkersIn(*Overlay);
}

std::optional<BoxObjectPositionInfo> RoomObjectCreateBehavior::TryPlugIn(Distance2 pointer) const {
  return _plugging.TryPlugIn(pointer);
}

Ref<IConstraint> RoomObjectCreateBehavior::GetConstraint(const PointEventPosition& pointer) {
  // A socket may lie where the clamp wouldn't let the box go, so the clamp is left out there. The
  // answer is for the pointer that `GetSnappingPoints` last set.
  if (_plugging.IsOverSocket()) return EmptyConstraint::Instance();
  return WallPlacingTool::GetConstraint(pointer);
}

std::vector<Distance2> RoomObjectCreateBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  // Must come first, as `IsOverSocket` depends on it. Over a socket the pointer itself snaps
  // instead of the box's corners.
  _plugging.SetPointer(pointer.World2DPosition);
  if (_plugging.IsOverSocket()) return {pointer.World2DPosition};
  const std::vector<Distance2> corners = WallPlacingTool::GetSnappingPoints(pointer);
  return IsLaidOutByMiddle(*_data) ? GetMiddleOverTiles(corners, Elevation().GetTiledRegions()) : corners;
}

Ref<IPickableItem> RoomObjectCreateBehavior::Create(const Ref<Wall>&) {
  const auto creation = New<CreateRoomObjectCommand>(Context().Room(), Position, _data);
  // Puts the object and its plugging into one undo step. The plugging command needs the new
  // object, so the creation has to be done before it is made.
  UndoStep step(Context().CommandsAcceptor());
  step.Do(creation);
  if (const auto plugging = _plugging.TryMakeRebindCommand(creation->NewRoomObject)) step.Do(plugging);
  step.Commit();
  return creation->NewRoomObject;
}

void RoomObjectCreateBehavior::Announce(const Ref<IPickableItem>& created) {
  PushEvent(RoomObjectPlaceBehaviorDeactivateEvent(As<RoomObject>(created)));
}

}  // namespace WallBehaviors

}  // namespace tessor
