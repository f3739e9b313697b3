/*
 * Answers the geometric questions of snapping for a target that is either a line or a point: the
 * nearest place on it, and its crossings with a line, a circle or another target. The functions
 * dispatch on the variant with `std::visit` or `std::get_if` and keep no state. Lines are treated
 * as endless throughout; an edge's `Length` plays no part here.
 */
#include "views/snapping/SnappingPrimitive.h"

#include <cmath>

#include "math/primitives/LineExtensions.h"
#include "model/settings/Tolerances.h"
#include "utility/Errors.h"

namespace tessor {

namespace {

// Merges several lambdas into one overload set for `std::visit`, so a call must supply a lambda
// for each alternative of the variant.
template <class... Overloads>
struct Visitor : Overloads... {
  using Overloads::operator()...;
};
template <class... Overloads>
Visitor(Overloads...) -> Visitor<Overloads...>;

std::optional<Float2> IfOnLine(Float2 point, const LineN<Float2>& line) {
  const Float2 nearest = line.GetNearestPoint(point);
  // Returns the foot on the line and not the point itself, so the result lies on the line even if
  // the point is slightly beside it.
  return nearest.DistanceTo(point) < Tolerances::Rounding ? std::optional(nearest) : std::nullopt;
}

std::vector<Float2> IntersectCircle(const LineN<Float2>& line, Float2 center, float radius) {
  const Float2 foot = line.GetNearestPoint(center);
  // Pythagoras on the radius and the distance to the line: with radius 5 and distance 3, 25 - 9 =
  // 16, so the crossings lie 4 to either side of the foot. This needs `Direction` to have length
  // 1.
  const float halfChordSquared = radius * radius - Float2::DistanceSquared(foot, center);
  // The limit applies to the square, so a half chord up to 0.1 mm long gives one crossing instead
  // of two nearly equal ones. This comes before the negative test so that a line passing just
  // outside the circle still counts as touching.
  if (std::abs(halfChordSquared) <= 0.01f) return {foot};
  if (halfChordSquared < 0) return {};
  // The upper crossing comes first, and of two equally high ones the left.
  const bool isUpwards = line.Direction.Y > 0 || (line.Direction.Y == 0 && line.Direction.X < 0);
  const Float2 halfChord = line.Direction * (isUpwards ? std::sqrt(halfChordSquared) : -std::sqrt(halfChordSquared));
  return {foot + halfChord, foot - halfChord};
}

}  // namespace

void SnappingPrimitiveBase::NotifySnapped(Float2 at) const {
  if (!OnSnapped) throw InvalidOperationError();
  OnSnapped(at);
}

Float2 NearestPointFinder::FindNearestPoint(const SnappingPrimitive& primitive, Float2 point) {
  return std::visit(Visitor{[&](const LineSnappingPrimitive& line) { return line.Line.GetNearestPoint(point); },
                            [](const PointSnappingPrimitive& target) { return target.Point; }},
                    primitive);
}

bool MayIntersectNeighbourhood(const SnappingPrimitive& primitive, Float2 center, float radius) {
  // An edge is measured as an endless line, so it can pass this test although both its ends are
  // far from the centre.
  return NearestPointFinder::FindNearestPoint(primitive, center).DistanceTo(center) <= radius;
}

SnappingPrimitive Transform(const SnappingPrimitive& primitive, const std::function<Float2(Float2)>& transform) {
  SnappingPrimitive moved = primitive;
  std::visit(Visitor{[&](LineSnappingPrimitive& line) {
                       // The line is rebuilt from two points 10 m apart: far from the origin, rounding would tilt a
                       // line through close points.
                       const Float2 start = transform(line.Line.Start);
                       // The moved start is passed first, because an edge's `Length` is counted
                       // from `Line.Start` along the direction.
                       line.Line = LineN<Float2>::FromPoints(start, transform(line.Line.CalculatePoint(10000)));
                       // The old callback may have captured the line as it was before the move, as
                       // those of `SnappingFeedback` do. `NotifySnapped` raises an error on the
                       // copy until a new callback is set.
                       line.OnSnapped = nullptr;
                     },
                     [&](PointSnappingPrimitive& target) {
                       target.Point = transform(target.Point);
                       target.OnSnapped = nullptr;
                     }},
             moved);
  return moved;
}

std::optional<Float2> LineIntersector::FindIntersection(const LineN<Float2>& line, const SnappingPrimitive& primitive) {
  return std::visit(Visitor{[&](const LineSnappingPrimitive& target) {
                              return TryGetIntersection(target.Line, line, ParallelLinesTestEpsilon);
                            },
                            [&](const PointSnappingPrimitive& target) { return IfOnLine(target.Point, line); }},
                    primitive);
}

std::vector<Float2> CircleIntersector::FindIntersection(Float2 center, float radius,
                                                        const SnappingPrimitive& primitive) {
  return std::visit(
      Visitor{[&](const LineSnappingPrimitive& line) { return IntersectCircle(line.Line, center, radius); },
              [&](const PointSnappingPrimitive& target) {
                const bool isOnCircle = std::abs(target.Point.DistanceTo(center) - radius) <= Tolerances::Rounding;
                return isOnCircle ? std::vector{target.Point} : std::vector<Float2>();
              }},
      primitive);
}

std::optional<Float2> Primitives::Intersection::Find(const SnappingPrimitive& primitive,
                                                     const SnappingPrimitive& other) {
  if (const auto* line = std::get_if<LineSnappingPrimitive>(&other))
    return LineIntersector::FindIntersection(line->Line, primitive);
  // `LineIntersector` needs one plain line, so either argument may supply it. Once both tests have
  // failed, both primitives are points, and the `std::get` calls below cannot throw.
  if (const auto* line = std::get_if<LineSnappingPrimitive>(&primitive))
    return LineIntersector::FindIntersection(line->Line, other);
  const Float2 a = std::get<PointSnappingPrimitive>(primitive).Point, b = std::get<PointSnappingPrimitive>(other).Point;
  return a.EpsilonEquals(b, 1e-5f) ? std::optional((a + b) / 2) : std::nullopt;
}

}  // namespace tessor
