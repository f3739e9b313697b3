/*
 * Edits the selected mural or room object while the user drags its body or a handle. `StartDrag`
 * fixes the state of the drag: the start box, the grip and the space that limits the box. Snapping
 * points, the snapping constraint and `MakeStep` then all derive their box from that state through
 * the same `Get...Box` methods, so what snaps is what gets placed. `MakeStep` returns a command
 * for each change of the box, and `MakeLastStep` adds the change of a plug's binding.
 */
#include "views/plan/floor/tools/MuralRoomObjectMoveResizeBehavior.h"

#include <cmath>

#include "commands/core/CommandsManager.h"
#include "commands/elements/BoxCommands.h"
#include "math/primitives/LineN.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "model/settings/SizeRounding.h"
#include "views/constraints/Constraint.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/plan/floor/tools/ObjectSnapping.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {
namespace {

using BoxObjectPositionInfoExtensions::Get2DKeyPointLocation;

// The length `start` plus `growth`, rounded. A length below the minimum block size is refused, and `now` is returned.
Distance Grow(Distance start, float growth, Distance now) {
  // `growth` is in millimetres and negative when the side shrinks. A refused length gives back
  // `now`, so the side rests at its last accepted length.
  const Distance size = RoundSize(start + Distance::FromMM(growth));
  return size < Settings::MinimumBlockSize ? now : size;
}

// The inner side of the wall at which the box stands, if any: only there is it turned parallel to a wall that leans.
std::vector<LineSegment> GetSideBeside(const Room& room, const BoxObjectPositionInfo& box) {
  const Ref<Wall> wall = RoomExtensions::TryGetNearestWall(room, box.Location.XY());
  if (!wall || WallExtensions::DistanceTo(*wall, box) > Settings::ProximityIndicatorDistance) return {};
  return {WallExtensions::GetInternalSegmentInNativeUnits(*wall)};
}

}  // namespace

MuralRoomObjectMoveResizeBehavior::MuralRoomObjectMoveResizeBehavior() {
  Drag.ShowBound = [this](bool isShown) { isShown ? View().ShowBoundedObjects() : View().HideBoundedObjects(); };
  RegisterSnappings();
}

// The lambdas read the room, the item and the transform state when they are called, so this one
// registration follows later changes of all three.
void MuralRoomObjectMoveResizeBehavior::RegisterSnappings() {
  RegisterSnapping(WallSnappingFactory([this] { return Context().Room().Walls; }));
  RegisterSnapping(WallKnotSnappingFactory([this] { return RoomExtensions::EnumerateKnots(Context().Room()); }));
  // A corner that lies on the grid says nothing about the box's angle.
  RegisterSnapping(GridSnappingFactory([this] { return !Is(TransformState::Rotating); }));
  // The wall is looked up for `_startBox`, so it stays the same during the turn although the
  // distance of the turning box from it changes.
  RegisterSnapping(RotationSnappingFactory([this] { return Is(TransformState::Rotating); },
                                           [this] { return BoxObjectPositionedItemDrawer::GetUnrotatedPolygon(Box()); },
                                           [this] { return Box().Location.XY().ToMM(); },
                                           [this] { return GetSideBeside(Context().Room(), _startBox); }));
  RegisterSnapping(MuralSnappingFactory([this] { return GetMuralsToSnapTo(Context().Room(), {Item()}); }));
  // Passing null while the box turns leaves the factories no tiles to snap to.
  ObjectSnapping::Register(
      *this, [this] { return Is(TransformState::Rotating) ? Ref<RoomObject>() : As<RoomObject>(Item()); });
}

// Shift locks the aspect ratio. A resize in progress restarts from the current box, to keep its present proportions.
void MuralRoomObjectMoveResizeBehavior::OnKeyDown(const KeyboardEvent& e) {
  // A held key repeats its event. The exchange lets only the first one through, or each repeat
  // would restart the resize. `_grip` stays valid after the restart, since it leads from the
  // pointer to the handle and not to the start box.
  if (!IsShift(e) || std::exchange(_isAspectLocked, true)) return;
  if (Is(TransformState::Sizing)) _startBox = Box();
}

void MuralRoomObjectMoveResizeBehavior::OnKeyUp(const KeyboardEvent& e) {
  if (IsShift(e)) _isAspectLocked = false;
}

bool MuralRoomObjectMoveResizeBehavior::Edits(const IPickableItem& item) const {
  return item.IsEditable() && (dynamic_cast<const Mural*>(&item) || dynamic_cast<const RoomObject*>(&item));
}

// The live position of the item: during a drag it shows the steps done so far, while `_startBox`
// keeps the beginning. The cast is not checked, so the item must be one that `Edits` accepts.
const BoxObjectPositionInfo& MuralRoomObjectMoveResizeBehavior::Box() const {
  return *As<IBoxPositionedItem>(Item())->Position;
}

void MuralRoomObjectMoveResizeBehavior::DrawHandles() {
  const BoxObjectPositionInfo& box = Box();
  // `GetTurnedBox` counts the angle from the direction of this handle, so the two must agree on
  // its side.
  AddRotationHandle(Get2DKeyPointLocation(box, Float2(0, -1)).ToMM(), Rotate(Float2(0, -1), box.Rotation),
                    Settings::BlockPickTolerance);
  if (As<Mural>(Item())) {
    for (const Float2 side : SizeHandlePlaces) AddSizeHandle(side, Get2DKeyPointLocation(box, side).ToMM());
    AddDragOutline(BoxObjectPositionedItemDrawer::GetTopViewPolygon(box));
  }
  _plugging.Refresh();
  for (const auto& marker : _plugging.Markers->Items()) AddDecoration(marker);
}

void MuralRoomObjectMoveResizeBehavior::StartDrag(Distance2 pointer) {
  _startBox = RoundSize(Box());
  // A size that is rounded must not move the corner that the handle leaves in place.
  const Float2 corner(DraggedSide().X < 0 ? 1 : -1, DraggedSide().Y < 0 ? 1 : -1);
  // If rounding turns a width of 1003 into 1000 while the right handle is dragged, the left corner
  // moves from -501.5 to -500 relative to the centre. Shifting the box by -1.5 puts it back. The
  // grip below needs the box after this shift.
  const Distance2 moved = Get2DKeyPointLocation(_startBox, corner) - Get2DKeyPointLocation(Box(), corner);
  _startBox.Location = _startBox.Location - Distance3(moved, Distance::Zero);
  _grip = Get2DKeyPointLocation(_startBox, DraggedSide()) - pointer;
  _space = BoxSpace::ForMoving(Context().Room(), *As<IBoxPositionedItem>(Item()));
  _isOutside = _space->StuckOut();
  // `StuckOut` has to be asked before the space is dropped. Without a space, `_isSlightlyInWall`
  // is false and every shape is allowed.
  if (_isOutside || _freeMovement.IsChosen()) _space.reset();
  _isSlightlyInWall = _space && _space->SticksOut(_startBox);
}

bool MuralRoomObjectMoveResizeBehavior::MayBeReshapedTo(const BoxObjectPositionInfo& box) const {
  return !_space || !_space->SticksOut(_isSlightlyInWall ? BoxSpace::WithoutSkin(box) : box);
}

Ref<CommandBase> MuralRoomObjectMoveResizeBehavior::MakeStep(const PointerPositions& pointer) {
  if (_isOutside) _freeMovement.SwitchOnForDrag();
  const BoxObjectPositionInfo box = GetBoxAt(pointer.World2DPosition(), pointer.UnsnappedPosition.World2DPosition);
  // Only a turn is checked here: `GetSizedBox` has already shortened a resize to fit, and
  // `GetMovedBox` has looked for a place in the space. An unchanged box makes no command.
  if (box == Box() || (Is(TransformState::Rotating) && !MayBeReshapedTo(box))) return {};
  return MakeMoveCommand(Context().Room(), As<IBoxPositionedItem>(Item()), box);
}

// The steps only change the box; the binding follows once, at the end. Murals have none, so they
// get null.
Ref<CommandBase> MuralRoomObjectMoveResizeBehavior::MakeLastStep() {
  const auto object = As<RoomObject>(Item());
  return object ? _plugging.TryMakeRebindCommand(object) : Ref<CommandBase>();
}

BoxObjectPositionInfo MuralRoomObjectMoveResizeBehavior::GetBoxAt(Distance2 snapped, Distance2 unsnapped) const {
  if (Is(TransformState::Sizing)) return GetSizedBox(snapped);
  if (Is(TransformState::Rotating)) return GetTurnedBox(snapped);
  return GetMovedBox(snapped, unsnapped);
}

BoxObjectPositionInfo MuralRoomObjectMoveResizeBehavior::GetMovedBox(Distance2 snapped, Distance2 unsnapped) const {
  // A socket takes precedence over the space, so a plugged object is not held back by it.
  if (const auto pluggedIn = _plugging.TryPlugIn(snapped)) return *pluggedIn;
  BoxObjectPositionInfo box = _startBox;
  box.Location = {(_space ? unsnapped : snapped) + _grip, _startBox.Location.Z};
  if (!_space) return box;
  // The space is searched with the unsnapped place, and the snap is added afterwards, because
  // `GetSnappingPoints` took its points from the fitted box. With no grip, a pointer at 1000
  // snapped to 1010 and a box fitted at 1050, the result is 1060. If no place is found, the
  // current box is used.
  box = _space->FindNearest(box).value_or(Box());
  box.Location = {box.Location.XY() + snapped - unsnapped, box.Location.Z};
  return box;
}

// The side opposite to the handle stays in place.
BoxObjectPositionInfo MuralRoomObjectMoveResizeBehavior::GetSizedBox(Distance2 pointer) const {
  const Float2 side = DraggedSide();
  const Float2 from = Get2DKeyPointLocation(_startBox, side).ToMM();
  Float2 to = (pointer + _grip).ToMM();
  // For a corner handle this line is the diagonal. On an unrotated 2000 by 1000 box, a pull of
  // (200, 100) along it gives 2200 by 1100 before rounding, and the centre moves by (100, 50).
  if (_isAspectLocked) to = LineN<Float2>::FromPoints(_startBox.Location.XY().ToMM(), from).GetNearestPoint(to);
  // Turned back into the box's own axes, where X is its width and Y its depth; `pull` rotates the
  // shift of the centre forward again.
  const Float2 moved = Rotate(to - from, -_startBox.Rotation);

  const auto pull = [&](Float2 way) {
    BoxObjectPositionInfo box = _startBox;
    // The sign of the side turns a direction into growth: the handle at X = -1 pulled by -200
    // widens the box by 200.
    box.Scale.X = Grow(_startBox.Scale.X, way.X * side.X, Box().Scale.X);
    box.Scale.Y = Grow(_startBox.Scale.Y, way.Y * side.Y, Box().Scale.Y);
    // Taken from the resulting size and not from `way`, since rounding or a refused length may
    // have changed it. Otherwise the opposite side would creep.
    const Float2 growth = (box.Scale.XY() - _startBox.Scale.XY()).ToMM();
    const Float2 shift = Rotate(Float2(growth.X * side.X, growth.Y * side.Y) / 2, _startBox.Rotation);
    box.Location = {_startBox.Location.XY() + Distance2::FromMM(shift), _startBox.Location.Z};
    return box;
  };
  return pull(ShortenToFit(moved, _isAspectLocked, [&](Float2 way) { return MayBeReshapedTo(pull(way)); }));
}

// Turns the box so that its rotation handle, which lies towards its negative Y, points to the pointer.
BoxObjectPositionInfo MuralRoomObjectMoveResizeBehavior::GetTurnedBox(Distance2 pointer) const {
  // Starts from the current box, because `_startBox` has a rounded size and a turn must not resize
  // the item.
  BoxObjectPositionInfo box = Box();
  const Float2 arm = (pointer - box.Location.XY()).ToMM();
  // An arm of (0, -1) gives 0 and one of (1, 0) gives 90 degrees. With the pointer exactly on the
  // centre there is no direction, and the rotation is kept.
  if (!IsZero(arm)) box.Rotation = Angle::FromRadians(std::atan2(arm.X, -arm.Y));
  return box;
}

std::vector<Distance2> MuralRoomObjectMoveResizeBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  if (!Drag.Running()) return {};
  const Distance2 place = pointer.World2DPosition;
  // Has to come before `GetBoxAt`, which asks `_plugging` for a socket when moving. Other
  // transforms clear the pointer, so they never plug in.
  _plugging.SetPointer(Is(TransformState::Moving) ? std::optional(place) : std::nullopt);
  if (_plugging.IsOverSocket()) return {place};
  const BoxObjectPositionInfo box = GetBoxAt(place, place);
  if (Is(TransformState::Sizing)) {
    std::vector<Distance2> points;
    // Only the corners that the handle moves may snap; the others stay where they are.
    for (const Float2 corner : GetMovedCorners(DraggedSide())) points.push_back(Get2DKeyPointLocation(box, corner));
    return points;
  }
  const auto object = As<RoomObject>(Item());
  if (object && Is(TransformState::Moving)) return ObjectSnapping::GetPoints(*object, box, Context().Room());
  return BoxObjectPositionedItemDrawer::GetTopViewPolygon(box);
}

std::unique_ptr<ISnapMovementProvider> MuralRoomObjectMoveResizeBehavior::GetSnapMovementProvider(
    const PointEventPosition& pointer) {
  const Float2 side = DraggedSide(), center = Drag.Running() ? Box().Location.XY().ToMM() : Float2();
  // A handle in the middle of a side changes one dimension, so its snaps may shift it only along
  // that side's direction.
  if (Is(TransformState::Sizing) && (side.X == 0 || side.Y == 0))
    return std::make_unique<AlongLineMovementProvider>(center, Rotate(side, _startBox.Rotation));
  if (Is(TransformState::Rotating))
    return std::make_unique<RotatingMovementProvider>(center, pointer.World2DPosition.ToMM());
  return std::make_unique<FreeMovementProvider>();
}

Ref<IConstraint> MuralRoomObjectMoveResizeBehavior::GetConstraint(const PointEventPosition& pointer) {
  // Sizing and turning need no constraint here, as `MayBeReshapedTo` limits them.
  if (!_space || !Is(TransformState::Moving) || _plugging.IsOverSocket()) return EmptyConstraint::Instance();
  const Distance2 place = pointer.World2DPosition;
  return _space->ConstrainSnapping(GetMovedBox(place, place), place + _grip);
}

}  // namespace tessor
