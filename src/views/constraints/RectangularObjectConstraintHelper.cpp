#include "views/constraints/RectangularObjectConstraintHelper.h"

#include <algorithm>

#include "math/polygons/PolygonTools.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"

namespace tessor {
namespace {

constexpr float OnEdge = 0.01f;  // mm; a point this near to a polygon's side is neither inside nor outside

bool IsOnEdge(const std::vector<Float2>& polygon, Float2 point) {
  return std::ranges::any_of(PolygonTools::GetSegments(polygon, true),
                             [&](const LineSegment& side) { return side.ContainsPoint(point, OnEdge); });
}

bool IsInside(const std::vector<Float2>& polygon, Float2 point) {
  return PolygonTools::ContainsPoint(polygon, point) && !IsOnEdge(polygon, point);
}

bool IsOutside(const std::vector<Float2>& polygon, Float2 point) {
  return !PolygonTools::ContainsPoint(polygon, point) && !IsOnEdge(polygon, point);
}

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
  MoveBy(info, _space, allowed.ConstrainedPosition - current);
  return info;
}

BoxObjectPositionInfo RectangularObjectConstraintHelper::CalculateFinalPosition(
    const BoxObjectPositionInfo& currentInfo, Distance2 snappedPosition, Distance2 unsnappedPosition,
    bool findClosestPoint) const {
  BoxObjectPositionInfo info = CalculatePosition(currentInfo, unsnappedPosition, findClosestPoint);
  MoveBy(info, _space, (snappedPosition - unsnappedPosition).ToMM());
  return info;
}

bool RectangularObjectConstraintHelper::SticksOut(const BoxObjectPositionInfo& info) const {
  return PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(GetOutline(info), _constrainPolygon);
}

bool RectangularObjectConstraintHelper::IsConstrained(const BoxObjectPositionInfo& unsnapped, Distance2 mousePosition,
                                                      Float2 delta) const {
  const Float2 heldBack = mousePosition.ToMM() - _space.Project(unsnapped.Location.ToMM());
  if (ConstraintsExtensions::SnapsOffItsSide(heldBack, delta)) return true;
  std::vector<Float2> box = GetOutline(unsnapped);
  for (Float2& corner : box) corner = corner + delta;
  return std::ranges::any_of(_constrainPolygon, [&](Float2 corner) { return IsInside(box, corner); }) ||
         std::ranges::any_of(box, [&](Float2 corner) { return IsOutside(_constrainPolygon, corner); });
}

Ref<IConstraint> RectangularObjectConstraintHelper::ConstrainSnapping(const BoxObjectPositionInfo& unsnapped,
                                                                      Distance2 mousePosition) const {
  return New<LambdaConstraint>([=, *this](Float2 delta) { return IsConstrained(unsnapped, mousePosition, delta); });
}

}  // namespace tessor
