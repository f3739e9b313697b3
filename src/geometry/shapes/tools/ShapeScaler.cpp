#include "geometry/shapes/tools/ShapeScaler.h"

#include <limits>

#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/QuadCurve2D.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "geometry/shapes/tools/ShapeTools.h"
#include "geometry/shapes/tools/Splines.h"

// Every edge gets a band between itself and its copy moved sideways, and every corner a piece for the gap between two
// bands. Together they are what an area gains or loses.
namespace tessor::Geom2D {
namespace {

constexpr double ScalingFlatness = 1, CutCornersLength = 1.5;
constexpr double Uncut = std::numeric_limits<double>::infinity();

// The band along an edge. For a positive distance it lies on the left of the edge, which is the outside of an area.
GeneralPath Band(const PathSegment& edge, double distance) {
  const Point2D start = edge.Start, end = edge.End();
  GeneralPath band;
  band.MoveTo(start);
  if (edge.IsStraight()) {
    band.LineTo(end);
    band.Append(LineSpline::GetOutline(Line2D(end, start), distance), true);
  } else if (edge.Kind == PathIteratorSeg::QuadTo) {
    band.Add(edge.Kind, edge.Coords);
    band.Append(*QuadSpline::GetOutline(QuadCurve2D(end, edge.PointAt(0), start), distance), true);
  } else {
    band.Add(edge.Kind, edge.Coords);
    band.Append(*CubicSpline::GetOutline(CubicCurve2D(end, edge.PointAt(1), edge.PointAt(0), start), distance), true);
  }
  band.ClosePath();
  return band;
}

// The piece between the bands that meet at a corner; empty where they overlap. It ends in a point, at most `longest`
// away from the corner.
GeneralPath CornerPiece(const Point2D& before, const Point2D& corner, const Point2D& after, double distance,
                        double longest) {
  GeneralPath piece;
  if (!(Point2D::ThreePointsTurnDir(before, corner, after) * distance < 0)) return piece;
  Vector2D in(corner, before), out(after, corner);
  in.Normalize();
  out.Normalize();
  const Vector2D side1 = in.Normal() * distance, side2 = out.Normal() * distance;
  Vector2D tip = (side1 + side2) / (1 + in * out);
  if (!std::isfinite(tip.Length())) return piece;
  if (tip.Length() > longest) tip = tip * (longest / tip.Length());

  piece.MoveTo(corner + side1);
  piece.LineTo(corner + tip);
  piece.LineTo(corner + side2);
  piece.LineTo(corner);
  piece.ClosePath();
  return piece;
}

// The points that give an edge's tangents at its start and its end: the nearest control point that doesn't coincide
// with that end, or else the other end.
Point2D PointAfterStart(const PathSegment& edge) {
  for (int i = 0; i < PointCount(edge.Kind); ++i)
    if (edge.PointAt(i) != edge.Start) return edge.PointAt(i);
  return edge.End();
}
Point2D PointBeforeEnd(const PathSegment& edge) {
  for (int i = PointCount(edge.Kind) - 2; i >= 0; --i)
    if (edge.PointAt(i) != edge.End()) return edge.PointAt(i);
  return edge.Start;
}

Area BandsAlong(const std::vector<PathSegment>& ring, double distance, double longestCorner) {
  Area bands;
  for (size_t i = 0; i < ring.size(); ++i) {
    const PathSegment &edge = ring[i], &next = ring[(i + 1) % ring.size()];
    bands.Add(Area(Band(edge, distance)));
    bands.Add(Area(CornerPiece(PointBeforeEnd(edge), edge.End(), PointAfterStart(next), distance, longestCorner)));
  }
  return bands;
}

Area ScaleExactly(const Area& area, double distance, double longestCorner) {
  constexpr double shortestSqr = 0.0001;
  const Area original = AreaTools::CleanShape(area);
  Area result = original;
  std::vector<PathSegment> ring;
  for (const PathSegment& segment : PathSegments(original)) {
    const bool isPoint = segment.IsStraight() && segment.Start.DistanceSqr(segment.End()) < shortestSqr;
    if (segment.Kind != PathIteratorSeg::MoveTo && !isPoint) ring.push_back(segment);
    if (segment.Kind != PathIteratorSeg::Close) continue;
    const Area bands = BandsAlong(ring, distance, longestCorner);
    distance < 0 ? result.Subtract(bands) : result.Add(bands);
    ring.clear();
  }
  return AreaTools::CleanShape(result);
}

// The area that reaches `distance` to both sides of the outline: a strip along each side of every edge, plus the pieces
// that close the gaps at the corners.
Area BandsAround(const GeneralPath& outline, double distance) {
  Point2DCollection points = ShapeTools::ShapeToRing(outline).Points;
  RingTools::RemoveRepeatingPoints(points, true);
  Area bands;
  const size_t count = points.size();
  for (size_t i = 0; i < count; ++i) {
    const Point2D &start = points[i], &end = points[(i + 1) % count], &after = points[(i + 2) % count];
    for (double side : {distance, -distance}) {
      PathSegment edge{PathIteratorSeg::LineTo, start, {end.X, end.Y}};
      bands.Add(Area(Band(edge, side)));
      bands.Add(Area(CornerPiece(start, end, after, side, std::abs(CutCornersLength * distance))));
    }
  }
  return bands;
}

bool LiesInside(const GeneralPath& path, const Area& area) {
  for (const PathSegment& segment : PathSegments(path, nullptr, ScalingFlatness))
    if (!area.Contains(segment.End())) return false;
  return true;
}

// Removes the paths that lie inside another one of the list, and returns them.
std::vector<GeneralPath> TakeNested(std::vector<GeneralPath>& paths) {
  std::vector<Area> insides(paths.begin(), paths.end());
  std::vector<GeneralPath> nested;
  for (size_t i = 0; i < paths.size();) {
    bool isNested = false;
    for (size_t j = 0; j < paths.size() && !isNested; ++j) isNested = j != i && LiesInside(paths[i], insides[j]);
    if (!isNested) {
      ++i;
      continue;
    }
    nested.push_back(paths[i]);
    paths.erase(paths.begin() + i);
    insides.erase(insides.begin() + i);
  }
  return nested;
}

}  // namespace

Area ShapeScaler::ScaleShapeProtected(const Area& area, double scaleCoef, bool cutCorners, double cutCornersLength) {
  try {
    return ScaleExactly(area, scaleCoef, cutCorners ? std::abs(cutCornersLength * scaleCoef) : Uncut);
  } catch (const Error&) {
  }
  try {
    return ShapeTools::ScaleShape_(area, scaleCoef);
  } catch (const Error&) {
    return area;
  }
}

Area ShapeTools::ScaleShape_(const Shape& shape, double coefficient) {
  Area result;
  bool isHole = false;
  for (const std::vector<GeneralPath>& level : SortShapesByOrder(SeparateShape(shape, ScalingFlatness))) {
    for (const GeneralPath& path : level) {
      Area ring(path);
      const Area bands = BandsAround(path, coefficient);
      (coefficient < 0) == isHole ? ring.Add(bands) : ring.Subtract(bands);
      isHole ? result.Subtract(ring) : result.Add(ring);
    }
    isHole = !isHole;
  }
  return result;
}

std::vector<std::vector<GeneralPath>> ShapeTools::SortShapesByOrder(std::vector<GeneralPath> shapes) {
  std::vector<std::vector<GeneralPath>> levels;
  while (!shapes.empty()) {
    std::vector<GeneralPath> nested = TakeNested(shapes);
    levels.push_back(std::move(shapes));
    shapes = std::move(nested);
  }
  return levels;
}

GeneralPath ShapeTools::ScaleNonClosedPath(const GeneralPath& path, double scaleCoefficient) {
  Line2DCollection lines = CreateLinesFromShape(path, nullptr, std::numeric_limits<double>::quiet_NaN());
  if (lines.empty()) throw ArgumentError("The path has no line.", "path");
  // The last line is taken to be the one that closes the path, and is dropped.
  if (lines.size() > 1) lines.pop_back();
  for (Line2D& line : lines) line.Shift(line.GetNormal(true), scaleCoefficient);

  GeneralPath result;
  result.MoveTo(lines.front().GetP1());
  for (size_t i = 1; i < lines.size(); ++i) {
    const StreightLine2D before(lines[i - 1].GetP1(), lines[i - 1].GetP2());
    const Point2D corner = before.AbsoluteCross(lines[i].GetP1(), lines[i].GetP2());
    if (!corner.IsNaN()) result.LineTo(corner);
  }
  result.LineTo(lines.back().GetP2());
  result.ClosePath();
  return result;
}

ShapeTools::CornerNeeds ShapeTools::IsFixingCornerNeeded(const Point2D& pt1, const Point2D& pt2,
                                                         const Point2D& commonPoint, const Point2D& scaledCrossPoint,
                                                         double scaleCoefficient) {
  const Vector2D inwards(commonPoint, Point2D::GetMiddlePoint(pt1, pt2)), move(commonPoint, scaledCrossPoint);
  const bool isOutside = inwards * move < 0;
  return {isOutside, isOutside || move.Length() <= std::abs(scaleCoefficient) + inwards.Length()};
}

}  // namespace tessor::Geom2D
