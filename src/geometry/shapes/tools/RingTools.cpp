#include "geometry/shapes/tools/RingTools.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/tools/ShapeTools.h"
#include "math/vectors/SignedRingArea.h"

namespace tessor::Geom2D::RingTools {

RingCollection ShapeToRingCollection(const Shape& shape, double flatness) {
  // Ring::Add isn't used here: it would drop a corner at which the outline touches its own first point midway.
  auto isRepeated = [](const Point2D& a, const Point2D& b) { return a.DistanceSqr(b) < 0.005; };
  RingCollection rings;
  Point2DCollection points;
  for (const PathSegment& segment : PathSegments(shape, nullptr, flatness)) {
    if (segment.Kind == PathIteratorSeg::LineTo) {
      for (const Point2D& p : {segment.Start, segment.End()})
        if (points.empty() || !isRepeated(points.back(), p)) points.push_back(p);
      continue;
    }
    while (points.size() > 1 && isRepeated(points.back(), points.front())) points.pop_back();
    // A MoveTo ends a ring as a Close does. Only an open subpath at the very end is dropped.
    if (points.size() > 1) rings.push_back({points, {}});
    points.clear();
  }
  return rings;
}

namespace {

// Where a point lies, seen from a ring.
struct Place {
  bool IsInside;
  double DistanceSqr;  // from the outline
};

Place FindPlace(const Point2D& p, const Ring& ring) {
  int crossings = 0;
  double distanceSqr = std::numeric_limits<double>::max();
  const Point2D* start = &ring.Points.back();
  for (const Point2D& end : ring.Points) {
    crossings += Curve::CrossingsForLine(p.X, p.Y, start->X, start->Y, end.X, end.Y);
    distanceSqr = Lesser(distanceSqr, PtSegDistSq(start->X, start->Y, end.X, end.Y, p.X, p.Y));
    start = &end;
  }
  return {crossings != 0, distanceSqr};
}

double AreaOf(const Ring& ring) { return std::abs(SignedRingArea(ring.Points)); }

// For each ring the index of the smallest ring around it, or -1.
std::vector<int> FindParents(const RingCollection& rings, double flatness) {
  std::vector<double> areas;
  std::vector<Rectangle2D> boxes;
  for (const Ring& ring : rings) {
    areas.push_back(AreaOf(ring));
    boxes.push_back(GeneralPath(ring.Points).GetBounds());
    boxes.back().Enlarge(flatness);
  }
  std::vector<int> parents(rings.size(), -1);
  for (size_t inner = 0; inner < rings.size(); ++inner) {
    int& parent = parents[inner];
    for (size_t outer = 0; outer < rings.size(); ++outer) {
      // Of two rings of the same area, the later one counts as larger.
      const bool isLarger = areas[outer] > areas[inner] || (areas[outer] == areas[inner] && outer > inner);
      if (isLarger && (parent < 0 || areas[outer] < areas[parent]) &&
          boxes[outer].Contains(rings[inner].Points.front()) && IsInternalPart(rings[outer], rings[inner], flatness))
        parent = (int)outer;
    }
  }
  return parents;
}

RingCollection TakeRingsIn(int parent, RingCollection& rings, const std::vector<int>& parents) {
  RingCollection taken;
  for (size_t i = 0; i < rings.size(); ++i) {
    if (parents[i] != parent) continue;
    rings[i].InnerRings = TakeRingsIn((int)i, rings, parents);
    taken.push_back(std::move(rings[i]));
  }
  return taken;
}

}  // namespace

bool IsInternalPart(const Ring& sourcePart, const Ring& partToTest, double flatness) {
  // Flattened curves deviate by up to `flatness`, so a corner of partToTest that touches sourcePart can lie just
  // outside it. partToTest still counts as inside if it reaches more than `flatness` into sourcePart, or runs the other
  // way round, as does the hole of a frame that is thinner than `flatness`.
  const double tolerance = flatness * flatness;
  bool isAllInside = true, isDeepInside = false;
  const Point2D* previous = &partToTest.Points.back();
  for (const Point2D& corner : partToTest.Points) {
    Place place = FindPlace(corner, sourcePart);
    if (!place.IsInside && place.DistanceSqr > tolerance) return false;
    isAllInside &= place.IsInside;
    if (!isDeepInside && !(place.DistanceSqr > tolerance))
      place = FindPlace(Point2D::GetMiddlePoint(*previous, corner), sourcePart);
    isDeepInside |= place.IsInside && place.DistanceSqr > tolerance;
    previous = &corner;
  }
  return isAllInside || isDeepInside || sourcePart.Direction() != partToTest.Direction();
}

RingCollection ShapeToRings(const Shape& shape, double flatness, bool isCorrectionNeeded) {
  // Making an Area of the shape takes crossing rings apart, since the outlines of an area never cross.
  if (isCorrectionNeeded) return ShapeToRings(Area(shape), flatness);
  RingCollection rings = ShapeToRingCollection(shape, flatness);
  const std::vector<int> parents = FindParents(rings, flatness);
  rings = TakeRingsIn(-1, rings, parents);
  for (Ring& ring : rings) ring.Normalise();
  return rings;
}

double CalculateShapeArea(PathIterator& path) {
  double area = 0;
  for (const PathSegment& segment : PathSegments(path)) {
    const double x = segment.Start.X, y = segment.Start.Y, *c = segment.Coords;
    switch (segment.Kind) {
      case PathIteratorSeg::MoveTo:
        break;
      case PathIteratorSeg::LineTo:
      case PathIteratorSeg::Close:
        area += (c[0] - x) * (c[1] + y) / 2;
        break;
      case PathIteratorSeg::QuadTo:
        area += IntegrateYdX(CurveEquation(x, c[0], c[2]), CurveEquation(y, c[1], c[3]));
        break;
      case PathIteratorSeg::CubicTo:
        area += IntegrateYdX(CurveEquation(x, c[0], c[2], c[4]), CurveEquation(y, c[1], c[3], c[5]));
        break;
    }
  }
  return area;
}

double CalculateShapeArea(const Area& area) { return CalculateShapeArea(*area.GetPathIterator(nullptr)); }

double AreaBy3Points(const Point2D& p1, const Point2D& p2, const Point2D& p3) {
  return Point2D::PointsOnOneLineCheck(p1, p2, p3) / 2;
}

void RemoveRepeatingPoints(Point2DCollection& points, bool checkLastPoint, double minArea) {
  auto isFlat = [&](size_t i, size_t j, size_t k) { return AreaBy3Points(points[i], points[j], points[k]) < minArea; };
  for (size_t i = 0; i + 2 < points.size();) {
    if (isFlat(i, i + 1, i + 2)) {
      points.erase(points.begin() + i + 1);
      if (i > 0) --i;  // the previous point has a new neighbour, so it is tested again
    } else {
      ++i;
    }
  }
  if (!checkLastPoint) return;
  while (points.size() > 2 && isFlat(points.size() - 1, 0, 1)) points.erase(points.begin());
  while (points.size() > 2 && isFlat(points.size() - 2, points.size() - 1, 0)) points.pop_back();
}

Area RemoveRepeatingPoints(const Area& area) {
  Area united;
  for (Ring& ring : ShapeToRingCollection(area, 1)) {
    RemoveRepeatingPoints(ring.Points, true);
    united.Add(RingToArea(ring));
  }
  return united;
}

GeneralPath RingToGeneralPath(const Ring& ring) {
  const Point2DCollection& points = ring.Points;
  if (std::any_of(points.begin(), points.end(), [](const Point2D& p) { return p.IsNaN(); })) return {};
  return ShapeTools::ConvertPointsToGeneralPath(points, true);
}

Area RingToArea(const Ring& ring) { return Area(RingToGeneralPath(ring)); }

const Ring* GetNearestRing(std::span<const Ring> rings, const Point2D& position) {
  const Ring* nearest = nullptr;
  double least = std::numeric_limits<double>::max();
  for (const Ring& ring : rings) {
    if (ring.Points.empty()) continue;
    const double distanceSqr = FindPlace(position, ring).DistanceSqr;
    if (std::isnan(distanceSqr)) return &ring;
    if (distanceSqr < least) {
      least = distanceSqr;
      nearest = &ring;
    }
  }
  return nearest;
}

}  // namespace tessor::Geom2D::RingTools
