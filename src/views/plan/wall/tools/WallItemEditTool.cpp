/*
 * Moves and sizes the frame of an element within `Limit`, without knowing what the element is.
 * After `StartDrag`, each `MakeStep` applies the whole pointer movement since then to
 * `StartFrame`, through `GetMovedFrame` or `GetSizedFrame`. If the result differs from
 * `LastFrame`, the subclass's `MakeCommand` turns it into a command. `GetSnappingPoints` and
 * `GetConstraint` use the same calculations, so snapping keeps to the same limits. Nothing here
 * changes `Limit`, so the frame is free until a subclass sets it.
 */
#include "views/plan/wall/tools/WallItemEditTool.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "commands/core/CommandBase.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "math/primitives/LineN.h"
#include "math/vectors/Float2Extensions.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "views/constraints/Constraint.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {

// Infinite bounds need no case of their own: in the clamping they never win against the frame's
// own values.
const WallItemEditTool::Frame WallItemEditTool::Unlimited{{-INFINITY, -INFINITY}, {INFINITY, INFINITY}};

WallItemEditTool::Frame WallItemEditTool::Around(const std::vector<Distance2>& outline) {
  return Frame::FromPoints(Distance2::ToMmArray(outline));
}

std::vector<Float2> WallItemEditTool::CornersOf(const Frame& frame) {
  const auto corners = GetPolygon(frame);
  return {corners.begin(), corners.end()};
}

Float2 WallItemEditTool::GetPoint(const Frame& frame, Float2 place) {
  const Float2 size = frame.GetDimensions();
  return frame.GetCenter() + Float2(place.X * size.X, place.Y * size.Y) / 2;
}

WallItemEditTool::WallItemEditTool() {
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(WallViewWallSnappingFactory([this] {
    const auto wall = View().Wall();
    return wall ? std::vector{wall} : std::vector<Ref<Wall>>();
  }));
}

void WallItemEditTool::OnActivate() {
  ItemEditTool::OnActivate();
  SubscribeTo(*this, View().WallChanged(), [this] { Refresh(); });
}

// Shift locks the aspect ratio. A resize in progress restarts from the current frame, to keep its present proportions.
void WallItemEditTool::OnKeyDown(const KeyboardEvent& e) {
  // `exchange` makes repeats of a held key return here; otherwise each of them would restart the
  // drag.
  if (!IsShift(e) || std::exchange(_isAspectLocked, true) || !Is(TransformState::Sizing)) return;
  // This has to be read before `StartDrag` replaces `StartFrame`. The start pointer moves along
  // with the handle, so the frame doesn't jump: if the handle went from 200 to 250 and the start
  // pointer was at 203, the new one is at 253.
  const Float2 sideHasMoved = GetPoint(GetFrame(), DraggedSide()) - GetPoint(StartFrame, DraggedSide());
  StartDrag(Distance2::FromMM(_startPointer + sideHasMoved));
}

void WallItemEditTool::OnKeyUp(const KeyboardEvent& e) {
  // Letting go doesn't restart the drag: the next step uses the same start frame and pointer, only
  // without the lock.
  if (IsShift(e)) _isAspectLocked = false;
}

void WallItemEditTool::DrawHandles() {
  if (!CanBeSized()) return;
  const Frame frame = GetFrame();
  for (const Float2 side : SizeHandlePlaces) AddSizeHandle(side, GetPoint(frame, side));
}

void WallItemEditTool::StartDrag(Distance2 pointer) {
  _startPointer = pointer.ToMM();
  StartFrame = LastFrame = GetFrame();
}

Ref<CommandBase> WallItemEditTool::MakeStep(const PointerPositions& pointer) {
  const Float2 snapped = pointer.World2DPosition().ToMM();
  const Frame frame = Is(TransformState::Sizing)
                          ? GetSizedFrame(snapped)
                          : GetMovedFrame(snapped, pointer.UnsnappedPosition.World2DPosition.ToMM());
  return std::exchange(LastFrame, frame) == frame ? Ref<CommandBase>() : MakeCommand(frame);
}

WallItemEditTool::Frame WallItemEditTool::GetMovedFrame(Float2 snapped, Float2 unsnapped) const {
  const Float2 center = StartFrame.GetCenter();
  Float2 goal = center + unsnapped - _startPointer;
  if (!MovesSideways()) {
    // The goal keeps its x, and equal x values for both pointers make the snapping shift below
    // zero on this axis.
    goal.X = center.X;
    snapped.X = unsnapped.X;
  }
  if (!MovesUpAndDown()) {
    goal.Y = center.Y;
    snapped.Y = unsnapped.Y;
  }
  // The limit applies to the free position, and the snapping shift is added after it. A frame from
  // 0 to 100, moved by 250 under an upper limit of 300, is put back from 250 to 350 to 200 to 300;
  // a shift of -3 then gives 197 to 297.
  const Frame held = ClampMoved(Frame::Inflate(goal, StartFrame.GetDimensions()));
  return {held.Minimum + snapped - unsnapped, held.Maximum + snapped - unsnapped};
}

// An element that is larger than its limit keeps its place.
WallItemEditTool::Frame WallItemEditTool::ClampMoved(const Frame& frame) const {
  const auto clamp = [](float low, float high, float lowest, float highest, float start) {
    if (high - low > highest - lowest) return start - low;
    // As the frame fits, at most one of the terms isn't zero: for 250 to 350 within 0 to 300, the
    // shift is 0 - 50 = -50.
    return std::max(0.0f, lowest - low) - std::max(0.0f, high - highest);
  };
  const Float2 shift(clamp(frame.Minimum.X, frame.Maximum.X, Limit.Minimum.X, Limit.Maximum.X, StartFrame.Minimum.X),
                     clamp(frame.Minimum.Y, frame.Maximum.Y, Limit.Minimum.Y, Limit.Maximum.Y, StartFrame.Minimum.Y));
  return {frame.Minimum + shift, frame.Maximum + shift};
}

bool WallItemEditTool::MayBeSizedTo(const Frame& frame) const {
  // Each value tells how far the frame goes past one side of the limit and is negative inside it,
  // so the largest decides.
  const Float2 before = Limit.Minimum - frame.Minimum, after = frame.Maximum - Limit.Maximum;
  return std::max({before.X, before.Y, after.X, after.Y}) <= Tolerances::Rounding;
}

// The side opposite to the handle stays in place. Sizes are whole millimetres, except where the limit stops the handle.
WallItemEditTool::Frame WallItemEditTool::GetSizedFrame(Float2 pointer) const {
  const Float2 side = DraggedSide(), from = GetPoint(StartFrame, side);
  Float2 to = from + pointer - _startPointer;
  if (_isAspectLocked) to = LineN<Float2>(from, from - StartFrame.GetCenter()).GetNearestPoint(to);
  // Turns a movement of the handle into a frame. `side` is 0 on an axis that the handle doesn't
  // change: for (1, 0), a movement of (30.4, 12) only adds 30 to the right edge.
  const auto pull = [&](Float2 way) {
    Frame frame = StartFrame;
    if (side.X < 0) frame.Minimum.X += std::round(way.X);
    if (side.X > 0) frame.Maximum.X += std::round(way.X);
    if (side.Y < 0) frame.Minimum.Y += std::round(way.Y);
    if (side.Y > 0) frame.Maximum.Y += std::round(way.Y);
    // Clipping would spoil the proportions, so a locked frame is returned whole and the test below
    // judges whether it fits.
    if (_isAspectLocked) return frame;
    frame.Minimum = Float2::Maximize(frame.Minimum, Limit.Minimum);
    frame.Maximum = Float2::Minimize(frame.Maximum, Limit.Maximum);
    return frame;
  };
  // `pull` serves both the test and the result, so both treat a movement alike. Without the lock,
  // clipping has already brought the frame within the limit, so only the minimum size or a
  // stricter override of `MayBeSizedTo` can refuse it.
  return pull(ShortenToFit(to - from, _isAspectLocked, [&](Float2 way) {
    const Frame frame = pull(way);
    const Float2 size = frame.Maximum - frame.Minimum;
    return std::min(size.X, size.Y) >= Settings::MinimumBlockSize.ToMM() && MayBeSizedTo(frame);
  }));
}

std::vector<Distance2> WallItemEditTool::GetSnappingPoints(const PointEventPosition& pointer) {
  const Float2 place = pointer.World2DPosition.ToMM();
  if (Is(TransformState::Sizing)) return {Distance2::FromMM(GetPoint(GetSizedFrame(place), DraggedSide()))};
  return Distance2::FromNativeArray(CornersOf(GetMovedFrame(place, place)));
}

Ref<IConstraint> WallItemEditTool::GetConstraint(const PointEventPosition& pointer) {
  if (Is(TransformState::Sizing)) return EmptyConstraint::Instance();
  // `ClampMoved` works on frames, so the middle is widened to the start size and the result
  // reduced to its centre again.
  const auto clamp = [this](Float2 middle) {
    return ClampMoved(Frame::Inflate(middle, StartFrame.GetDimensions())).GetCenter();
  };
  return ConstraintsExtensions::ConstrainSnapping(
      clamp, StartFrame.GetCenter() + pointer.World2DPosition.ToMM() - _startPointer);
}

}  // namespace tessor
