/*
 * Edits boxes in the elevation by turning a dragged frame back into a box position. StartDrag
 * stores a size-rounded copy of the box and finds out how far it may go; ClampMoved and
 * MayBeSizedTo apply this to the frames that follow, and GetBoxIn builds the new box from the
 * stored copy. An empty `_space` means that the room sets no bounds in this drag. The tool for
 * murals adds sizing, and the one for room objects adds tiles and sockets, which take precedence
 * over the usual step.
 */
#include "views/plan/wall/tools/RectangularObjectMoveResizeBehavior.h"

#include <algorithm>

#include "commands/elements/BoxCommands.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Mural.h"
#include "model/room/Bindings.h"
#include "model/settings/SizeRounding.h"
#include "model/settings/Tolerances.h"
#include "views/constraints/Constraint.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/plan/wall/BlockSideResolver.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor::WallBehaviors {

const BoxObjectPositionInfo& RectangularObjectMoveResizeBehavior::Box() const {
  return *As<IBoxPositionedItem>(Item())->Position;
}

std::vector<Distance2> RectangularObjectMoveResizeBehavior::GetOutline(const BoxObjectPositionInfo& box) const {
  return BoxObjectPositionedItemDrawer::GetWallViewPolygon(box, View().GetCoordinateSpace());
}

void RectangularObjectMoveResizeBehavior::DrawHandles() {
  WallItemEditTool::DrawHandles();
  AddDragOutline(GetOutline(Box()));
}

// The box moves along the wall as far as it could stand on the floor there. The roof then says how high it may be. For
// what is in the floor or in the ceiling already, `_space` alone knows how far it may go there.
void RectangularObjectMoveResizeBehavior::StartDrag(Distance2 pointer) {
  WallItemEditTool::StartDrag(pointer);
  const Room& room = Context().Room();
  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  _startBox = RoundSize(Box());
  // A size that is rounded must not move the side that the handle leaves in place.
  const Float2 side = DraggedSide();
  // Rounding changes the size about the centre, so both sides shift. If a width of 1004 becomes
  // 1000 while the right side is dragged, the left one has moved by 2 and is put back by -2. An
  // axis that isn't dragged has a side of 0 and keeps its centre.
  const Float2 moved = GetPoint(Around(GetOutline(_startBox)), -side) - GetPoint(StartFrame, -side);
  const Float2 undone(side.X == 0 ? 0 : -moved.X, side.Y == 0 ? 0 : -moved.Y);
  _startBox.Location = _startBox.Location + Distance3::FromMM(plane.ToGlobalSpaceVector(undone));
  _space = BoxSpace::ForLifting(room, *As<IBoxPositionedItem>(Item()));
  // This has to be noted before `_space` may be reset below, as MakeStep needs it throughout the
  // drag.
  _isOutside = _space->StuckOut() || _space->IsFreeUpOrDown();
  Limit = Unlimited;
  // From here on Limit is unlimited and `_space` empty, so neither moving nor sizing is held to
  // the room.
  if (_space->StuckOut() || _freeMovement.IsChosen()) return _space.reset();

  BoxObjectPositionInfo onFloor = _startBox;
  // The search is made with the box on the floor, so that a box hanging too high for a slope can
  // still move there and be lowered by ClampMoved.
  if (MovesUpAndDown()) onFloor.Location.Z = onFloor.Scale.Z / 2;
  const auto change = IsZero(DraggedSide()) ? BoxSpace::Change::Moved : BoxSpace::Change::Sized;
  // The ranges are relative to the box's present place, so the one nearest to 0 is the gap it
  // stands in. It can't jump to another gap during the drag.
  const Range<float> way = BoxSpace::GetNearest(_space->FindPlacesAlong(*View().Wall(), onFloor, change), 0);
  // With a frame from 1000 to 1600 and a way of -400 to 700, the limit runs from 600 to 2300.
  Limit.Minimum.X = StartFrame.Minimum.X + way.Min;
  Limit.Maximum.X = StartFrame.Maximum.X + way.Max;
  if (_space->IsFreeUpOrDown()) return;
  // The view's Y runs downwards, so the ceiling is the minimum and the floor the maximum.
  Limit.Minimum.Y = plane.Project(Float3(0, 0, room.WallHeight.ToMM())).Y;
  Limit.Maximum.Y = plane.Project(Float3()).Y;
}

Ref<CommandBase> RectangularObjectMoveResizeBehavior::MakeStep(const PointerPositions& pointer) {
  // The flag stems from the start of the drag, so movement stays free even after the box has come
  // back into the room.
  if (_isOutside) _freeMovement.SwitchOnForDrag();
  return WallItemEditTool::MakeStep(pointer);
}

WallItemEditTool::Frame RectangularObjectMoveResizeBehavior::ClampMoved(const Frame& frame) const {
  const Frame inRoom = WallItemEditTool::ClampMoved(frame);
  if (!_space || !MovesUpAndDown()) return inRoom;
  // The roof is asked about the place that the frame has after the base's clamping, since the
  // height it allows changes along the wall.
  const BoxObjectPositionInfo box = MoveStartBoxTo(inRoom);
  // A centre at 1900 that may be no higher than 1750 gives 150, which is added to Y because that
  // runs downwards.
  const float lowered = (box.Location.Z - _space->ClampHeight(box).Location.Z).ToMM();
  return {inRoom.Minimum + Float2(0, lowered), inRoom.Maximum + Float2(0, lowered)};
}

// Once the middle of the box had left the shown wall, the box would be hard to take hold of again. And since sizes are
// rounded, a box could become longer than its gap, and so get out of the room bit by bit.
bool RectangularObjectMoveResizeBehavior::MayBeSizedTo(const Frame& frame) const {
  if (!_space) return WallItemEditTool::MayBeSizedTo(frame);
  const float size = frame.GetDimensions().X, gap = Limit.GetDimensions().X + Tolerances::Rounding;
  // Only growth is tested here, so a box that is too long for its gap already can still be made
  // smaller.
  if (size > StartFrame.GetDimensions().X && RoundSize(Distance::FromMM(size)).ToMM() > gap) return false;
  const float length = WallExtensions::Length(*View().Wall()).ToMM();
  // The wall runs from 0 to its length in the view. With a length of 3000, a middle at 3200 is 200
  // past the end, one at -50 is 50 past the start, and one in between gives 0.
  const auto getWayPast = [&](const Frame& box) {
    const float middle = box.GetCenter().X;
    return std::max({0.0f, -middle, middle - length});
  };
  // The comparison is with the start of the drag, not with 0, so a box whose middle was past the
  // end already can still be sized as long as it gets no farther out.
  return WallItemEditTool::MayBeSizedTo(frame) && getWayPast(frame) <= getWayPast(StartFrame) &&
         _space->Contains(GetBoxIn(frame));
}

Ref<CommandBase> RectangularObjectMoveResizeBehavior::MakeCommand(const Frame& frame) const {
  return MakeMoveCommand(Context().Room(), As<IBoxPositionedItem>(Item()), GetBoxIn(frame));
}

BoxObjectPositionInfo RectangularObjectMoveResizeBehavior::MoveStartBoxTo(const Frame& frame) const {
  // When one side is dragged out by 100, the centre of the frame moves by 50. The box needs just
  // that shift, as its location is its centre; GetBoxIn then adds the growth.
  const Float2 shift = frame.GetCenter() - StartFrame.GetCenter();
  BoxObjectPositionInfo box = _startBox;
  box.Location = box.Location + Distance3::FromMM(View().GetCoordinateSpace().ToGlobalSpaceVector(shift));
  return box;
}

bool MuralMoveResizeBehavior::Edits(const IPickableItem& item) const {
  return dynamic_cast<const Mural*>(&item) && item.IsEditable() && View().Shows(item);
}

CurrentFace MuralMoveResizeBehavior::GetShownSide() const {
  return BlockSideResolver::ResolveCurrentFace(*View().Wall(), Box().Rotation);
}

// Seen at an angle, the frame's width mixes the box's length and depth, so its growth couldn't be
// assigned to either.
bool MuralMoveResizeBehavior::CanBeSized() const { return GetShownSide() != CurrentFace::Other; }

BoxObjectPositionInfo MuralMoveResizeBehavior::GetBoxIn(const Frame& frame) const {
  const Distance2 growth = Distance2::FromMM(frame.GetDimensions() - StartFrame.GetDimensions());
  const CurrentFace side = GetShownSide();
  BoxObjectPositionInfo box = MoveStartBoxTo(frame);
  // From the side, the frame's width is the box's depth. A box 600 long and 300 deep appears 300
  // wide, and widening the frame by 50 makes it 350 deep.
  if (side == CurrentFace::Left || side == CurrentFace::Right)
    box.Scale.Y += growth.X;
  else
    box.Scale.X += growth.X;
  box.Scale.Z += growth.Y;
  return box;
}

bool CornerMuralMoveResizeBehavior::Edits(const IPickableItem& item) const {
  return dynamic_cast<const CornerMural*>(&item) && View().Shows(item);
}

RoomObjectMoveResizeBehavior::RoomObjectMoveResizeBehavior() {
  // The functions look up the selected object and the last frame when they are called, so the
  // factories can be registered before anything is selected.
  for (const auto& factory :
       TileSnappingFactories([this] { return View().GetTiledRegions(); }, [this] { return LastFrame.GetCenter(); },
                             [this] { return IsLaidOutByMiddle(*Object()->Data); }))
    RegisterSnapping(factory);
}

bool RoomObjectMoveResizeBehavior::Edits(const IPickableItem& item) const {
  return dynamic_cast<const RoomObject*>(&item) && View().Shows(item);
}

bool RoomObjectMoveResizeBehavior::MovesUpAndDown() const {
  return !MuralHelper::HasCasing(*Object(), Context().Room());
}

void RoomObjectMoveResizeBehavior::DrawHandles() {
  RectangularObjectMoveResizeBehavior::DrawHandles();
  // The markers are brought up to date first, since the loop adds those that exist at this moment.
  _plugging.Refresh();
  for (const auto& marker : _plugging.Markers->Items()) AddDecoration(marker);
}

Ref<CommandBase> RoomObjectMoveResizeBehavior::MakeStep(const PointerPositions& pointer) {
  const auto pluggedIn = _plugging.TryPlugIn(pointer.World2DPosition());
  if (!pluggedIn) return RectangularObjectMoveResizeBehavior::MakeStep(pointer);
  // The base's step is skipped here, so the last frame is set by hand. Snapping to tiles takes the
  // object's middle from it.
  LastFrame = Around(GetOutline(*pluggedIn));
  return MakeMoveCommand(Context().Room(), Object(), *pluggedIn);
}

// The steps of a drag only change the position. What the object is plugged into is settled once,
// by this command.
Ref<CommandBase> RoomObjectMoveResizeBehavior::MakeLastStep() { return _plugging.TryMakeRebindCommand(Object()); }

std::vector<Distance2> RoomObjectMoveResizeBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  // As when placing an object, the pointer must be set before asking about sockets, and
  // GetConstraint relies on it.
  _plugging.SetPointer(pointer.World2DPosition);
  if (_plugging.IsOverSocket()) return {pointer.World2DPosition};
  const std::vector<Distance2> corners = WallItemEditTool::GetSnappingPoints(pointer);
  return IsLaidOutByMiddle(*Object()->Data) ? GetMiddleOverTiles(corners, View().GetTiledRegions()) : corners;
}

Ref<IConstraint> RoomObjectMoveResizeBehavior::GetConstraint(const PointEventPosition& pointer) {
  if (_plugging.IsOverSocket()) return EmptyConstraint::Instance();
  return WallItemEditTool::GetConstraint(pointer);
}

}  // namespace tessor::WallBehaviors
