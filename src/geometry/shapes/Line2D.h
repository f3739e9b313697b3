#pragma once
#include <string>

#include "geometry/shapes/SegmentShape.h"

namespace tessor::Geom2D {

// A straight segment.
class Line2D : public SegmentShape {
 public:
  Line2D() = default;
  Line2D(double x1, double y1, double x2, double y2) : SegmentShape(x1, y1, x2, y2) {}
  Line2D(const Point2D& p1, const Point2D& p2) : Line2D(p1.X, p1.Y, p2.X, p2.Y) {}
  Line2D(const Point2D& p, const Vector2D& vector) : Line2D(p, p + vector) {}
  Ref<Shape> Copy() const override { return New<Line2D>(*this); }

  Point2D GetCenterPoint() const { return Point2D::GetMiddlePoint(GetP1(), GetP2()); }

  double Length() const { return GetP1().Distance(GetP2()); }
  double LengthSqr() const { return GetP1().DistanceSqr(GetP2()); }
  Vector2D GetVector(bool normalize) const;
  // The normal on the right of the line.
  Vector2D GetNormal(bool normalize) const { return GetVector(normalize).Normal(); }

  double PtSegDist(const Point2D& pt) const;
  double GetDistanceFromPoint(const Point2D& point) const override { return PtSegDist(point); }

  using Shape::Contains;
  using Shape::Intersects;
  bool Contains(double, double) const override { return false; }
  bool Contains(double, double, double, double) const override { return false; }
  bool Intersects(double x, double y, double w, double h) const override;

  PathIteratorSeg GetSegment(double* coords) const override;
  using SegmentShape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at, double) const override {
    return GetPathIterator(at);
  }

  // Not used by the planner:
  // A line from the point, at right angles to this one and as long.
  Line2D GetPerpendicularLineAtPoint(const Point2D& point) const;
  // Whether a coordinate is NaN; infinite ones don't count.
  bool IsNaN() const;
  // IsHorizontal and IsVertical allow a tilt of 0.01 radian.
  bool IsHorizontal() const;
  bool IsVertical() const;
  // Whether the line runs along either axis, within 0.00001 radian.
  bool IsOrthogonal() const;
  // Whether both lines have the same ends in the same order, within a squared distance of 0.00001.
  bool Equals(const Line2D& line) const;
  // The distance of a point from the segment (PtSeg) or from the infinite line (PtLine).
  double PtSegDistSq(const Point2D& pt) const;
  double PtLineDistSq(const Point2D& pt) const;
  double PtLineDist(const Point2D& pt) const;
  int RelativeCCW(const Point2D& p) const;
  // Whether the point's squared distance from the segment is at most eps.
  bool IsPointBelongToLine(const Point2D& point, double eps = 0.01) const;
  // Whether the segments cross or touch.
  bool IntersectsLine(const Line2D& l) const;
  static bool LinesIntersect(const Line2D& line1, const Line2D& line2) { return line1.IntersectsLine(line2); }
  // Where the infinite lines meet; not finite if they are parallel.
  Point2D CalculateCrossPoint(const Line2D& line) const;
  // The foot of p on the infinite line; NaN if this segment is too short to have a direction.
  Point2D GetProjection(const Point2D& p) const;
  void Inverse();
  // Pushes both ends outwards.
  void Enlarge(double enlargeDistance);
  Line2D GetEnlargedLine(double distance) const;
  void Shift(const Vector2D& shiftVector, double distance) { MoveToVector(shiftVector * distance); }
  Line2D Transform(const AffineTransform& at) const;
  std::string ToString() const;
};

}  // namespace tessor::Geom2D
