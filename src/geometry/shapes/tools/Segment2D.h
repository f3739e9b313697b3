#pragma once
#include <string>
#include <vector>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/Line2D.h"

namespace tessor::Geom2D {

// Not used by the planner.

// The part of a StreightLine2D between P1 and P2. Distance and DistanceSqr still measure from the infinite line.
class Segment2D : public StreightLine2D {
 public:
  using StreightLine2D::StreightLine2D;
  Segment2D(double x1, double y1, double x2, double y2) : Segment2D(Point2D(x1, y1), Point2D(x2, y2)) {}
  explicit Segment2D(const StreightLine2D& line) : StreightLine2D(line) {}
  explicit Segment2D(const Line2D& line) : Segment2D(line.GetP1(), line.GetP2()) {}

  double LengthSqr() const { return Vector.LengthSqr(); }
  double Length() const { return Vector.Length(); }
  Point2D Center() const { return P1 + (P2 - P1) / 2; }
  // Whether the segment is shorter than about 0.003 mm.
  bool IsEmpty() const { return LengthSqr() < 1e-5; }
  void Reverse();
  // Whether the segments cross, or with bIncludeEndingPoints touch. crossPoint receives the crossing of the infinite
  // lines in any case, which is NaN if they are parallel.
  bool CrossedWith(const Segment2D& l, bool bIncludeEndingPoints) const;
  bool CrossedWith(const Segment2D& l, Point2D& crossPoint, bool bIncludeEndingPoints, double epselon = 0.001) const;
  // As CrossedWith, for a caller that has already computed crossPoint, the crossing of the infinite lines.
  bool MeetsAt(const Segment2D& l, const Point2D& crossPoint, bool bIncludeEndingPoints, double epselon) const;
  // Where the infinite line from p1 through p2 leaves the circle; NaN if it misses it.
  static Point2D GetIntersectionWithCircle(const Point2D& c, double rSqr, const Point2D& p1, const Point2D& p2);
  // Whether the segment 1-2 meets the outline of the circle around (x0, y0) whose squared radius is r2.
  static bool HasIntersectionWithCircle(double x0, double y0, double r2, double x1, double y1, double x2, double y2);
  std::string ToString() const;
};

// An outline as a closed chain of segments.
class Segment2DCollection : public std::vector<Segment2D> {
 public:
  using std::vector<Segment2D>::vector;

  void Add(const Point2D& p1, const Point2D& p2) { emplace_back(p1, p2); }
  // The box around all segments; NaN for an empty list.
  Rectangle2D Bounds() const;
  void Transform(const AffineTransform& at);
  // The neighbours of a segment in the chain; null outside the list.
  const Segment2D* GetPrevious(int segIndex) const;
  const Segment2D* GetNext(int segIndex) const;
  // The region that the ends of the segments enclose.
  Area ToArea() const;
};

}  // namespace tessor::Geom2D
