#include "geometry/shapes/tools/ShapeCleaner.h"

#include <algorithm>
#include <cstdio>

#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/tools/Linearizer.h"
#include "geometry/shapes/tools/ShapeTools.h"

namespace tessor::Geom2D {
namespace {

constexpr double CleaningFlatness = 1;

// A filled area for each ring of the shape. Open subpaths are left out.
std::vector<Area> FilledRings(const Shape& shape) {
  std::vector<Area> rings;
  GeneralPath ring;
  for (const PathSegment& segment : PathSegments(shape, nullptr, CleaningFlatness)) {
    if (segment.Kind == PathIteratorSeg::MoveTo) ring.Reset();
    ring.Add(segment.Kind, segment.Coords);
    if (segment.Kind != PathIteratorSeg::Close) continue;
    const Area area(ring);
    if (!area.IsEmpty()) rings.push_back(area);
  }
  return rings;
}

Area Polygon(const Point2DCollection& corners) { return Area(GeneralPath(corners)); }

Area Box(const Rectangle2D& r) { return Area(r.X, r.Y, r.Width, r.Height); }

// Outlines are simplified by filling the places where many short segments follow each other. This is the filling for a
// long run of them: the box around the run, with its outermost corner cut off where the run comes nearest to that
// corner.
Area FillLongRun(const Segment2DCollection& run, const Area& ring) {
  const Rectangle2D bounds = run.Bounds();
  const Point2DCollection corners = bounds.GetBoundPoints();
  const Point2D start = corners.GetNearestPointTo(run.front().P1), end = corners.GetNearestPointTo(run.back().P2);
  const Point2D side1(end.X, start.Y), side2(start.X, end.Y);
  const Point2D outer = corners.GetNearestPointTo(ring.Contains(side1) ? side2 : side1);
  Vector2D inwards = Vector2D(outer, start) + Vector2D(outer, end);
  if (run.size() < 2 || !inwards.Normalize()) return Box(bounds);

  const StreightLine2D bisector(outer, inwards);
  Point2DCollection projections;
  for (size_t i = 0; i + 1 < run.size(); ++i) projections.Add(bisector.Project(run[i].P2));
  const StreightLine2D cut(projections.GetNearestPointTo(outer), inwards.Normal());
  const Point2D cut1 = cut.AbsoluteCross(outer, start), cut2 = cut.AbsoluteCross(outer, end);
  Area box = Box(bounds);
  if (!cut1.IsNaN() && !cut2.IsNaN()) box.Subtract(Polygon({outer, cut1, cut2}));
  return box;
}

// The piece that fills a run of short segments between two long ones: the corner in which the long ones would meet, or
// a box.
Area FillRun(const Segment2DCollection& run, const Area& ring, const Segment2D& before, const Segment2D& after) {
  constexpr double smallSize = 250;
  const Rectangle2D bounds = run.Bounds();
  if (bounds.Width >= smallSize || bounds.Height >= smallSize) return FillLongRun(run, ring);
  const Area box = Box(bounds);
  const Point2D corner = before.AbsoluteCross(after);
  if (corner.IsNaN() || !box.ApproximateContains(corner)) return box;
  return Polygon({before.P2, corner, after.P1});
}

Area FillShortRuns(const Area& ring) {
  auto isLong = [](const Segment2D& segment) { return segment.Length() > 500; };
  Segment2DCollection chain = ShapeTools::CreateSegmentsFromShape(ring, nullptr, CleaningFlatness);
  const auto firstLong = std::ranges::find_if(chain, isLong);
  if (firstLong == chain.end()) return Box(ring.GetBounds());
  std::rotate(chain.begin(), firstLong, chain.end());
  chain.push_back(Segment2D(chain.front()));

  Area result = ring;
  Segment2D before = chain.front();
  Segment2DCollection run;
  for (const Segment2D& segment : chain) {
    if (!isLong(segment)) {
      run.push_back(segment);
      continue;
    }
    if (!run.empty()) result.Add(FillRun(run, ring, before, segment));
    run.clear();
    before = segment;
  }
  return result;
}

// Replaces each run of short segments by chords of one length.
Area ResampleShortRuns(const Area& ring, double minSegment, double chordLength) {
  Point2DCollection outline, run;
  auto endRun = [&] {
    if (run.empty()) return;
    std::printf("CorrectSegmentationForGroup. Segments to correct: %zu\n", run.size() - 1);
    for (const Point2D& point : Linearizer::Make(chordLength, run)) outline.Add(point);
    run.clear();
  };
  for (const Segment2D& segment : ShapeTools::CreateSegmentsFromShape(ring, nullptr, CleaningFlatness)) {
    if (segment.Length() > minSegment) {
      endRun();
      outline.Add(segment.P1);
      outline.Add(segment.P2);
    } else {
      if (run.empty()) run.Add(segment.P1);
      run.Add(segment.P2);
    }
  }
  endRun();
  const Area result = Polygon(outline);
  return result.IsEmpty() ? ring : result;  // a ring too small for `chordLength` would vanish, so it is kept unchanged
}

// The index of the one of `points` that lies on `side` and is nearest to `corner`, or -1.
int FindNearestOnSide(const Point2DCollection& points, const Line2D& side, const Point2D& corner) {
  int nearest = -1;
  for (int i = 0; i < (int)points.size(); ++i) {
    if (!side.IsPointBelongToLine(points[i], 1)) continue;
    if (nearest < 0 || corner.DistanceSqr(points[i]) < corner.DistanceSqr(points[nearest])) nearest = i;
  }
  return nearest;
}

// Fills the corners of the bounds that the outline cuts off by less than 60 mm.
Area FillSmallCorners(const Area& ring) {
  constexpr double longestCut = 60, presentSqr = 0.1;
  const Point2DCollection points = ShapeTools::CreatePointsFromShape(ring, nullptr, CleaningFlatness);
  const Line2DCollection sides = ring.GetBounds().ToLines();
  Area result = ring;
  for (int i = 0; i < (int)sides.size(); ++i) {
    const Point2D corner = sides[i].GetP2();
    if (points.GetNearestPointTo(corner).DistanceSqr(corner) < presentSqr) continue;
    const int end1 = FindNearestOnSide(points, sides[i], corner);
    const int end2 = FindNearestOnSide(points, *sides.GetNext(i), corner);
    if (end1 < 0 || end2 < 0 || end1 == end2) continue;
    if (corner.Distance(points[end1]) >= longestCut || corner.Distance(points[end2]) >= longestCut) continue;
    // The polygon that fills the corner runs along the ring from end1 to end2. Either way round the ring will do: the
    // union with the ring is the same.
    Point2DCollection piece{corner};
    for (int j = std::min(end1, end2); j <= std::max(end1, end2); ++j) piece.Add(points[j]);
    result.Add(Polygon(piece));
  }
  return result;
}

}  // namespace

Area ShapeCleaner::Clean(const Shape& shape, double minSegment, bool fullClean, double segmentLength) {
  Area result;
  for (const Area& ring : FilledRings(shape)) {
    if (fullClean)
      result.Add(FillShortRuns(ring));
    else if (std::isnan(segmentLength))
      result.Add(FillSmallCorners(ring));
    else
      result.Add(FillSmallCorners(ResampleShortRuns(ring, minSegment, segmentLength)));
  }
  return result;
}

}  // namespace tessor::Geom2D
