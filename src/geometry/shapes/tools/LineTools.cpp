/*
 * Compares squared distances to choose among points and lines, and walks along a line to cut
 * stretches out of it. The functions don't depend on each other and keep no state.
 */
#include "geometry/shapes/tools/LineTools.h"

#include <algorithm>
#include <limits>

namespace tessor::Geom2D::LineTools {
namespace {

using PointPair = std::pair<Point2D, Point2D>;

double DistanceSqrToEnds(const Point2D& point, const Point2D& end1, const Point2D& end2) {
  return std::min(point.DistanceSqr(end1), point.DistanceSqr(end2));
}

}  // namespace

Point2D GetNearestPoint(const Point2D& mainPoint, const std::vector<Point2D>& points) {
  return Point2DCollection(points.begin(), points.end()).GetNearestPointTo(mainPoint);
}

Line2D GetNearestLine(const Line2D& mainLine, const Line2DCollection& lines) {
  if (lines.empty()) throw IndexOutOfRangeError();
  const Line2D* nearest = &lines[0];
  double least1 = std::numeric_limits<double>::max(), least2 = least1;
  for (const Line2D& line : lines) {
    const double distance1 = DistanceSqrToEnds(mainLine.GetP1(), line.GetP1(), line.GetP2());
    const double distance2 = DistanceSqrToEnds(mainLine.GetP2(), line.GetP1(), line.GetP2());
    // A line takes over only if neither distance grows, so the order of the list matters: after
    // squared distances of 4 and 9, a line with 1 and 16 is passed over. Of equally near lines the
    // last one wins.
    if (!(distance1 <= least1 && distance2 <= least2)) continue;
    nearest = &line;
    least1 = distance1;
    least2 = distance2;
  }
  return *nearest;
}

Point2D GetNearestPointToCreateLine(const Point2D& point, const Point2D& lineP1, const Point2DCollection& points) {
  if (point.IsNaN()) throw ArgumentError("point");
  Point2DCollection beyond;
  for (const Point2D& end : points)
    if (Line2D(lineP1, end).IsPointBelongToLine(point)) beyond.Add(end);
  // If `point` lies on none of the lines from lineP1, all points are candidates again.
  return (beyond.empty() ? points : beyond).GetNearestPointTo(point);
}

std::vector<Line2D> GetLinesFromLine(const Line2D& mainLine, std::vector<PointPair> pointPairs) {
  constexpr double shortest = 0.1;
  // Distances to NaN points can't be ordered, which the search for the nearest pair needs.
  std::erase_if(pointPairs, [](const PointPair& pair) { return pair.first.IsNaN() || pair.second.IsNaN(); });
  std::vector<Line2D> lines;
  Point2D position = mainLine.GetP1();
  // Each round takes the pair with the end nearest to the position, keeps the line up to its near
  // end and goes on from its far end. For a line from 0 to 10 along x and the pairs 6-4 and 1-2,
  // this leaves 0-1, 2-4 and 6-10.
  while (!pointPairs.empty()) {
    const auto next = std::ranges::min_element(
        pointPairs, {}, [&](const PointPair& pair) { return DistanceSqrToEnds(position, pair.first, pair.second); });
    // This copies the points, so they outlive the erasure of the pair below.
    auto [near, far] = *next;
    if (position.DistanceSqr(far) < position.DistanceSqr(near)) std::swap(near, far);
    pointPairs.erase(next);
    if (position.Distance(near) > shortest) lines.emplace_back(position, near);
    position = far;
  }
  // The last piece is added whatever its length, so the result has at least one line.
  lines.emplace_back(position, mainLine.GetP2());
  return lines;
}

}  // namespace tessor::Geom2D::LineTools
