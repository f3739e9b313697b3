#pragma once
#include <optional>

#include "geometry/Point2D.h"

namespace tessor::Geom2D {

class Area;

// An infinite line through two points, with a direction. Setting one of P1, P2 and Vector doesn't change the others.
// Crossings, projections and lengths are found from the points; sides, angles and cuts from the vector.
// Not used by the planner.
class StreightLine2D {
 public:
  Point2D P1 = Point2D::NaN(), P2 = Point2D::NaN();
  Vector2D Vector;

  StreightLine2D() = default;
  StreightLine2D(const Point2D& p1, const Point2D& p2) : P1(p1), P2(p2), Vector(p1, p2) {}
  StreightLine2D(const Point2D& p, const Vector2D& v) : P1(p), P2(p + v), Vector(v) {}
  explicit StreightLine2D(const Vector2D& v) : StreightLine2D(Point2D::Zero(), v) {}

  // The normal of length 1 on the right of the line.
  Vector2D Normal() const;
  Vector2D GetNormalizedVector() const;
  // Where two lines cross, or NaN if they are parallel.
  Point2D AbsoluteCross(const Point2D& p1, const Point2D& p2) const;
  Point2D AbsoluteCross(const StreightLine2D& l) const { return AbsoluteCross(l.P1, l.P2); }
  // The foot of p on the line; NaN if P1 and P2 are too close together to give a direction.
  Point2D Project(const Point2D& p) const;
  // The projection of line.P1 and line.P2 onto this line; none if either falls more than 7 mm outside the segment from
  // P1 to P2.
  std::optional<StreightLine2D> Project(const StreightLine2D& line) const;
  double Distance(const Point2D& p) const { return p.Distance(Project(p)); }
  double DistanceSqr(const Point2D& p) const { return p.DistanceSqr(Project(p)); }
  // The gap between two parallel lines.
  double Distance(const StreightLine2D& line) const { return Distance(line.P1); }
  // The squared distance of p from the segment between P1 and P2.
  double DistanceSegSqr(const Point2D& p) const;
  double SegmentLength() const { return P1.Distance(P2); }
  double SegmentLengthSqr() const { return P1.DistanceSqr(P2); }
  // Whether the slopes agree within epsilon degrees. Mirrored slopes count as parallel.
  bool IsParallel(const StreightLine2D& line, double epsilon) const;
  // The degrees, from 0 to 360, by which the other line must turn counterclockwise to run like this one.
  double GetAngle(const StreightLine2D& line) const;
  // The side of a point: Counterclockwise is the left one.
  Directions GetDirrection(const Point2D& p) const;
  // The area without what lies on one side of the line. CutArea turns curves into straight lines, CutAreaKeepSmooth
  // keeps them.
  Area CutArea(const Area& originalArea, Directions dirrectionToCut) const;
  Area CutAreaKeepSmooth(const Area& originalArea, Directions dirrectionToCut) const;
};

}  // namespace tessor::Geom2D
