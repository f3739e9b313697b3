/*
 * Turns the dragging of an opening's frame in the view into commands that move or size it in its
 * host. StartDrag records the opening's size and plane and sets up the bounds: the rectangle Limit
 * and, in the shown wall, the space below the roof. ClampMoved and MayBeSizedTo hold later frames
 * to these bounds, the first by shifting a frame, the second by refusing it. MakeCommand measures
 * the accepted frame against the start of the drag and converts the difference into the opening's
 * own plane.
 */
#include "views/plan/wall/tools/ApertureMoveResizeBehavior.h"

#include <cmath>

#include "commands/elements/ApertureCommands.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/plan/wall/BlockSideResolver.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor::WallBehaviors {
namespace {

// The move in an opening's own plane that appears as `seen` in the view. The opening may lie in a roof slope, or be
// seen edge-on, in which case it only moves up and down.
Float3 GetStepInPlane(const CoordinateSpace2d& opening, const CoordinateSpace2d& view, Float2 seen) {
  // An axis seen almost end-on would turn a small movement into a huge one, so below 0.01 the step
  // along it is 0.
  const auto divide = [](float length, float foreshortening) {
    return std::abs(foreshortening) > 0.01f ? length / foreshortening : 0;
  };
  const Float2 down = view.ProjectNormal(opening.DirectionX), along = view.ProjectNormal(opening.DirectionY);
  // The drop comes first, since only the downward axis is taken to change Y. In a slope it may
  // also lead sideways, and that part is subtracted before X is divided. If down appears as (0.25,
  // 0.5), a seen Y of 100 needs a drop of 200, which already covers 50 of X.
  const float drop = divide(seen.Y, down.Y);
  return opening.ToGlobalSpaceVector({drop, divide(seen.X - drop * down.X, along.X)});
}

}  // namespace

ApertureMoveResizeBehavior::ApertureMoveResizeBehavior() {
  RegisterSnapping(
      MountingHeightSnappingFactory([this] { return View().GetUsualSill(*Opening()->Data, Opening()->Scale.Z); }));
  const auto getOtherOpenings = [this] {
    auto openings = BindingExtensions::GetBoundChildren<Aperture>(*View().Wall(), Context().Room());
    // Without this the opening would snap to its own place.
    std::erase(openings, Opening());
    return openings;
  };
  RegisterSnapping(WallViewApertureSnappingFactory(getOtherOpenings, [this] { return View().GetCoordinateSpace(); }));
}

Ref<Aperture> ApertureMoveResizeBehavior::Opening() const { return As<Aperture>(Item()); }

bool ApertureMoveResizeBehavior::Edits(const IPickableItem& item) const {
  return dynamic_cast<const Aperture*>(&item) && View().Shows(item);
}

ApertureMoveResizeBehavior::Frame ApertureMoveResizeBehavior::GetFrame() const {
  return Around(ApertureDrawer::GetWallViewShape(*Opening(), View().GetCoordinateSpace()));
}

bool ApertureMoveResizeBehavior::CanBeSized() const {
  // MakeCommand adds the growth of the frame's width to the opening's width, which is right only
  // if the opening is seen from its front or back. Openings in a roof slope can be moved but not
  // sized.
  const CurrentFace side =
      BlockSideResolver::ResolveCurrentFace(*View().Wall(), ApertureExtensions::TopViewGetAngle(*Opening()));
  return (side == CurrentFace::Top || side == CurrentFace::Bottom) &&
         !BindingExtensions::GetParentOfType<RoofBevel>(*Opening(), Context().Room());
}

void ApertureMoveResizeBehavior::StartDrag(Distance2 pointer) {
  WallItemEditTool::StartDrag(pointer);
  const Aperture& aperture = *Opening();
  // Each command is derived from this state and not from the previous step, so that steps don't
  // add up.
  _start = {aperture.Scale, aperture.FrontHalfCoordinateSpace()};

  const auto host = RoomExtensions::GetBoundParent(Context().Room(), aperture);
  // Limit is just a rectangle around the host's side, so it can't follow a sloping upper edge. In
  // the shown wall `_belowRoof` does that.
  Limit = Around(AperturableHelper::GetAperturablePolygon(BindingHelper::GetSideOfHost(host, aperture),
                                                          View().GetCoordinateSpace()));
  // While an opening is sized, a side that sticks out already may stay there, or it could never be made smaller.
  if (!IsZero(DraggedSide())) Limit = Limit.Combine(StartFrame);

  // This may still hold the space of an earlier drag. An opening with another host, such as a roof
  // slope, is bounded by Limit alone.
  _belowRoof.reset();
  if (host == View().Wall()) _belowRoof.emplace(*View().Wall()->FrontFace, StartFrame);
}

// The base's bounds come first, then the roof. If no place is found below the roof, the opening
// returns to where the drag began.
ApertureMoveResizeBehavior::Frame ApertureMoveResizeBehavior::ClampMoved(const Frame& frame) const {
  const Frame held = WallItemEditTool::ClampMoved(frame);
  return _belowRoof ? _belowRoof->FindNearest(held).value_or(StartFrame) : held;
}

bool ApertureMoveResizeBehavior::MayBeSizedTo(const Frame& frame) const {
  return WallItemEditTool::MayBeSizedTo(frame) && (!_belowRoof || _belowRoof->Contains(frame));
}

Ref<CommandBase> ApertureMoveResizeBehavior::MakeCommand(const Frame& frame) const {
  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  const CoordinateSpace2d& space = _start.CoordinateSpace;
  // The opening's own plane starts at one of its upper corners: at the right one if it is seen from behind.
  const Float2 corner(plane.Project(space.OriginNative).X < StartFrame.GetCenter().X ? -1 : 1, -1);
  // Only the corner at the plane's origin matters for the move. If that is the left one and the
  // right side is dragged out by 100, the size grows by 100 and the origin stays. If the left side
  // is dragged out by 100, the size grows as much and the origin moves by -100.
  const Float2 moved = GetPoint(frame, corner) - GetPoint(StartFrame, corner);
  const Distance2 growth = Distance2::FromMM(frame.GetDimensions() - StartFrame.GetDimensions());
  // The frame's height goes into the third component of the size, and the depth stays as it was.
  // In a plain move the growth is zero.
  const ApertureEditInfo info{_start.Size + Distance3(growth.X, Distance::Zero, growth.Y),
                              space.MoveTo(space.OriginNative + GetStepInPlane(space, plane, moved))};
  Room& room = Context().Room();
  const auto host = RoomExtensions::GetBoundParent(room, *Opening());
  return New<ApertureMoveResizeCommand>(room, Opening(), As<Construction>(host), info,
                                        BindingHelper::GetSideOfHost(host, *Opening()).ConstructionFace);
}

}  // namespace tessor::WallBehaviors
