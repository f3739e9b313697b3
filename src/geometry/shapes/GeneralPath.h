#pragma once
#include <string>
#include <vector>

#include "geometry/shapes/Shape.h"

namespace tessor::Geom2D {

class Line2DCollection;
class Point2DCollection;

// Any outline, built segment by segment. A segment with a NaN coordinate, one before the first MoveTo and a second
// ClosePath in a row are left out.
class GeneralPath : public Shape {
 public:
  GeneralPath() = default;
  explicit GeneralPath(PathIteratorWindRule rule) : _windingRule(rule) {}
  // The outline of a shape, with its winding rule.
  explicit GeneralPath(const Shape& shape);
  // A closed polygon, inside by the even-odd rule.
  explicit GeneralPath(const Point2DCollection& points);
  // The ends of the lines joined up, inside by the even-odd rule. With splitToRings each ring is closed where it comes
  // back to its own start, and the next line begins another.
  GeneralPath(const Line2DCollection& lines, bool splitToRings);
  Ref<Shape> Copy() const override { return New<GeneralPath>(*this); }

  void MoveTo(double x, double y);
  void MoveTo(const Point2D& p) { MoveTo(p.X, p.Y); }
  void LineTo(double x, double y);
  void LineTo(const Point2D& p) { LineTo(p.X, p.Y); }
  // Appends a quadratic Bézier curve, given by its control point and its end.
  void QuadTo(double x1, double y1, double x2, double y2);
  void QuadTo(const Point2D& control, const Point2D& end) { QuadTo(control.X, control.Y, end.X, end.Y); }
  // Appends a cubic Bézier curve, given by its two control points and its end.
  void CurveTo(double x1, double y1, double x2, double y2, double x3, double y3);
  void CurveTo(const Point2D& control1, const Point2D& control2, const Point2D& end) {
    CurveTo(control1.X, control1.Y, control2.X, control2.Y, end.X, end.Y);
  }
  void ClosePath();
  // Appends a segment of any kind, given as by a PathIterator.
  void Add(PathIteratorSeg kind, const double* coords);
  // Copies an outline. If connect is set, it continues the current subpath.
  void Append(const Shape& shape, bool connect);
  void Append(PathIterator& path, bool connect);

  PathIteratorWindRule GetWindingRule() const { return _windingRule; }

  bool IsEmpty() const { return _types.empty(); }
  // Whether the path has no segment or ends in a Close.
  bool IsClosed() const { return _types.empty() || _types.back() == PathIteratorSeg::Close; }
  // Where the next segment starts; (0, 0) for an empty path.
  Point2D GetCurrentPoint() const;
  // Where the path starts; NaN for an empty path.
  Point2D GetFirstPoint() const;
  // Moves the current point.
  void SetLastPointCoords(double x, double y);
  const std::vector<PathIteratorSeg>& GetPointTypes() const { return _types; }
  // The x and y of each segment's points in turn.
  const std::vector<double>& GetPointCoords() const { return _coords; }

  // The bounds of all points, control points included; (0, 0, 0, 0) for an empty path.
  Rectangle2D GetBounds() const override;

  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;

  // Not used by the planner:
  void Reset();
  void SetWindingRule(PathIteratorWindRule rule) { _windingRule = rule; }
  Rectangle2D GetLinearizedBounds() const;
  // The path with its curves as straight lines, inside by the non-zero rule.
  GeneralPath GetLinearizedShape(const AffineTransform* transform, double linearisationCoeff) const;
  void Transform(const AffineTransform& at);
  GeneralPath CreateTransformedShape(const AffineTransform& at) const;
  // Moves the path so that its bounds start at the origin.
  void Normalize();
  std::string ToString() const;

 private:
  size_t IndexOfCurrentPoint() const;

  std::vector<PathIteratorSeg> _types;
  std::vector<double> _coords;
  PathIteratorWindRule _windingRule = PathIteratorWindRule::NonZero;
};

}  // namespace tessor::Geom2D

namespace tessor {
using Geom2D::GeneralPath;
}
