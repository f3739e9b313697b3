#pragma once
#include "geometry/shapes/RectangularShape.h"

namespace tessor::Geom2D {

class Line2D;
class Line2DCollection;
class Point2DCollection;

// An axis-aligned rectangle in double precision, which is also the bounds of every shape.
class Rectangle2D : public RectangularShape {
 public:
  Rectangle2D() = default;
  Rectangle2D(double x, double y, double width, double height) : RectangularShape(x, y, width, height) {}
  Rectangle2D(double w, double h) : Rectangle2D(0, 0, w, h) {}
  // The rectangle between two opposite corners.
  Rectangle2D(const Point2D& p1, const Point2D& p2) { SetFrameFromDiagonal(p1, p2); }

  Ref<Shape> Copy() const override;

  using Shape::Contains;
  using Shape::Intersects;
  // The border belongs to the rectangle.
  bool Contains(double x, double y) const override;
  bool Contains(double x, double y, double w, double h) const override;
  // Rectangles that only touch don't intersect.
  bool Intersects(double x, double y, double w, double h) const override;

  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at, double) const override {
    return GetPathIterator(at);
  }

  // The sides that a point lies beyond, as bits; top is the side of smaller y. None for a point inside or on the
  // border.
  enum RectangleOut { Left = 1, Top = 2, Right = 4, Bottom = 8 };
  int Outcode(double x, double y) const;
  bool IntersectsLine(double x1, double y1, double x2, double y2) const;
  bool IntersectsLine(const Line2D& l) const;

  // Grows to include the point or the rectangle.
  void Add(double newx, double newy);
  void Add(const Point2D& p) { Add(p.X, p.Y); }
  void Add(const Rectangle2D& r);

  void Translate(double dx, double dy);
  void Translate(const Vector2D& v) { Translate(v.X, v.Y); }

  // The corners in the order (left, top), (left, bottom), (right, top), (right, bottom), which is not their order round
  // the rectangle.
  Point2DCollection GetBoundPoints() const;

  // Rectangles are equal if none of X, Y, Width and Height differs by 0.00001 or more.
  bool operator==(const Rectangle2D& other) const;

  // Not used by the planner:
  // Stands for "no rectangle": its size is negative, so it has no outline.
  static Rectangle2D Empty() { return {0, 0, -1, -1}; }
  int Outcode(const Point2D& p) const { return Outcode(p.X, p.Y); }
  // Where the infinite line through `line` crosses the outline: two points, twice the same one at a corner, or NaN.
  void IntersectWithLine(const Line2D& line, Point2D& p1, Point2D& p2) const;
  // The common part of two rectangles. For rectangles that lie apart it is the gap between them, so ask Intersects
  // first.
  Rectangle2D CreateIntersection(const Rectangle2D& r) const;
  Rectangle2D CreateUnion(const Rectangle2D& r) const;
  // Moves the corner to the origin.
  void Normalize() { Translate(-X, -Y); }
  // The edges in their order round the rectangle.
  Line2DCollection ToLines() const;
};

}  // namespace tessor::Geom2D

namespace tessor {
using Geom2D::Rectangle2D;
}
