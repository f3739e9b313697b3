#pragma once
#include <string>

#include "geometry/shapes/Shape.h"

namespace tessor::Geom2D {

struct Dimension2D;

// A shape that fills a frame with sides along the axes: a rectangle, an ellipse, an arc.
// A frame may have a negative width or height; GetBounds then gives (0, 0, 0, 0).
class RectangularShape : public Shape {
 public:
  double X = 0, Y = 0, Width = 0, Height = 0;

  double MinX() const { return X; }
  double MinY() const { return Y; }
  double MaxX() const { return X + Width; }
  double MaxY() const { return Y + Height; }
  double CenterX() const { return X + Width * 0.5; }
  double CenterY() const { return Y + Height * 0.5; }
  Point2D Min() const { return {MinX(), MinY()}; }
  Point2D Max() const { return {MaxX(), MaxY()}; }
  Point2D Center() const { return {CenterX(), CenterY()}; }

  Rectangle2D GetFrame() const;
  Rectangle2D GetBounds() const override;
  virtual bool IsEmpty() const { return Width <= 0 || Height <= 0; }

  virtual void SetFrame(double x, double y, double w, double h);

  // Moves every side outwards by epsilon.
  void Enlarge(double epsilon) { Enlarge(epsilon, epsilon); }
  void Enlarge(double epsilonX, double epsilonY);

  std::string ToString() const;

  // Not used by the planner:
  void SetFrame(const Point2D& loc, const Dimension2D& size);
  void SetFrame(const Rectangle2D& r);
  void SetFrameFromDiagonal(double x1, double y1, double x2, double y2);
  void SetFrameFromDiagonal(const Point2D& p1, const Point2D& p2);
  void SetFrameFromCenter(double centerX, double centerY, double cornerX, double cornerY);
  void SetFrameFromCenter(const Point2D& center, const Point2D& corner);
  // Moves every side outwards by the share s of the frame's size.
  void Scale(double s) { Enlarge(Width * s, Height * s); }

 protected:
  RectangularShape() = default;
  RectangularShape(double x, double y, double w, double h) : X(x), Y(y), Width(w), Height(h) {}
};

}  // namespace tessor::Geom2D
