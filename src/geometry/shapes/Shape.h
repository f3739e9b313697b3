#pragma once
#include <memory>

#include "geometry/Point2D.h"
#include "geometry/shapes/PathIterator.h"
#include "utility/Ref.h"

namespace tessor::Geom2D {

class Rectangle2D;

// An outline: a single segment, a rectangle, an ellipse, a path, a region.
// A class that overrides Contains or Intersects needs `using Shape::Contains;` to keep the other forms.
class Shape {
 public:
  virtual ~Shape() = default;
  virtual Ref<Shape> Copy() const = 0;

  // A rectangle that encloses the shape. It may be large enough for the control points of its curves too.
  virtual Rectangle2D GetBounds() const = 0;

  // Whether the point lies inside the outline. Open subpaths count as closed.
  virtual bool Contains(double x, double y) const;
  bool Contains(const Point2D& p) const { return Contains(p.X, p.Y); }
  // Whether the whole rectangle lies inside the outline.
  virtual bool Contains(double x, double y, double w, double h) const;
  // Whether the inside of the shape meets the rectangle. Some shapes also answer true when only their outline does.
  virtual bool Intersects(double x, double y, double w, double h) const;
  bool Intersects(const Rectangle2D& r) const;

  // Iterates over the outline, transformed by `at` unless that is null. The iterator may read the shape and the
  // transform as it goes, so both must outlive it.
  virtual std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const = 0;
  // Iterates over the outline with its curves replaced by straight lines, which deviate by less than `flatness`.
  virtual std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at, double flatness) const;

  // The distance from the outline, also for a point inside. At curves it may be off by up to 5 mm.
  virtual double GetDistanceFromPoint(const Point2D& point) const;

  // Not used by the planner:
  bool Contains(const Rectangle2D& r) const;

 protected:
  Shape() = default;
  Shape(const Shape&) = default;
  Shape& operator=(const Shape&) = default;
};

// A single segment that can be edited: a line, a curve or an arc.
class ShapePart {
 public:
  virtual ~ShapePart() = default;

  virtual Point2D GetP1() const = 0;
  virtual void SetP1(const Point2D& p) = 0;
  virtual Point2D GetP2() const = 0;
  virtual void SetP2(const Point2D& p) = 0;
  // Unit normals at the start and at the end.
  virtual Vector2D GetN1() const = 0;
  virtual Vector2D GetN2() const = 0;

  virtual void MoveToVector(const Vector2D& vector) = 0;
  virtual void ApplyTransformation(const AffineTransform& transform) = 0;

  // A ShapePart that has no such control point returns NaN and ignores the setter.
  virtual Point2D GetCtrlP1() const { return Point2D::NaN(); }
  virtual void SetCtrlP1(const Point2D&) {}
  virtual Point2D GetCtrlP2() const { return Point2D::NaN(); }
  virtual void SetCtrlP2(const Point2D&) {}

 protected:
  ShapePart() = default;
  ShapePart(const ShapePart&) = default;
  ShapePart& operator=(const ShapePart&) = default;
};

}  // namespace tessor::Geom2D
