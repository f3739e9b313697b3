#include "geometry/shapes/Ellipse2D.h"

#include <algorithm>

#include "geometry/shapes/IndexedPathIterator.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

namespace {

// Walks an ellipse in four quarters, from the middle of its right side towards larger y.
class EllipseIterator : public IndexedPathIterator {
 public:
  EllipseIterator(const Ellipse2D& ellipse, const AffineTransform* at)
      : IndexedPathIterator("ellipse iterator", ellipse.Width < 0 || ellipse.Height < 0 ? 0 : 6, at),
        _frame(ellipse.GetFrame()) {}

 private:
  PathIteratorSeg GetSegment(int index, double* coords) const override {
    // The control points and the end of each quarter, as fractions of the ellipse's width and height.
    constexpr double near = (1 - Ellipse2D::QuarterControl) / 2, far = 1 - near;
    static constexpr double quarters[4][6] = {
        {1, far, far, 1, 0.5, 1},
        {near, 1, 0, far, 0, 0.5},
        {0, near, near, 0, 0.5, 0},
        {far, 0, 1, near, 1, 0.5},
    };
    if (index == 5) return PathIteratorSeg::Close;
    const double* points = index == 0 ? quarters[3] + 4 : quarters[index - 1];
    const PathIteratorSeg kind = index == 0 ? PathIteratorSeg::MoveTo : PathIteratorSeg::CubicTo;
    for (int i = 0; i < 2 * PointCount(kind); i += 2) {
      coords[i] = _frame.X + points[i] * _frame.Width;
      coords[i + 1] = _frame.Y + points[i + 1] * _frame.Height;
    }
    return kind;
  }

  Rectangle2D _frame;
};

}  // namespace

bool Ellipse2D::Contains(double x, double y) const {
  // The point is scaled so that the ellipse becomes a circle of radius 0.5.
  const Vector2D fromCenter((x - CenterX()) / Width, (y - CenterY()) / Height);
  return !IsEmpty() && fromCenter.LengthSqr() < 0.25;
}

bool Ellipse2D::Contains(double x, double y, double w, double h) const {
  return Contains(x, y) && Contains(x + w, y) && Contains(x, y + h) && Contains(x + w, y + h);
}

bool Ellipse2D::Intersects(double x, double y, double w, double h) const {
  if (w <= 0 || h <= 0 || IsEmpty()) return false;
  // The rectangle meets the ellipse if its point nearest to the centre lies inside.
  return Contains(std::clamp(CenterX(), x, x + w), std::clamp(CenterY(), y, y + h));
}

std::unique_ptr<PathIterator> Ellipse2D::GetPathIterator(const AffineTransform* at) const {
  return std::make_unique<EllipseIterator>(*this, at);
}

}  // namespace tessor::Geom2D
