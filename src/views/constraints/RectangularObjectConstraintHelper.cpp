/*
 * Moves a box within an outline, and judges snaps, in the plane of a view. Positions are projected
 * into that plane, handled there in millimetres, and applied to the box as a shift in space. The
 * same outline and plane serve both the placing of a box and the check of a snap.
 */
#include "views/constraints/RectangularObjectConstraintHelper.h"

#include <algorithm>

#include "math/polygons/PolygonTools.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"

namespace tessor {
namespace {

// The shift is converted as a direction and not as a point, so the origin of `space` adds nothing
// to it.
void MoveBy(BoxObjectPositionInfo& info, const CoordinateSpace2d& space, Float2 delta) {
  info.Location = info.Location + Distance3::FromMM(space.ToGlobalSpaceVector(delta));
}

}  // namespace

RectangularObjectConstraintHelper::RectangularObjectConstraintHelper(const std::vector<Distance2>& constrainPolygon,
                                                                     const CoordinateSpace2d& space)
    : _constrainPolygon(Distance2::ToMmArray(constrainPolygon)), _space(space) {}

std::vector<Float2> RectangularObjectConstraintHelper::GetOutline(const BoxObjectPositionInfo& info) const {
  return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(info, _space));
}

BoxObjectPositionInfo RectangularObjectConstraintHelper::CalculatePosition(const BoxObjectPositionInfo& currentInfo,
                                                                           Distance2 mousePosition,
                                                                           bool findClosestPoint) const {
  const Float2 current = _space.Project(currentInfo.Location.ToMM());
  const auto allowed = PolygonEnclosingConstraint::ConstrainPolygon(GetOutline(currentInfo), _constrainPolygon, current,
                                                                    mousePosition.ToMM(), findClosestPoint);
  BoxObjectPositionInfo info = currentInfo;
  // The box moves by the difference, not to the projected point itself, which has lost the depth.
  // From (1000, 500) to an allowed (1200, 500), it shifts by (200, 0) in the plane. Where nothing
  // fits, the difference is zero.
  MoveBy(info, _space, allowed.ConstrainedPosition - current);
  return info;
}

BoxObjectPositionInfo RectangularObjectConstraintHelper::CalculateFinalPosition(
    const BoxObjectPositionInfo& currentInfo, Distance2 snappedPosition, Distance2 unsnappedPosition,
    bool findClosestPoint) const {
  BoxObjectPositionInfo info = CalculatePosition(currentInfo, unsnappedPosition, findClosestPoint);
  // The snap is added to the constrained place. If the pointer snaps from 1000 to 1010 and the
  // outline holds the box at 950, it ends at 960.
  MoveBy(info, _space, (snappedPosition - unsnappedPosition).ToMM());
  return info;
}

bool RectangularObjectConstraintHelper::IsConstrained(const BoxObjectPositionInfo& unsnapped, Distance2 mousePosition,
                                                      Float2 delta) const {
  // How far the pointer is ahead of the box: with the box stopped at x = 1000 and the pointer at
  // 1300, this is 300 along x.
  const Float2 heldBack = mousePosition.ToMM() - _space.Project(unsnapped.Location.ToMM());
  if (ConstraintsExtensions::SnapsOffItsSide(heldBack, delta)) return true;
  // The box is tested a little smaller. A side that merely runs along the outline would count as crossing it.
  constexpr Distance OnEdge = Distance::FromMM(0.02f);
  BoxObjectPositionInfo core = unsnapped;
  core.Scale = core.Scale - Distance3(OnEdge, OnEdge, OnEdge);
  MoveBy(core, _space, delta);
  const std::vector<Float2> box = GetOutline(core);
  const std::vector<LineSegment> edges = PolygonTools::GetSegments(_constrainPolygon, true);
  const auto crossesEdge = [&](const LineSegment& side) {
    return std::ranges::any_of(
        edges, [&](const LineSegment& edge) { return side.TryGetLineSegmentIntersection(edge).has_value(); });
  };
  // Both tests are needed. A box wholly outside crosses no edge, and in an outline with a recess a
  // box can have its first corner inside and still cut through an edge. If one corner is inside
  // and no side crosses, the whole box is inside.
  return !PolygonTools::ContainsPoint(_constrainPolygon, box.front()) ||
         std::ranges::any_of(PolygonTools::GetSegments(box, true), crossesEdge);
}

Ref<IConstraint> RectangularObjectConstraintHelper::ConstrainSnapping(const BoxObjectPositionInfo& unsnapped,
                                                                      Distance2 mousePosition) const {
  // The lambda holds copies of the helper, the box and the pointer's position, so the constraint
  // stays valid after they are gone.
  return New<LambdaConstraint>([=, *this](Float2 delta) { return IsConstrained(unsnapped, mousePosition, delta); });
}

}  // namespace tessor
