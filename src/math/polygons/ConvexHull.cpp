#include "math/polygons/ConvexHull.h"

#include <algorithm>

namespace tessor {
namespace {

constexpr float FLOAT_COMPARISON_EPSILON = 0.01f;

// Whether the way from a over b to c turns left. In double precision the sign is right for any three points of a room.
bool TurnsLeft(Float2 a, Float2 b, Float2 c) {
  return (double(b.X) - a.X) * (double(c.Y) - a.Y) > (double(b.Y) - a.Y) * (double(c.X) - a.X);
}

// Appends the lower side of points sorted from left to right, or the upper side of points sorted the other way.
// The last point is left to the other side.
template <class Iterator>
void AppendChain(std::vector<Float2>& hull, Iterator begin, Iterator end) {
  const size_t start = hull.size();
  for (; begin != end; ++begin) {
    while (hull.size() >= start + 2 && !TurnsLeft(hull[hull.size() - 2], hull.back(), *begin)) hull.pop_back();
    hull.push_back(*begin);
  }
  hull.pop_back();
}

}  // namespace

std::vector<Float2> ConvexHull::CalculateConvexHull(std::vector<Float2> points) {
  auto isLeft = [](Float2 a, Float2 b) { return a.X < b.X || (a.X == b.X && a.Y < b.Y); };
  std::erase_if(points, [](Float2 point) { return std::isnan(point.X) || std::isnan(point.Y); });
  if (points.size() < 2) return points;
  const Float2 leftmost = *std::min_element(points.begin(), points.end(), [](Float2 a, Float2 b) { return a.X < b.X; });
  std::sort(points.begin(), points.end(), isLeft);

  std::vector<Float2> hull;
  AppendChain(hull, points.begin(), points.end());
  AppendChain(hull, points.rbegin(), points.rend());

  auto last = std::find(hull.begin(), hull.end(), leftmost);
  if (last != hull.end()) std::rotate(hull.begin(), last + 1, hull.end());
  auto isNear = [](Float2 a, Float2 b) { return a.EpsilonEquals(b, FLOAT_COMPARISON_EPSILON); };
  hull.erase(std::unique(hull.begin(), hull.end(), isNear), hull.end());
  if (hull.size() > 1 && isNear(hull.front(), hull.back())) hull.pop_back();
  return hull;
}

}  // namespace tessor
