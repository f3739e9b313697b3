/*
 * Finds the side of a closed outline that is nearest to a point, by a scan over the sides. One
 * template does the scan; its callers choose which point stands for a side, the nearest one on it
 * or its middle.
 */
#include "math/polygons/PolygonNearest.h"

#include "math/polygons/PolygonTools.h"

namespace tessor {
namespace {

// The side for which pointOf gives the point nearest to `point`.
template <class F>
NearestOnPolygon FindNearest(std::span<const Float2> polygon, Float2 point, F pointOf) {
  // Without points the loop never runs, and Segment stays empty.
  NearestOnPolygon nearest;
  float best = std::numeric_limits<float>::infinity();
  for (const LineSegment& side : PolygonTools::GetSegments(polygon, true)) {
    Float2 candidate = pointOf(side);
    float distance = candidate.DistanceTo(point);
    // The negated comparison also skips a distance that is NaN, and on a tie it keeps the earlier
    // side.
    if (!(distance < best)) continue;
    nearest = {side, candidate};
    best = distance;
  }
  return nearest;
}

}  // namespace

NearestOnPolygon GetNearestPointAndSegment(std::span<const Float2> polygon, Float2 point) {
  return FindNearest(polygon, point, [&](const LineSegment& side) { return side.GetNearestPointOnLineSegment(point); });
}

Float2 GetNearestPoint(std::span<const Float2> polygon, Float2 point) {
  return GetNearestPointAndSegment(polygon, point).Point;
}

std::optional<LineSegment> GetNearestSegment(std::span<const Float2> polygon, Float2 point) {
  return GetNearestPointAndSegment(polygon, point).Segment;
}

std::optional<LineSegment> GetNearestSegmentBySegmentCenter(std::span<const Float2> polygon, Float2 point) {
  return FindNearest(polygon, point, [](const LineSegment& side) { return side.GetSegmentCenterPoint(); }).Segment;
}

}  // namespace tessor
