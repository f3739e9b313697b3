/*
 * Simplifies and reshapes the outlines of areas: it drops flat corners, short sides, tiny rings
 * and hairlines, snaps corners to whole units, splits an area into its rings and draws a simple
 * contour around it. The clean-up functions share one path: ReadRings turns the area into lists of
 * sides, helpers edit those lists in place, and ToArea builds a new Area from them. A corner is
 * stored twice, as the end of one side and as the Start of the next, so an edit has to keep both
 * equal. No state is kept between calls.
 */
#include "geometry/shapes/tools/AreaTools.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "geometry/Convert.h"
#include "geometry/Point2DCollection.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/tools/ShapeTools.h"
#include "math/primitives/LineSegment.h"

namespace tessor::Geom2D::AreaTools {

Area FromPolygonPoints(std::span<const Float2> points) {
  return Area(GeneralPath(Point2DCollection(points.begin(), points.end())));
}

std::vector<LineSegment> GetStraightSides(const Area& area) {
  std::vector<LineSegment> sides;
  for (const Line2D& side : ShapeTools::CreateLinesFromShape(area, nullptr, NAN))
    sides.emplace_back(Convert::Cast(side.GetP1()), Convert::Cast(side.GetP2()));
  return sides;
}

Area GetLinearizedArea(const Shape& area, double linearization) {
  // NaN needs its own check, because NaN < 0 is false and would pass the next one.
  if (std::isnan(linearization)) throw ArgumentError("Linearization coefficient can't be NaN", "linearization");
  if (linearization < 0)
    throw ArgumentOutOfRangeError("linearization", "Linearization coefficient must be larger than 1");
  return Area(area, linearization);
}

namespace {

// The sides of one ring: lines and curves, none of them of zero length.
using Sides = std::vector<PathSegment>;

// A ring whose sides all have zero length stays in the result as an empty list, which ToArea
// skips.
std::vector<Sides> ReadRings(const Area& area) {
  std::vector<Sides> rings;
  for (const PathSegment& segment : PathSegments(area)) {
    if (segment.Kind == PathIteratorSeg::MoveTo) {
      rings.emplace_back();
    } else if (segment.Start != segment.End()) {
      rings.back().push_back(segment);
    }
  }
  return rings;
}

// Only the first side's Start is written; each later side begins where the one before it ended. A
// changed Start therefore has no effect further on unless the previous side's end moves with it.
Area ToArea(const std::vector<Sides>& rings) {
  GeneralPath path;
  for (const Sides& sides : rings) {
    if (sides.empty()) continue;
    path.MoveTo(sides.front().Start);
    for (const PathSegment& side : sides)
      path.Add(side.IsStraight() ? PathIteratorSeg::LineTo : side.Kind, side.Coords);
    path.ClosePath();
  }
  return Area(path);
}

// The end is the last coordinate pair that the Kind uses: with three points it begins at index 2 *
// (3 - 1) = 4. The max keeps the index at 0 for a Kind without points.
void MoveEnd(PathSegment& side, const Point2D& end) {
  double* coords = side.Coords + 2 * std::max(PointCount(side.Kind) - 1, 0);
  coords[0] = end.X;
  coords[1] = end.Y;
}

// A side whose ends are less than about 0.32 apart (the root of 0.1) counts as straight however
// far it bulges. Otherwise every control point has to pass the line check; a line has none and
// passes at once.
bool IsNearlyStraight(const PathSegment& side) {
  const Point2D end = side.End();
  if (side.Start.DistanceSqr(end) < 0.1) return true;
  for (int i = 0; i + 1 < PointCount(side.Kind); ++i)
    if (Point2D::PointsOnOneLineCheck(side.Start, side.PointAt(i), end) >= 1) return false;
  return true;
}

void Straighten(PathSegment& side) {
  // The end has to be read before Kind changes, since Kind decides which coordinates hold it.
  const Point2D end = side.End();
  side.Kind = PathIteratorSeg::LineTo;
  MoveEnd(side, end);
}

// Merges two neighbouring straight sides into one wherever areInLine(start, common corner, end) is true.
template <class AreInLine>
void JoinSides(Sides& sides, AreInLine areInLine) {
  auto isFlat = [&](const PathSegment& before, const PathSegment& after) {
    return before.IsStraight() && after.IsStraight() && areInLine(before.Start, after.Start, after.End());
  };
  Sides kept;
  for (const PathSegment& side : sides) {
    // The comparison is with the side as merged so far, so a run of several flat corners shrinks
    // to one side.
    if (!kept.empty() && isFlat(kept.back(), side)) {
      MoveEnd(kept.back(), side.End());
    } else {
      kept.push_back(side);
    }
  }
  // The corner where the list wraps round is tested last. With a single side left, front and back
  // would be the same side, hence the size check.
  if (kept.size() > 1 && isFlat(kept.back(), kept.front())) {
    kept.front().Start = kept.back().Start;
    kept.pop_back();
  }
  sides = std::move(kept);
}

void RemoveFlatCorners(Sides& sides, double minLength) {
  JoinSides(sides, [&](const Point2D& start, const Point2D& corner, const Point2D& end) {
    return Point2D::PointsOnOneLineCheck(start, corner, end) < minLength;
  });
}

// Whether the point lies between the two ends, and less than `width` from the line through them.
bool LiesOnSide(const Point2D& point, const Point2D& start, const Point2D& end, double width) {
  const Vector2D along = end - start, toPoint = point - start;
  const double across = Cross(along, toPoint);
  // Cross product squared over length squared is the squared distance, so this needs neither a
  // root nor a division. For a side from (0,0) to (10,0), the point (5,0.5) and width 1, across is
  // 5 and 25 < 1 * 100 holds. The ends themselves don't count, and a side of zero length gives
  // false.
  return across * across < width * width * (along * along) && toPoint * along > 0 && (end - point) * along > 0;
}

// Moves each corner onto an earlier one that is less than `width` away, and returns the places that remain.
std::vector<Point2D> MergeCloseCorners(std::vector<Sides>& rings, double width) {
  // Shared by all rings, so that corners of different rings merge too.
  std::vector<Point2D> places;
  for (Sides& sides : rings) {
    for (size_t i = 0; i < sides.size(); ++i) {
      Point2D& corner = sides[i].Start;
      const auto close = std::ranges::find_if(places, [&](const Point2D& place) {
        return std::abs(place.X - corner.X) < width && std::abs(place.Y - corner.Y) < width;
      });
      if (close == places.end()) {
        places.push_back(corner);
      } else {
        corner = *close;
        // The previous side has to end at exactly the same place; for the first corner that is the
        // last side of the ring.
        MoveEnd(sides[(i + sides.size() - 1) % sides.size()], corner);
      }
    }
  }
  return places;
}

// Leads each straight side through the corners that it passes at less than `width`.
void BendThroughCorners(Sides& sides, const std::vector<Point2D>& corners, double width) {
  Sides bent;
  bent.reserve(sides.size());
  for (PathSegment side : sides) {
    const Point2D start = side.Start, end = side.End();
    std::vector<Point2D> passed;
    for (const Point2D& corner : corners)
      if (LiesOnSide(corner, start, end, width) && side.IsStraight()) passed.push_back(corner);
    // Sorted by distance from the start, the pieces follow each other along the side. A side from
    // (0,0) to (10,0) that passes (7,0) and (3,0) becomes 0 to 3, 3 to 7 and 7 to 10.
    std::ranges::sort(passed, {}, [&](const Point2D& corner) { return start.DistanceSqr(corner); });
    for (const Point2D& corner : passed) {
      MoveEnd(bent.emplace_back(side), corner);
      side.Start = corner;
    }
    bent.push_back(side);
  }
  sides = std::move(bent);
}

size_t CountSides(const std::vector<Sides>& rings) {
  size_t count = 0;
  for (const Sides& sides : rings) count += sides.size();
  return count;
}

// Removes hairlines, the spikes and cracks narrower than `width`: their two sides get the very same corners, and so
// cancel out when the area is rebuilt.
Area CollapseHairlines(const Area& area, double width) {
  std::vector<Sides> rings = ReadRings(area);
  const std::vector<Point2D> corners = MergeCloseCorners(rings, width);
  for (Sides& sides : rings) BendThroughCorners(sides, corners, width);
  // Each merged corner makes the places fewer than the sides, and each bend makes the sides more.
  // The counts are equal only if neither happened, and then the area needn't be rebuilt.
  return CountSides(rings) == corners.size() ? area : ToArea(rings);
}

Area RemoveSmallRings(const Area& area) {
  CurveList kept;
  const CurveList& curves = area.Curves();
  for (auto ring = curves.begin(); ring != curves.end();) {
    // A piece of order 0 starts each ring, so the search begins one past the present one.
    auto end = std::find_if(ring + 1, curves.end(), [](const CurvePtr& piece) { return piece->GetOrder() == 0; });
    Area inside;
    inside.SetCurves({ring, end});
    // Holes have a negative area, so the size is judged without its sign.
    if (std::abs(inside.CalculateArea()) >= 1) kept.insert(kept.end(), ring, end);
    ring = end;
  }
  Area result;
  result.SetCurves(std::move(kept));
  return result;
}

}  // namespace

Area CleanShape(const Area& area) {
  std::vector<Sides> rings = ReadRings(area);
  for (Sides& sides : rings) {
    for (PathSegment& side : sides)
      if (IsNearlyStraight(side)) Straighten(side);
    RemoveFlatCorners(sides, 1);
  }
  return RemoveSmallRings(ToArea(rings));
}

Area RemoveHairlines(const Area& area, double width) {
  const Area collapsed = CollapseHairlines(area, width);
  std::vector<Sides> rings = ReadRings(collapsed);
  const size_t count = CountSides(rings);
  for (Sides& sides : rings)
    JoinSides(sides, [&](const Point2D& start, const Point2D& corner, const Point2D& end) {
      // Takes out corners that bending left along a nearly straight run. Unlike RemoveFlatCorners,
      // this keeps a corner that doesn't lie between its two neighbours, such as the tip of a
      // spike.
      return LiesOnSide(corner, start, end, width);
    });
  return CountSides(rings) == count ? collapsed : ToArea(rings);
}

Area RemoveRepeatingPoints(const Area& area, double minLength) {
  std::vector<Sides> rings = ReadRings(area);
  // Here minLength is the limit for PointsOnOneLineCheck at a corner, not a distance between
  // points.
  for (Sides& sides : rings) RemoveFlatCorners(sides, minLength);
  return ToArea(rings);
}

Area RemoveSmallSegments(const Area& area, double minLength) {
  std::vector<Sides> rings = ReadRings(area);
  for (Sides& sides : rings) {
    Sides kept;
    for (const PathSegment& side : sides) {
      if (side.Start.DistanceSqr(side.End()) >= minLength) {
        kept.push_back(side);
      } else if (!kept.empty()) {
        // The side before takes over the end of the dropped one, so the outline stays connected. A
        // dropped side at the start of the ring has none before it; ClosePath in ToArea then
        // bridges that gap.
        MoveEnd(kept.back(), side.End());
      }
    }
    sides = std::move(kept);
  }
  return ToArea(rings);
}

Area SnapToMM(const Area& area) {
  std::vector<Sides> rings = ReadRings(area);
  for (Sides& sides : rings) {
    // Neighbouring sides hold equal copies of their corner, which round alike, so the ring stays
    // closed. Control points of curves keep their places.
    for (PathSegment& side : sides) {
      Point2D end = side.End();
      side.Start.Round(0);
      end.Round(0);
      MoveEnd(side, end);
    }
  }
  return ToArea(rings);
}

std::vector<Area> SeparateArea(const Area& area) {
  // An empty area comes back as the only entry, instead of an empty list.
  if (area.IsEmpty()) return {area};
  std::vector<Area> rings;
  for (const GeneralPath& ring : ShapeTools::SeparateShape(area, std::numeric_limits<double>::quiet_NaN()))
    rings.emplace_back(ring);
  return rings;
}

namespace {

// The corners of an area that have the same x.
struct CornerColumn {
  double X, Lowest, Highest;

  bool IsOneCorner() const { return Highest - Lowest <= 0.001; }
  Point2D Middle() const { return {X, (Lowest + Highest) / 2}; }
};

std::vector<CornerColumn> ColumnsFromLeft(const Area& area) {
  Point2DCollection corners = ShapeTools::CreatePointsFromShape(area, true);
  std::ranges::sort(corners, {}, [](const Point2D& p) { return std::pair(p.X, p.Y); });
  std::vector<CornerColumn> columns;
  for (const Point2D& p : corners) {
    // Corners are sorted by x and then y, so the first of a column is its lowest and the last its
    // highest. (0,0), (0,5) and (3,2) give the columns {0, 0, 5} and {3, 2, 2}.
    if (columns.empty() || columns.back().X != p.X) columns.push_back({p.X, p.Y, p.Y});
    columns.back().Highest = p.Y;
  }
  return columns;
}

// Whether the only corner of a column belongs to the upper side: it lies above the line between the middles of the
// nearest columns that belong to both sides, as the first and the last one do. So the two sides never cross.
bool IsOnUpperSide(const std::vector<CornerColumn>& columns, size_t index) {
  size_t left = index, right = index;
  while (left > 0 && columns[left].IsOneCorner()) --left;
  while (right + 1 < columns.size() && columns[right].IsOneCorner()) ++right;
  return Point2D::ThreePointsTurnDir(columns[left].Middle(), columns[right].Middle(), columns[index].Middle()) > 0;
}

}  // namespace

GeneralPath GetOuterPath(const Area& area) {
  const std::vector<CornerColumn> columns = ColumnsFromLeft(CleanShape(area));
  Point2DCollection outline, upperSide;
  for (size_t i = 0; i < columns.size(); ++i) {
    const CornerColumn& column = columns[i];
    // A column with two distinct heights adds a corner to both sides, and a single corner goes to
    // just one, so it isn't repeated. Corners between Lowest and Highest are left out.
    const bool hasUpperCorner = !column.IsOneCorner() || IsOnUpperSide(columns, i);
    if (hasUpperCorner) upperSide.Add(column.X, column.Highest);
    if (!hasUpperCorner || !column.IsOneCorner()) outline.Add(column.X, column.Lowest);
  }
  // The lower side runs from left to right and the upper one back from right to left. A square of
  // size 4 gives (0,0), (4,0), (4,4), (0,4).
  outline.insert(outline.end(), upperSide.rbegin(), upperSide.rend());
  return ShapeTools::ConvertPointsToGeneralPath(outline, true);
}

}  // namespace tessor::Geom2D::AreaTools
