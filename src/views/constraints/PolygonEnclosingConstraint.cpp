#include "views/constraints/PolygonEnclosingConstraint.h"

#include <algorithm>
#include <limits>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/ConvexHull.h"
#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxN.h"

namespace tessor::PolygonEnclosingConstraint {
namespace {

using Geom2D::AreaTools::FromPolygonPoints;
using Outline = std::vector<Float2>;

constexpr double AllowedOutside = 5;  // mm²

Outline MoveBy(Polygon polygon, Float2 delta) {
  Outline moved(polygon.begin(), polygon.end());
  for (Float2& point : moved) point = point + delta;
  return moved;
}

Outline WithMiddleAtOrigin(Polygon polygon) {
  return MoveBy(polygon, -BoundingBoxN<Float2>::FromPoints(polygon).GetCenter());
}

// The places at which the object touches the side or lies across it.
Area GetBlockedBy(const LineSegment& side, Polygon object) {
  Outline places;
  for (const Float2 point : object) {
    places.push_back(side.Start - point);
    places.push_back(side.End - point);
  }
  return FromPolygonPoints(ConvexHull::CalculateConvexHull(std::move(places)));
}

size_t GetNearestSide(const Outline& outline, Float2 point) {
  const std::vector<LineSegment> sides = PolygonTools::GetSegments(outline, true);
  const auto nearest =
      std::ranges::min_element(sides, {}, [&](const LineSegment& side) { return side.DistanceTo(point); });
  return size_t(nearest - sides.begin());
}

// Where a way out of the outline first meets it.
Float2 GetExit(const Outline& outline, Float2 start, Float2 end) {
  Float2 exit = end;
  for (const LineSegment& side : PolygonTools::GetSegments(outline, true))
    if (const auto crossing = side.TryGetLineSegmentIntersection({start, end}))
      if (Float2::Distance(start, *crossing) < Float2::Distance(start, exit)) exit = *crossing;
  return exit;
}

// Goes on along the outline as long as that leads nearer to the end.
Float2 SlideTowards(const Outline& outline, Float2 position, Float2 end) {
  const std::vector<LineSegment> sides = PolygonTools::GetSegments(outline, true);
  size_t side = GetNearestSide(outline, position);
  position = sides[side].GetNearestPointOnLineSegment(end);
  for (size_t step = 0; step < sides.size(); step++) {
    const bool isAtStart = position == sides[side].Start;
    if (!isAtStart && position != sides[side].End) break;
    side = (side + (isAtStart ? sides.size() - 1 : 1)) % sides.size();
    const Float2 next = sides[side].GetNearestPointOnLineSegment(end);
    if (Float2::Distance(next, end) >= Float2::Distance(position, end)) break;
    position = next;
  }
  return position;
}

Float2 MoveWithin(const Outline& free, Float2 start, Float2 end) {
  if (PolygonTools::ContainsPoint(free, end)) return end;
  if (!PolygonTools::ContainsPoint(free, start)) start = GetNearestPoint(free, start);
  return SlideTowards(free, GetExit(free, start, end), end);
}

Float2 GetNearestWithin(const Outline& free, Float2 end) {
  return PolygonTools::ContainsPoint(free, end) ? end : GetNearestPoint(free, end);
}

}  // namespace

bool IsConstrainedObjectInsidePolygon(Polygon object, Polygon enclosingPolygon) {
  Area outside = FromPolygonPoints(object);
  outside.Subtract(FromPolygonPoints(enclosingPolygon));
  return outside.CalculateArea() > AllowedOutside;
}

std::vector<Outline> CalculateFreeMovementArea(Polygon object, Polygon enclosingPolygon) {
  const Outline shape = WithMiddleAtOrigin(object);
  Area free = FromPolygonPoints(enclosingPolygon);
  for (const LineSegment& side : PolygonTools::GetSegments(enclosingPolygon, true))
    free.Subtract(GetBlockedBy(side, shape));
  std::vector<Outline> parts;
  for (const auto& ring : Geom2D::RingTools::ShapeToRings(free, 1))
    parts.push_back(ring.Points.ToZelcraftPointCollection());
  return parts;
}

ConstraintResult ConstrainPolygon(Polygon movingPolygon, Polygon enclosingPolygon, Float2 objectPosition,
                                  Float2 mousePosition, bool findClosestPoint) {
  constexpr float SmallestMove = 0.01f;
  const Outline there = MoveBy(WithMiddleAtOrigin(movingPolygon), mousePosition);
  if (enclosingPolygon.size() < 3 || Float2::Distance(objectPosition, mousePosition) < SmallestMove ||
      !IsConstrainedObjectInsidePolygon(there, enclosingPolygon))
    return {false, mousePosition};

  Float2 best = objectPosition;
  float bestDistance = std::numeric_limits<float>::infinity();
  for (const Outline& free : CalculateFreeMovementArea(movingPolygon, enclosingPolygon)) {
    const Float2 position =
        findClosestPoint ? GetNearestWithin(free, mousePosition) : MoveWithin(free, objectPosition, mousePosition);
    const float distance = Float2::Distance(position, mousePosition);
    if (distance >= bestDistance) continue;
    best = position;
    bestDistance = distance;
  }
  return {true, best};
}

}  // namespace tessor::PolygonEnclosingConstraint
