#include "math/polygons/PolygonIntersection.h"

#include <algorithm>
#include <limits>

#include "math/vectors/Float2Extensions.h"

namespace tessor::PolygonIntersection {
namespace {

constexpr float Infinity = std::numeric_limits<float>::infinity();

Range<float> ProjectPolygon(Float2 axis, std::span<const Float2> polygon) {
  Range<float> interval{Infinity, -Infinity};
  for (Float2 point : polygon) {
    interval.Min = std::min(interval.Min, axis * point);
    interval.Max = std::max(interval.Max, axis * point);
  }
  return interval;
}

// The interval together with all that it passes when it moves by `way`.
Range<float> Sweep(Range<float> interval, float way) {
  return way < 0 ? Range<float>{interval.Min + way, interval.Max} : Range<float>{interval.Min, interval.Max + way};
}

// The separating axis test: two convex polygons are apart if their projections onto the normal of some side leave a
// gap. Otherwise returns the shortest push that frees polygonA, moved by `velocity`, towards the side of polygonB on
// which it started.
std::optional<Float2> PolygonCollision(std::span<const Float2> polygonA, std::span<const Float2> polygonB,
                                       Float2 velocity) {
  float overlap = Infinity;
  Float2 way;
  for (auto polygon : {polygonA, polygonB}) {
    for (size_t i = 0; i < polygon.size(); i++) {
      Float2 axis = (polygon[(i + 1) % polygon.size()] - polygon[i]).CwOrt().Normalize();
      if (IsZero(axis)) continue;  // where a point is repeated; all would seem to touch on this axis
      Range<float> a = ProjectPolygon(axis, polygonA), b = ProjectPolygon(axis, polygonB);
      bool isBefore = a.Min + a.Max < b.Min + b.Max;
      Range<float> swept = Sweep(a, axis * velocity);
      float depth = isBefore ? swept.Max - b.Min : b.Max - swept.Min;
      if (depth < 0) return std::nullopt;
      if (depth < overlap) {
        overlap = depth;
        way = isBefore ? -axis : axis;
      }
    }
  }
  if (overlap == Infinity) return std::nullopt;
  return way * overlap;
}

}  // namespace

bool CheckPolygonCollision(std::span<const Float2> polygonA, std::span<const Float2> polygonB) {
  return PolygonCollision(polygonA, polygonB, {}).has_value();
}

bool CheckPolygonIntersection(std::span<const Float2> polygonA, std::span<const Float2> polygonB,
                              float collisionTolerance) {
  auto push = PolygonCollision(polygonA, polygonB, {});
  return push && !push->EpsilonEquals({}, collisionTolerance);
}

bool CheckPolygonIntersection(std::span<const Float2> polygon, std::span<const std::vector<Float2>> polygons,
                              float collisionTolerance) {
  return std::any_of(polygons.begin(), polygons.end(), [&](const auto& other) {
    return CheckPolygonIntersection(polygon, std::span<const Float2>(other), collisionTolerance);
  });
}

std::optional<Float2> TryAvoidPolygonCollision(std::span<const Float2> polygonA, std::span<const Float2> polygonB) {
  return PolygonCollision(polygonA, polygonB, {});
}

std::optional<Float2> TryAvoidFuturePolygonCollision(std::span<const Float2> polygonA, std::span<const Float2> polygonB,
                                                     Float2 delta) {
  return PolygonCollision(polygonA, polygonB, delta);
}

}  // namespace tessor::PolygonIntersection
