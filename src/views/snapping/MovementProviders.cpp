/*
 * Works out how a dragged point reaches a target when the movement is free, bound to a line or a
 * turn about a centre. For one point, each provider finds a place on the primitive that its
 * movement can reach. For two, it carries the first target over to the second point and intersects
 * the two, then drops results that its movement can't produce. Results are movements of the
 * snapped point, which a rotation must still convert into one of the pointer.
 */
#include "views/snapping/MovementProviders.h"

#include <cmath>

#include "math/primitives/LineExtensions.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float2Extensions.h"
#include "views/snapping/SnappingSolver2.h"

namespace tessor {

namespace {

// Turns a place into the movement from `point` to it. A place exactly at `distance` still counts.
std::optional<Float2> IfNear(std::optional<Float2> target, Float2 point, float distance) {
  return target && target->DistanceTo(point) <= distance ? std::optional(*target - point) : std::nullopt;
}

// Where `other.Point` must go so that both points, which move together, lie on their targets; empty if there is no such
// place within `distance`. `toOther` is the shift or rotation that maps `first.Point` onto `other.Point`.
std::optional<Float2> FindCommonPlace(const SnappedPoint& first, const SnappedPoint& other, float distance,
                                      const std::function<Float2(Float2)>& toOther) {
  // With first (0, 0) bound for the line x = 2 and other (100, 50) bound for y = 53, the shift
  // (100, 50) carries x = 2 to x = 102. The lines cross at (102, 53), so both points move by (2,
  // 3).
  const auto place = Primitives::Intersection::Find(*other.Primitive, Transform(*first.Primitive, toOther));
  return place && place->DistanceTo(other.Point) < distance ? place : std::nullopt;
}

std::vector<Float2> CombineShifts(const SnappedPoint& first, const SnappedPoint& other, float distance) {
  const Float2 shift = other.Point - first.Point;
  const auto place = FindCommonPlace(first, other, distance, [shift](Float2 point) { return point + shift; });
  return place ? std::vector{*place - other.Point} : std::vector<Float2>();
}

}  // namespace

std::optional<Float2> FreeMovementProvider::TrySnapPoint(Float2 point, const SnappingPrimitive& primitive,
                                                         float distance) const {
  // With a distance of 10, a movement of (8, 8) passes although it is 11.3 long.
  const Float2 delta = NearestPointFinder::FindNearestPoint(primitive, point) - point;
  // The limit applies to each axis separately, so the reach is longer along a diagonal.
  return std::abs(delta.X) <= distance && std::abs(delta.Y) <= distance ? std::optional(delta) : std::nullopt;
}

std::vector<Float2> FreeMovementProvider::TryCombineSnappings(const SnappedPoint& first, const SnappedPoint& other,
                                                              float distance, float) const {
  return CombineShifts(first, other, distance);
}

std::optional<Float2> AlongLineMovementProvider::TrySnapPoint(Float2 point, const SnappingPrimitive& primitive,
                                                              float distance) const {
  // Only the direction of `_line` matters here, since the point may lie beside it and then moves
  // on a parallel.
  return IfNear(LineIntersector::FindIntersection(LineN<Float2>(point, _line.Direction), primitive), point, distance);
}

std::vector<Float2> AlongLineMovementProvider::TryCombineSnappings(const SnappedPoint& first, const SnappedPoint& other,
                                                                   float distance, float epsilon) const {
  auto deltas = CombineShifts(first, other, distance);
  // The common place was found as if movement were free. Adding the movement to a point of the
  // line shows whether it leads off the line.
  std::erase_if(deltas, [&](Float2 delta) { return DistanceTo(_line, _line.Start + delta) > epsilon; });
  return deltas;
}

std::optional<Float2> RotatingMovementProvider::TrySnapPoint(Float2 point, const SnappingPrimitive& primitive,
                                                             float distance) const {
  std::optional<Float2> nearest;
  // The circle can cross the primitive more than once; the crossing nearest to the point needs the
  // smallest turn.
  for (const Float2 crossing : CircleIntersector::FindIntersection(_center, point.DistanceTo(_center), primitive))
    if (!nearest || crossing.DistanceTo(point) < nearest->DistanceTo(point)) nearest = crossing;
  return IfNear(nearest, point, distance);
}

std::vector<Float2> RotatingMovementProvider::TryCombineSnappings(const SnappedPoint& first, const SnappedPoint& other,
                                                                  float distance, float epsilon) const {
  // Two snapped points are combined only if they are equally far from the centre, and so move on the same circle.
  const float radius = other.Point.DistanceTo(_center);
  // With unequal radii, no turn about the centre would map the first point onto the other.
  if (std::abs(first.Point.DistanceTo(_center) - radius) > epsilon) return {};
  const Angle toOther = GetAngle(other.Point - _center, first.Point - _center);
  const auto place =
      FindCommonPlace(first, other, distance, [&](Float2 point) { return RotateAround(point, _center, toOther); });
  // The targets may cross off the circle, where no turn can bring the point.
  if (!place || std::abs(place->DistanceTo(_center) - radius) > epsilon) return {};
  return {*place - other.Point};
}

Float2 RotatingMovementProvider::TransformDelta(Float2 point, Float2 delta) const {
  // The pointer may be at another radius than the point, so the turn is carried over, not the
  // movement. About (0, 0), moving (100, 0) by (-100, 100) is a quarter turn, which takes a
  // pointer at (50, 0) to (0, 50), a movement of (-50, 50).
  const Angle turn = GetAngle(point + delta - _center, point - _center);
  return RotateAround(_mousePosition, _center, turn) - _mousePosition;
}

}  // namespace tessor
