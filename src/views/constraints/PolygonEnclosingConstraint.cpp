#include "views/constraints/PolygonEnclosingConstraint.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <limits>
#include <optional>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/numbers/Range.h"
#include "math/polygons/ConvexHull.h"
#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineN.h"
#include "model/settings/Tolerances.h"
#include "views/constraints/FlatBox.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"

namespace tessor::PolygonEnclosingConstraint {
namespace {

using Geom2D::AreaTools::FromPolygonPoints;
using Outline = std::vector<Float2>;

constexpr double AllowedOutside = 5;  // mm²
// An object fits a gap exactly within this tolerance. Free space narrower than this is treated as a line, since an
// `Area` can lose it to rounding.
constexpr float Play = Tolerances::Touching;

Outline MoveBy(Polygon polygon, Float2 delta) {
  Outline moved(polygon.begin(), polygon.end());
  for (Float2& point : moved) point = point + delta;
  return moved;
}

Outline WithMiddleAtOrigin(Polygon polygon) {
  return MoveBy(polygon, -BoundingBoxN<Float2>::FromPoints(polygon).GetCenter());
}

// The positions at which the object would touch or cross `side`, a side of the enclosing polygon. They form a convex,
// counterclockwise outline, called a blocked outline below.
Outline GetBlockedBy(const LineSegment& side, Polygon object) {
  Outline places;
  for (const Float2 point : object) {
    places.push_back(side.Start - point);
    places.push_back(side.End - point);
  }
  return ConvexHull::CalculateConvexHull(std::move(places));
}

// Removes the spikes without width that rounding leaves in an outline of free positions where the object fits a gap
// exactly. `SlideTowards` can't tell the two sides of such a spike apart and would stop at its foot, so the gap is left
// to `FindFreeLines`.
Outline WithoutSpikes(Outline outline) {
  for (size_t i = 0; i < outline.size();) {
    const Float2 before = outline[(i + outline.size() - 1) % outline.size()], after = outline[(i + 1) % outline.size()];
    if (LineSegment(before, outline[i]).DistanceTo(after) < Tolerances::Rounding ||
        LineSegment(outline[i], after).DistanceTo(before) < Tolerances::Rounding) {
      outline.erase(outline.begin() + std::ptrdiff_t(i));
      i = 0;
    } else {
      i++;
    }
  }
  return outline;
}

std::vector<Outline> FindFreeAreas(Polygon enclosingPolygon, const std::vector<Outline>& blocked) {
  Area free = FromPolygonPoints(enclosingPolygon);
  for (const Outline& places : blocked) free.Subtract(FromPolygonPoints(places));
  std::vector<Outline> parts;
  for (const auto& ring : Geom2D::RingTools::ShapeToRings(free, 1))
    if (Outline part = WithoutSpikes(ring.Points.ToZelcraftPointCollection()); !part.empty())
      parts.push_back(std::move(part));
  return parts;
}

// Finds the seams: the segments along which two blocked outlines (see `GetBlockedBy`) touch. On a seam the object fits
// exactly between two sides of the enclosing polygon. One gap can give several seams, since rounding leaves corners in
// the straight sides of a slanted outline.
std::vector<LineSegment> FindSeams(const Outline& first, const Outline& second) {
  std::vector<LineSegment> seams;
  const std::vector<LineSegment> otherSides = PolygonTools::GetSegments(second, true);
  for (const LineSegment& side : PolygonTools::GetSegments(first, true)) {
    for (const LineSegment& other : otherSides) {
      if (Float2::Dot(side.End - side.Start, other.End - other.Start) >= 0) continue;
      const LineSegment seam(side.GetNearestPointOnLineSegment(other.End),
                             side.GetNearestPointOnLineSegment(other.Start));
      if (seam.Length() > 10 * Play && other.DistanceTo(seam.Start) < Play && other.DistanceTo(seam.End) < Play)
        seams.push_back(seam);
    }
  }
  return seams;
}

// The part of the line through `seam` (see `FindSeams`) that lies inside the outline `blocked`, in mm from the seam's
// start; empty if the line misses that outline or only runs along its side.
std::optional<Range<float>> FindPartInside(const LineSegment& seam, const Outline& blocked) {
  Range<float> inside{-INFINITY, INFINITY};
  for (const LineSegment& side : PolygonTools::GetSegments(blocked, true)) {
    const Float2 along = (side.End - side.Start).Normalize();
    const float startDepth = Float2::ScalarCross(along, seam.Start - side.Start);
    const float endDepth = Float2::ScalarCross(along, seam.End - side.Start);
    if (std::abs(endDepth - startDepth) < Play) {
      if (startDepth < Play) return std::nullopt;
      continue;
    }
    const float crossing = seam.Length() * startDepth / (startDepth - endDepth);
    if (endDepth > startDepth)
      inside.Min = std::max(inside.Min, crossing);
    else
      inside.Max = std::min(inside.Max, crossing);
  }
  return inside.Min < inside.Max ? std::optional(inside) : std::nullopt;
}

// The segments of `seam` (see `FindSeams`) on which the object may stand: those outside all `blocked` outlines. Between
// two blocked intervals such a segment can be a single point.
std::vector<LineSegment> CutOutBlocked(const LineSegment& seam, const std::vector<Outline>& blocked) {
  std::vector<Range<float>> cuts{{seam.Length(), INFINITY}};
  for (const Outline& places : blocked)
    if (const auto cut = FindPartInside(seam, places)) cuts.push_back(*cut);
  std::ranges::sort(cuts, {}, &Range<float>::Min);

  const auto line = LineN<Float2>::FromPoints(seam.Start, seam.End);
  std::vector<LineSegment> pieces;
  float from = 0;
  for (const Range<float> cut : cuts) {
    if (cut.Min > from - Play) pieces.emplace_back(line.CalculatePoint(from), line.CalculatePoint(cut.Min));
    from = std::max(from, cut.Max);
  }
  return pieces;
}

// The lines along which an object slides that fits exactly into a gap, each as its two ends.
std::vector<Outline> FindFreeLines(Polygon shape, Polygon enclosingPolygon, const std::vector<Outline>& blocked) {
  const auto fitsAt = [&](Float2 place) {
    return !IsConstrainedObjectInsidePolygon(MoveBy(shape, place), enclosingPolygon);
  };
  std::vector<Outline> lines;
  for (size_t i = 0; i < blocked.size(); i++)
    for (size_t j = 0; j < i; j++)
      for (const LineSegment& seam : FindSeams(blocked[i], blocked[j]))
        for (const LineSegment& piece : CutOutBlocked(seam, blocked))
          if (fitsAt(piece.Start) && fitsAt(piece.GetSegmentCenterPoint()) && fitsAt(piece.End))
            lines.push_back({piece.Start, piece.End});
  return lines;
}

size_t GetNearestSide(const Outline& outline, Float2 point) {
  const std::vector<LineSegment> sides = PolygonTools::GetSegments(outline, true);
  const auto nearest =
      std::ranges::min_element(sides, {}, [&](const LineSegment& side) { return side.DistanceTo(point); });
  return size_t(nearest - sides.begin());
}

// Where the segment from `start`, inside the outline, to `end` first crosses the outline.
Float2 GetExit(const Outline& outline, Float2 start, Float2 end) {
  Float2 exit = end;
  for (const LineSegment& side : PolygonTools::GetSegments(outline, true))
    if (const auto crossing = side.TryGetLineSegmentIntersection({start, end}))
      if (Float2::Distance(start, *crossing) < Float2::Distance(start, exit)) exit = *crossing;
  return exit;
}

// Slides from `position` along the outline for as long as that leads nearer to `end`.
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
  if (free.size() < 3) return GetNearestPoint(free, end);
  if (PolygonTools::ContainsPoint(free, end)) return end;
  if (!PolygonTools::ContainsPoint(free, start)) start = GetNearestPoint(free, start);
  return SlideTowards(free, GetExit(free, start, end), end);
}

}  // namespace

bool IsConstrainedObjectInsidePolygon(Polygon object, Polygon enclosingPolygon) {
  if (enclosingPolygon.size() < 3) return false;
  Area outside = FromPolygonPoints(object);
  outside.Subtract(FromPolygonPoints(enclosingPolygon));
  return outside.CalculateArea() > AllowedOutside;
}

bool IsConstrainedObjectInsidePolygon(const BoxObjectPositionInfo& box, const std::vector<Distance2>& enclosingPolygon,
                                      const CoordinateSpace2d& space) {
  return IsConstrainedObjectInsidePolygon(
      Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(box, space)),
      Distance2::ToMmArray(enclosingPolygon));
}

bool IsConstrainedObjectInsidePolygon(const BoxObjectPositionInfo& box,
                                      const std::vector<Distance2>& enclosingPolygon) {
  return IsConstrainedObjectInsidePolygon(Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(box)),
                                          Distance2::ToMmArray(enclosingPolygon));
}

bool IsConstrainedObjectInsidePolygon(const RectangularObjectEditInfo& info,
                                      const std::vector<Distance2>& enclosingPolygon) {
  return IsConstrainedObjectInsidePolygon(ToFlatBox(info), enclosingPolygon);
}

std::vector<Outline> CalculateFreeMovementArea(Polygon object, Polygon enclosingPolygon) {
  const Outline shape = WithMiddleAtOrigin(object);
  std::vector<Outline> blocked;
  for (const LineSegment& side : PolygonTools::GetSegments(enclosingPolygon, true))
    blocked.push_back(GetBlockedBy(side, shape));
  std::vector<Outline> parts = FindFreeAreas(enclosingPolygon, blocked);
  std::ranges::move(FindFreeLines(shape, enclosingPolygon, blocked), std::back_inserter(parts));
  return parts;
}

std::vector<Range<float>> FindWays(Polygon object, Polygon enclosingPolygon, Float2 direction) {
  const Float2 middle = BoundingBoxN<Float2>::FromPoints(object).GetCenter();
  std::vector<Range<float>> ways;
  for (const Outline& free : CalculateFreeMovementArea(object, enclosingPolygon))
    std::ranges::move(PolygonTools::FindPartsInside(PolygonTools::GetSegments(free, true), middle, direction),
                      std::back_inserter(ways));
  return ways;
}

std::optional<Float2> FindNearestPlace(Polygon object, Polygon enclosingPolygon, Float2 wanted) {
  if (!IsConstrainedObjectInsidePolygon(MoveBy(WithMiddleAtOrigin(object), wanted), enclosingPolygon)) return wanted;
  std::optional<Float2> nearest;
  for (const Outline& free : CalculateFreeMovementArea(object, enclosingPolygon)) {
    const Float2 place = PolygonTools::ContainsPoint(free, wanted) ? wanted : GetNearestPoint(free, wanted);
    if (!nearest || place.DistanceTo(wanted) < nearest->DistanceTo(wanted)) nearest = place;
  }
  return nearest;
}

ConstraintResult ConstrainPolygon(Polygon movingPolygon, Polygon enclosingPolygon, Float2 objectPosition,
                                  Float2 mousePosition, bool findClosestPoint) {
  if (findClosestPoint) {
    const Float2 place = FindNearestPlace(movingPolygon, enclosingPolygon, mousePosition).value_or(objectPosition);
    return {place != mousePosition, place};
  }
  // A drag that doesn't move the object leaves it alone, even outside.
  const Outline there = MoveBy(WithMiddleAtOrigin(movingPolygon), mousePosition);
  if (Float2::Distance(objectPosition, mousePosition) < Tolerances::Rounding ||
      !IsConstrainedObjectInsidePolygon(there, enclosingPolygon))
    return {false, mousePosition};

  Float2 best = objectPosition;
  float bestDistance = std::numeric_limits<float>::infinity();
  for (const Outline& free : CalculateFreeMovementArea(movingPolygon, enclosingPolygon)) {
    const Float2 position = MoveWithin(free, objectPosition, mousePosition);
    const float distance = Float2::Distance(position, mousePosition);
    if (distance >= bestDistance) continue;
    best = position;
    bestDistance = distance;
  }
  return {true, best};
}

}  // namespace tessor::PolygonEnclosingConstraint
