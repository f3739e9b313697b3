/*
 * Drags an opening, mural or room object in the view of a wall by working on its bounding
 * rectangle in millimetres. `StartDrag` keeps the pointer, the frame, the item's own data and its
 * host's outline. Each `MakeStep` works out a new frame from that start, not from the step before,
 * and `MakeCommand` turns the frame's move and growth back into room coordinates. `_frame` holds
 * the latest result, so that a step which changes nothing makes no command. `GetSnappingPoints`
 * runs the same frame calculations and sets `_isOverSocket`, which the socket snapping and
 * `GetConstraint` read.
 */
#include "views/plan/wall/tools/WallItemEditBehavior.h"

#include <algorithm>
#include <cmath>

#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BoxCommands.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "math/primitives/LineN.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/plan/wall/BlockSideResolver.h"
#include "views/plan/wall/ElevationDimensions.h"
#include "views/plan/wall/ElevationDrawer.h"
#include "views/plan/wall/SocketDrawingHelper.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {
namespace {

using Frame = BoundingBoxN<Float2>;

std::vector<Float2> CornersOf(const Frame& frame) {
  const auto corners = GetPolygon(frame);
  return {corners.begin(), corners.end()};
}

// `place` counts in half sizes from the centre: for a frame from (0, 0) to (200, 100), (1, -1)
// gives (100, 50) + (100, -50) = (200, 0), the upper right corner.
Float2 GetPoint(const Frame& frame, Float2 place) {
  const Float2 size = frame.GetDimensions();
  return frame.GetCenter() + Float2(place.X * size.X, place.Y * size.Y) / 2;
}

// The step in an opening's own plane that looks like the given one in the view. The opening may lie in a roof slope, or
// be seen from the side, where it only goes up and down.
Float3 GetStepInPlane(const CoordinateSpace2d& opening, const CoordinateSpace2d& view, Float2 seen) {
  // An axis seen almost end on has next to no length in the view. Dividing by it would give a huge
  // step, so the opening doesn't move along it at all.
  const auto divide = [](float length, float foreshortening) {
    return std::abs(foreshortening) > 0.01f ? length / foreshortening : 0;
  };
  const Float2 down = view.ProjectNormal(opening.DirectionX), along = view.ProjectNormal(opening.DirectionY);
  // The first axis is settled first, as it may also shift the opening sideways in the view; only
  // the rest is left to the second. With `down` (0, 0.5), `along` (1, 0) and a seen step of (30,
  // 100), `drop` is 100 / 0.5 = 200 and the other part 30 / 1 = 30.
  const float drop = divide(seen.Y, down.Y);
  return opening.ToGlobalSpaceVector({drop, divide(seen.X - drop * down.X, along.X)});
}

AperturableData GetPlace(const Aperture& aperture, const Ref<ModelObject>& host) {
  return AperturableHelper::GetAperturable(host)->GetAperturableData(
      aperture.FrontHalfCoordinateSpace().Origin, aperture.Scale.X, aperture.Scale.Z, aperture.MountingHeight);
}

}  // namespace

WallItemEditBehavior::WallItemEditBehavior() {
  RegisterSnapping(GridSnappingFactory());
  // The wall is asked for when the lambda runs, not kept, so the snapping follows the view to
  // another wall.
  RegisterSnapping(WallViewWallSnappingFactory([this] {
    const auto wall = View().CurrentWall();
    return wall ? std::vector{wall} : std::vector<Ref<Wall>>();
  }));
  const auto usesMiddles = [this] { return GetDimensioningType() == DimensioningType::TopCenter; };
  for (const auto& factory :
       TileSnappingFactories([this] { return GetTiles(); }, [this] { return _frame.GetCenter(); }, usesMiddles))
    RegisterSnapping(factory);
  // Sockets attract the pointer only while it is over one; otherwise the list is empty.
  RegisterSnapping(
      SocketSnappingFactory([this] { return _isOverSocket ? Sockets().GetPlaces() : std::vector<Float2>(); }));
  RegisterSnapping(MountingHeightSnappingFactory([this] {
    const auto opening = As<Aperture>(Item());
    return opening ? ElevationDimensions::GetUsualSill(View().CurrentWall(), Context().Room(), *opening->Data,
                                                       opening->Scale.Z)
                   : Distance::Zero;
  }));
  const auto getOtherOpenings = [this] {
    auto openings = BindingExtensions::GetBoundChildren<Aperture>(*View().CurrentWall(), Context().Room());
    // The opening itself is left out, or it would snap to its own sides. If the item isn't an
    // opening, the second condition removes them all.
    std::erase_if(openings, [&](const Ref<IPickableItem>& other) { return other == Item() || !As<Aperture>(Item()); });
    return openings;
  };
  RegisterSnapping(WallViewApertureSnappingFactory(getOtherOpenings, [this] { return View().GetCoordinateSpace(); }));
}

// A new helper is made at each call; for an item other than a room object it gets null.
SocketDrawingHelper WallItemEditBehavior::Sockets() const { return {View(), As<RoomObject>(Item())}; }

DimensioningType WallItemEditBehavior::GetDimensioningType() const {
  const auto object = As<RoomObject>(Item());
  return object ? object->Data->DimensioningType : DimensioningType::Sides;
}

// Objects alone are laid out by the tiles behind them.
std::vector<Ref<TiledSurfaceRegion>> WallItemEditBehavior::GetTiles() const {
  const auto wall = View().CurrentWall();
  if (!wall || !As<RoomObject>(Item())) return {};
  return ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*wall->FrontFace);
}

void WallItemEditBehavior::OnActivate() {
  ItemEditTool::OnActivate();
  SubscribeTo(*this, View().WallChanged(), [this] { Refresh(); });
}

void WallItemEditBehavior::OnEvent(const IEvent& busEvent) {
  // `StartDrag` alone reads the flag, so a change during a drag counts from the next drag.
  if (const auto* change = dynamic_cast<const FreeMovementModeChangeEvent*>(&busEvent)) _freeMovement = change->Item;
}

void WallItemEditBehavior::OnKeyDown(const KeyboardEvent& e) {
  // `GetSizedFrame` reads the lock at each call, so Shift works in the middle of a drag too. The
  // proportions kept are those of the start frame.
  if (IsShift(e)) _isAspectLocked = true;
}

void WallItemEditBehavior::OnKeyUp(const KeyboardEvent& e) {
  if (IsShift(e)) _isAspectLocked = false;
}

// What is near the wall is found out between drags alone: an item stays until it is let go.
bool WallItemEditBehavior::Edits(const IPickableItem& item) const {
  const Ref<Wall> wall = View().CurrentWall();
  const Room& room = Context().Room();
  if (!wall || !Takes(item)) return false;
  // An opening counts by the wall it is bound to, a box item by its position. Openings return here
  // and never reach the second test.
  if (dynamic_cast<const Aperture*>(&item)) return BindingExtensions::IsBoundTo(item, *wall, room);
  return dynamic_cast<const IBoxPositionedItem*>(&item) && ElevationDrawer::IsAtWall(item, *wall, room);
}

// A bounding rectangle, so it is larger than the item's shape where that has slanted sides in the
// view.
WallItemEditBehavior::Frame WallItemEditBehavior::GetFrame() const {
  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  const auto aperture = As<Aperture>(Item());
  return Frame::FromPoints(Distance2::ToMmArray(
      aperture ? ApertureDrawer::GetWallViewShape(*aperture, plane)
               : BoxObjectPositionedItemDrawer::GetWallViewPolygon(*As<IBoxPositionedItem>(Item())->Position, plane)));
}

CurrentFace WallItemEditBehavior::GetShownSide() const {
  const auto aperture = As<Aperture>(Item());
  return BlockSideResolver::ResolveCurrentFace(
      *View().CurrentWall(),
      aperture ? ApertureExtensions::TopViewGetAngle(*aperture) : As<IBoxPositionedItem>(Item())->Position->Rotation);
}

// A mural can be sized from any side but `Other`, unless it is a corner mural. An opening can be
// sized while its `Top` or `Bottom` is shown, but not in a roof bevel. A room object is neither,
// so the last test gives false.
bool WallItemEditBehavior::CanBeSized() const {
  const CurrentFace side = GetShownSide();
  if (As<Mural>(Item())) return side != CurrentFace::Other && !As<CornerMural>(Item());
  return As<Aperture>(Item()) && (side == CurrentFace::Top || side == CurrentFace::Bottom) &&
         !BindingExtensions::GetParentOfType<RoofBevel>(*Item(), Context().Room());
}

void WallItemEditBehavior::DrawHandles() {
  // The markers come before the check, as the sockets concern room objects, which can't be sized
  // and would return early.
  for (const auto& marker : Sockets().DrawSockets()) AddDecoration(marker);
  if (!CanBeSized()) return;
  const Frame frame = GetFrame();
  for (const Float2 side : SizeHandlePlaces) AddSizeHandle(side, GetPoint(frame, side));
}

void WallItemEditBehavior::StartDrag(Distance2 pointer) {
  _startPointer = pointer.ToMM();
  // Both frames start equal, so a first step without movement makes no command. The item's own
  // data is copied because `MakeCommand` adds the whole movement since the start to it, not the
  // movement of one step.
  _startFrame = _frame = GetFrame();
  if (const auto aperture = As<Aperture>(Item()))
    _startOpening = {aperture->Scale, aperture->FrontHalfCoordinateSpace()};
  else
    _startBox = *As<IBoxPositionedItem>(Item())->Position;

  _outline = GetHostOutline();
  // What sticks out already isn't held back. An opening has no place outside of its host.
  if ((_freeMovement && !As<Aperture>(Item())) ||
      PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(CornersOf(_startFrame), _outline))
    _outline.clear();
}

std::vector<Float2> WallItemEditBehavior::GetHostOutline() const {
  if (const auto aperture = As<Aperture>(Item())) {
    // The host isn't always the shown wall, as an opening can also be bound to a roof bevel.
    const auto host = RoomExtensions::GetBoundParent(Context().Room(), *aperture);
    return Distance2::ToMmArray(
        AperturableHelper::GetAperturablePolygon(GetPlace(*aperture, host), View().GetCoordinateSpace()));
  }
  return Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*View().CurrentWall()));
}

Ref<CommandBase> WallItemEditBehavior::MakeStep(const PointerPositions& pointer) {
  // Plugging in goes before the normal move. `_frame` is taken from the plugged-in position, so
  // that the step which leaves the socket is compared with what was last shown.
  if (const auto pluggedIn = Sockets().TryPlugIn(pointer.World2DPosition())) {
    _frame = Frame::FromPoints(Distance2::ToMmArray(
        BoxObjectPositionedItemDrawer::GetWallViewPolygon(*pluggedIn, View().GetCoordinateSpace())));
    return New<RoomObjectMoveResizeCommand>(Context().Room(), As<RoomObject>(Item()), *pluggedIn);
  }
  const Float2 snapped = pointer.World2DPosition().ToMM();
  const Frame frame = Is(Manipulation::Sizing)
                          ? GetSizedFrame(snapped)
                          : GetMovedFrame(snapped, pointer.UnsnappedPosition.World2DPosition.ToMM());
  // `exchange` stores the new frame and gives back the old one, so both are compared and updated
  // at once.
  return std::exchange(_frame, frame) == frame ? Ref<CommandBase>() : MakeCommand(frame);
}

Ref<CommandBase> WallItemEditBehavior::MakeLastStep() { return Sockets().MakeBindingCommand(); }

WallItemEditBehavior::Frame WallItemEditBehavior::GetMovedFrame(Float2 snapped, Float2 unsnapped) const {
  const Float2 center = _startFrame.GetCenter();
  // The free pointer sets the goal, the outline corrects it, and the snapping shift is added last.
  // With the start centre at (100, 100), the start pointer at (110, 100), the free pointer at
  // (160, 100) and the snapped one at (155, 100), the goal is (150, 100) and, without an outline,
  // the final centre (145, 100).
  Float2 goal = center + unsnapped - _startPointer;
  // A corner mural keeps its x. Making the x of both pointers equal also removes the sideways
  // snapping shift that is added at the end.
  if (As<CornerMural>(Item())) goal.X = center.X, snapped.X = unsnapped.X;
  if (!_outline.empty())
    goal = PolygonEnclosingConstraint::ConstrainPolygon(CornersOf(_startFrame), _outline, center, goal, true)
               .ConstrainedPosition;
  return Frame::Inflate(goal + snapped - unsnapped, _startFrame.GetDimensions());
}

// The side opposite to the handle stays in place. Sizes are whole millimetres.
WallItemEditBehavior::Frame WallItemEditBehavior::GetSizedFrame(Float2 pointer) const {
  const Float2 side = DraggedSide(), from = GetPoint(_startFrame, side);
  // Only the pointer's movement counts, so a handle that was grabbed off its centre doesn't jump
  // to the pointer.
  Float2 to = from + pointer - _startPointer;
  // The goal is brought to the line from the centre through the handle. If the (1, 1) handle of a
  // frame from (0, 0) to (200, 100) is pulled by (50, 0), the nearest point is (40, 20) from the
  // handle, so the size becomes 240 by 120 and stays 2 to 1.
  if (_isAspectLocked) to = LineN<Float2>(from, from - _startFrame.GetCenter()).GetNearestPoint(to);
  const Float2 moved(std::round(to.X - from.X), std::round(to.Y - from.Y));
  Frame frame = _startFrame;
  if (side.X < 0) frame.Minimum.X += moved.X;
  if (side.X > 0) frame.Maximum.X += moved.X;
  if (side.Y < 0) frame.Minimum.Y += moved.Y;
  if (side.Y > 0) frame.Maximum.Y += moved.Y;
  if (!_outline.empty() && !_isAspectLocked) {  // a fast drag goes up to the edge too
    // This is the outline's bounding rectangle, so a corner can still lie beyond a sloping
    // outline. With the aspect locked nothing is clipped, as that would change the proportions.
    const Frame host = Frame::FromPoints(_outline);
    frame = {Float2::Maximize(frame.Minimum, host.Minimum), Float2::Minimize(frame.Maximum, host.Maximum)};
  }
  const Float2 size = frame.Maximum - frame.Minimum;
  const bool isTooSmall = std::min(size.X, size.Y) < Settings::MinimumBlockSize.ToMM();
  const bool sticksOut =
      !_outline.empty() && PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(CornersOf(frame), _outline);
  // `_frame` is the result of the last step, so a pull below the minimum size leaves the frame as
  // it was.
  return isTooSmall || sticksOut ? _frame : frame;
}

Ref<CommandBase> WallItemEditBehavior::MakeCommand(const Frame& frame) const {
  Room& room = Context().Room();
  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  const Distance2 growth = Distance2::FromMM(frame.GetDimensions() - _startFrame.GetDimensions());

  if (const auto aperture = As<Aperture>(Item())) {
    // The opening's frame starts at one of its upper corners: at the right one if it is seen from behind.
    const CoordinateSpace2d& space = _startOpening.CoordinateSpace;
    const Float2 corner = plane.Project(space.OriginNative), side(corner.X < _startFrame.GetCenter().X ? -1 : 1, -1);
    // The opening's place follows this corner alone. Pulling the opposite side leaves the corner
    // where it was and changes only the size; pulling the corner's own side out by 50 moves the
    // corner by 50 and adds 50 to the size.
    const Float2 moved = GetPoint(frame, side) - GetPoint(_startFrame, side);
    const Distance3 scale = _startOpening.Size + Distance3(growth.X, Distance::Zero, growth.Y);
    const ApertureEditInfo info{scale, space.MoveTo(space.OriginNative + GetStepInPlane(space, plane, moved))};
    const auto host = RoomExtensions::GetBoundParent(room, *aperture);
    return New<ApertureMoveResizeCommand>(room, aperture, As<Construction>(host), info,
                                          GetPlace(*aperture, host).ConstructionFace);
  }

  BoxObjectPositionInfo box = _startBox;
  // The location follows the centre: pulling one side out by 40 adds 40 to the size and moves the
  // centre by 20, which keeps the opposite side in place.
  const Float2 shift = frame.GetCenter() - _startFrame.GetCenter();
  box.Location = box.Location + Distance3::FromMM(plane.ToGlobalSpaceVector(shift));
  // Room objects leave here with their scale unchanged.
  if (const auto object = As<RoomObject>(Item())) return New<RoomObjectMoveResizeCommand>(room, object, box);
  // Seen from the left or right, a mural shows its depth as the width of the frame, so sideways
  // growth goes to `Scale.Y`.
  const CurrentFace side = GetShownSide();
  (side == CurrentFace::Left || side == CurrentFace::Right ? box.Scale.Y : box.Scale.X) += growth.X;
  box.Scale.Z += growth.Y;
  return New<MuralMoveResizeCommand>(room, As<Mural>(Item()), box);
}

std::vector<Distance2> WallItemEditBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  const Float2 place = pointer.World2DPosition.ToMM();
  _isOverSocket = Sockets().IsOverSocket(pointer.World2DPosition);
  // Over a socket the pointer itself is snapped, not the corners, as `MakeStep` plugs the object
  // in by the pointer's position.
  if (_isOverSocket) return {pointer.World2DPosition};
  if (Is(Manipulation::Sizing)) return {Distance2::FromMM(GetPoint(GetSizedFrame(place), DraggedSide()))};
  // The same point is passed as snapped and unsnapped, which gives the corners without a snapping
  // shift.
  return GetObjectSnappingPoints(Distance2::FromNativeArray(CornersOf(GetMovedFrame(place, place))),
                                 GetDimensioningType(), GetTiles());
}

Ref<IConstraint> WallItemEditBehavior::GetConstraint(const PointEventPosition& pointer) {
  if (_outline.empty() || _isOverSocket || Is(Manipulation::Sizing)) return EmptyConstraint::Instance();
  const Float2 place = pointer.World2DPosition.ToMM();
  // The frame and outline are captured by value, so later steps of the drag don't change a
  // constraint already made.
  return New<LambdaConstraint>([frame = GetMovedFrame(place, place), outline = _outline](Float2 delta) {
    const Frame snapped(frame.Minimum + delta, frame.Maximum + delta);
    return PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(CornersOf(snapped), outline);
  });
}

bool CornerMuralMoveResizeBehavior::Takes(const IPickableItem& item) const {
  // Being a corner mural is enough here; the base class's test for editable items isn't made.
  return dynamic_cast<const CornerMural*>(&item);
}

}  // namespace tessor
