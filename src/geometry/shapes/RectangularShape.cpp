/*
 * Turns the various ways to describe a frame into its corner and size. The other setters end in
 * the virtual SetFrame with four numbers, so an override of it sees their changes too, whereas
 * Enlarge writes the fields directly.
 */
#include "geometry/shapes/RectangularShape.h"

#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/Dimension2D.h"
#include "geometry/shapes/Rectangle2D.h"
#include "utility/NumberText.h"

namespace tessor::Geom2D {

Rectangle2D RectangularShape::GetFrame() const { return {X, Y, Width, Height}; }

// A width or height of 0 still keeps the frame's place; only a negative one loses it.
Rectangle2D RectangularShape::GetBounds() const { return Width < 0 || Height < 0 ? Rectangle2D() : GetFrame(); }

void RectangularShape::SetFrame(double x, double y, double w, double h) {
  X = x;
  Y = y;
  Width = w;
  Height = h;
}

void RectangularShape::SetFrame(const Point2D& loc, const Dimension2D& size) {
  SetFrame(loc.X, loc.Y, size.GetWidth(), size.GetHeight());
}

void RectangularShape::SetFrame(const Rectangle2D& r) { SetFrame(r.X, r.Y, r.Width, r.Height); }

void RectangularShape::SetFrameFromDiagonal(double x1, double y1, double x2, double y2) {
  // The corners may come in any order: (5, 1) and (2, 4) give (2, 1, 3, 3).
  SetFrame(Lesser(x1, x2), Lesser(y1, y2), std::abs(x2 - x1), std::abs(y2 - y1));
}

void RectangularShape::SetFrameFromDiagonal(const Point2D& p1, const Point2D& p2) {
  SetFrameFromDiagonal(p1.X, p1.Y, p2.X, p2.Y);
}

void RectangularShape::SetFrameFromCenter(double centerX, double centerY, double cornerX, double cornerY) {
  // Any of the four corners will do: center (5, 5) with corner (3, 8) gives (3, 2, 4, 6).
  double halfWidth = std::abs(cornerX - centerX), halfHeight = std::abs(cornerY - centerY);
  SetFrame(centerX - halfWidth, centerY - halfHeight, halfWidth * 2, halfHeight * 2);
}

void RectangularShape::SetFrameFromCenter(const Point2D& center, const Point2D& corner) {
  SetFrameFromCenter(center.X, center.Y, corner.X, corner.Y);
}

// A negative epsilon shrinks the frame and can turn its size negative: width 4 with -3 becomes -2.
void RectangularShape::Enlarge(double epsilonX, double epsilonY) {
  X -= epsilonX;
  Y -= epsilonY;
  Width += 2 * epsilonX;
  Height += 2 * epsilonY;
}

std::string RectangularShape::ToString() const {
  auto text = [](double value) { return NumberText::General(value, 15); };
  return "[X=" + text(X) + ",Y=" + text(Y) + ",W=" + text(Width) + ",H=" + text(Height) + "]";
}

}  // namespace tessor::Geom2D
