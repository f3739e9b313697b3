#pragma once
#include <optional>

#include "geometry/shapes/RectangularShape.h"

// Arcs of circles and ellipses.
// Not used by the planner.
namespace tessor::Geom2D {

// How an arc is closed: not at all, by the line between its ends, or by the radii through the centre.
enum class Arc2DType { Open, Chord, Pie };

// An arc of the ellipse that fills the rectangle X, Y, Width, Height (the frame). Angles are in degrees and grow
// towards -y: 0 is the middle of the right side, 90 that of the side at Y. From Start the arc runs through Extent,
// whose sign gives the direction; 360 is the whole ellipse.
// The operations of ShapePart, but for MoveToVector, make it a piece of a circle of type Open.
class Arc2D : public RectangularShape, public ShapePart {
 public:
  double Start = 0, Extent = 0;

  explicit Arc2D(Arc2DType type) : _type(type) {}
  Arc2D(double x, double y, double w, double h, double start, double extent, Arc2DType type)
      : RectangularShape(x, y, w, h), Start(start), Extent(extent), _type(type) {}
  Arc2D(const RectangularShape& ellipseBounds, double start, double extent, Arc2DType type)
      : Arc2D(ellipseBounds.X, ellipseBounds.Y, ellipseBounds.Width, ellipseBounds.Height, start, extent, type) {}
  Ref<Shape> Copy() const override { return New<Arc2D>(*this); }

  // The arc from p1 through p2 to p3; none if they lie on one line.
  static std::optional<Arc2D> ConstructArcBy3Points(const Point2D& p1, const Point2D& p2, const Point2D& p3);
  // The arc from p1 to p2 that continues a path from prevPoint without a corner at p1 (or at p2, if useP2 is set). All
  // its values are zero if there is no such arc.
  static Arc2D ConstructArcBy2Points(const Point2D& p1, const Point2D& p2, const Point2D& prevPoint, bool useP2);

  void SetArc(const Point2D& loc, const Dimension2D& size, double angSt, double angExt, Arc2DType closure);
  void SetArcByCenter(double x, double y, double radius, double angSt, double angExt, Arc2DType closure);
  // Makes this the arc of that radius that touches the lines from p2 to p1 and from p2 to p3.
  void SetArcByTangent(const Point2D& p1, const Point2D& p2, const Point2D& p3, double radius);
  void SetAngleStart(const Point2D& p);
  // Lets the arc run through growing angles from the direction of p1, seen from the centre, to that of p2.
  void SetAngles(const Point2D& p1, const Point2D& p2);

  Arc2DType GetArcType() const { return _type; }
  void SetArcType(Arc2DType arcType) { _type = arcType; }
  double Radius() const { return Width * 0.5; }
  bool IsInfinite() const;
  bool ContainsAngle(double angle) const;
  Point2D GetStartPoint() const;
  Point2D GetEndPoint() const;
  // The point halfway along the arc.
  Point2D GetCenterPointOnArc() const;
  Point2D GetFirstControlPoint() const;
  Point2D GetLastControlPoint() const;

  Point2D GetP1() const override { return GetStartPoint(); }
  void SetP1(const Point2D& p) override { SetEnds(p, GetEndPoint()); }
  Point2D GetP2() const override { return GetEndPoint(); }
  void SetP2(const Point2D& p) override { SetEnds(GetStartPoint(), p); }
  // The unit normals: GetN1 lies on the right of the direction at the start, but GetN2 on the left at the end.
  Vector2D GetN1() const override;
  Vector2D GetN2() const override;
  void MoveToVector(const Vector2D& vector) override;
  void ApplyTransformation(const AffineTransform& transform) override;

  // The bounds of the arc alone, with the centre for a pie. GetBounds gives the whole frame instead.
  Rectangle2D GetBounds2D() const;
  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;

 private:
  double AngleOf(const Point2D& p) const;
  Point2D PointAt(double angle) const;
  void SetCircularArc(const Point2D& center, const Point2D& start, const Point2D& end, bool throughFallingAngles);
  void SetEnds(const Point2D& p1, const Point2D& p2);

  Arc2DType _type;
};

}  // namespace tessor::Geom2D
