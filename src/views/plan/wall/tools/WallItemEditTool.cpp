#include "views/plan/wall/tools/WallItemEditTool.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "commands/core/CommandBase.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "math/primitives/LineN.h"
#include "math/vectors/Float2Extensions.h"
#include "model/settings/Settings.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {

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
  if (!IsShift(e) || std::exchange(_isAspectLocked, true) || !Is(TransformState::Sizing)) return;
  const Float2 sideHasMoved = GetPoint(GetFrame(), DraggedSide()) - GetPoint(StartFrame, DraggedSide());
  StartDrag(Distance2::FromMM(_startPointer + sideHasMoved));
}

void WallItemEditTool::OnKeyUp(const KeyboardEvent& e) {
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
    goal.X = center.X;
    snapped.X = unsnapped.X;
  }
  if (!MovesUpAndDown()) {
    goal.Y = center.Y;
    snapped.Y = unsnapped.Y;
  }
  if (!Limit.empty())
    goal = PolygonEnclosingConstraint::ConstrainPolygon(CornersOf(StartFrame), Limit, center, goal, true)
               .ConstrainedPosition;
  return Frame::Inflate(goal + snapped - unsnapped, StartFrame.GetDimensions());
}

// The side opposite to the handle stays in place. Sizes are whole millimetres.
WallItemEditTool::Frame WallItemEditTool::GetSizedFrame(Float2 pointer) const {
  const Float2 side = DraggedSide(), from = GetPoint(StartFrame, side);
  Float2 to = from + pointer - _startPointer;
  if (_isAspectLocked) to = LineN<Float2>(from, from - StartFrame.GetCenter()).GetNearestPoint(to);
  const Float2 moved(std::round(to.X - from.X), std::round(to.Y - from.Y));
  Frame frame = StartFrame;
  if (side.X < 0) frame.Minimum.X += moved.X;
  if (side.X > 0) frame.Maximum.X += moved.X;
  if (side.Y < 0) frame.Minimum.Y += moved.Y;
  if (side.Y > 0) frame.Maximum.Y += moved.Y;
  // The frame is clamped to the bounds of Limit, so that a fast drag past the edge still resizes right up to it.
  if (!Limit.empty() && !_isAspectLocked) {
    const Frame host = Frame::FromPoints(Limit);
    frame = {Float2::Maximize(frame.Minimum, host.Minimum), Float2::Minimize(frame.Maximum, host.Maximum)};
  }
  const Float2 size = frame.Maximum - frame.Minimum;
  const bool isTooSmall = std::min(size.X, size.Y) < Settings::MinimumBlockSize.ToMM();
  const bool sticksOut =
      !Limit.empty() && PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(CornersOf(frame), Limit);
  return isTooSmall || sticksOut ? LastFrame : frame;
}

std::vector<Distance2> WallItemEditTool::GetSnappingPoints(const PointEventPosition& pointer) {
  const Float2 place = pointer.World2DPosition.ToMM();
  if (Is(TransformState::Sizing)) return {Distance2::FromMM(GetPoint(GetSizedFrame(place), DraggedSide()))};
  return Distance2::FromNativeArray(CornersOf(GetMovedFrame(place, place)));
}

Ref<IConstraint> WallItemEditTool::GetConstraint(const PointEventPosition& pointer) {
  if (Limit.empty() || Is(TransformState::Sizing)) return EmptyConstraint::Instance();
  const Float2 place = pointer.World2DPosition.ToMM();
  return New<LambdaConstraint>([frame = GetMovedFrame(place, place), outline = Limit](Float2 delta) {
    const Frame snapped(frame.Minimum + delta, frame.Maximum + delta);
    return PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(CornersOf(snapped), outline);
  });
}

}  // namespace tessor
