/*
 * Implements the rectangle's outline, its tests against points, rectangles and lines, and the
 * operations that combine two frames. The line test builds on Outcode, and adding a point goes
 * through adding a rectangle of size 0. Sides are compared exactly, and only equality has a
 * tolerance.
 */
#include "geometry/shapes/Rectangle2D.h"

#include "geometry/Point2DCollection.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/IndexedPathIterator.h"

namespace tessor::Geom2D {

namespace {

// Walks round the four corners, back to the first one, and closes the path. A negative size gives an empty path.
class RectIterator : public IndexedPathIterator {
 public:
  RectIterator(const Rectangle2D& r, const AffineTransform* at)
      : IndexedPathIterator("rect iterator", r.Width < 0 || r.Height < 0 ? 0 : 6, at), _frame(r) {}

 private:
  // The corners go (X, Y), (MaxX, Y), (MaxX, MaxY), (X, MaxY) for index 0 to 3; index 4 falls
  // through both conditions to (X, Y) again.
  PathIteratorSeg GetSegment(int index, double* coords) const override {
    if (index == 5) return PathIteratorSeg::Close;
    coords[0] = index == 1 || index == 2 ? _frame.MaxX() : _frame.X;
    coords[1] = index == 2 || index == 3 ? _frame.MaxY() : _frame.Y;
    return index == 0 ? PathIteratorSeg::MoveTo : PathIteratorSeg::LineTo;
  }

  // A copy, so later changes to the rectangle don't reach a walk in progress.
  Rectangle2D _frame;
};

}  // namespace

Ref<Shape> Rectangle2D::Copy() const { return New<Rectangle2D>(*this); }

std::unique_ptr<PathIterator> Rectangle2D::GetPathIterator(const AffineTransform* at) const {
  return std::make_unique<RectIterator>(*this, at);
}

bool Rectangle2D::Contains(double x, double y) const { return X <= x && x <= MaxX() && Y <= y && y <= MaxY(); }

bool Rectangle2D::Contains(double x, double y, double w, double h) const {
  if (w <= 0 || h <= 0 || IsEmpty()) return false;
  return X <= x && Y <= y && x + w <= MaxX() && y + h <= MaxY();
}

// Sizes aren't checked here, unlike in Contains: a rectangle of width 0 strictly within this one
// still intersects it.
bool Rectangle2D::Intersects(double x, double y, double w, double h) const {
  return x + w > X && y + h > Y && MaxX() > x && MaxY() > y;
}

int Rectangle2D::Outcode(double x, double y) const {
  int out = 0;
  // Without a width, each point counts as beyond both sides. Both ends of a line then share a bit,
  // so IntersectsLine is false for such a rectangle.
  if (Width <= 0) {
    out |= Left | Right;
  } else if (x < X) {
    out |= Left;
  } else if (x > MaxX()) {
    out |= Right;
  }
  if (Height <= 0) {
    out |= Top | Bottom;
  } else if (y < Y) {
    out |= Top;
  } else if (y > MaxY()) {
    out |= Bottom;
  }
  return out;
}

// Moves the first end along the segment to the rectangle's sides until it is inside, or beyond the same side as the
// other end.
bool Rectangle2D::IntersectsLine(double x1, double y1, double x2, double y2) const {
  const int out2 = Outcode(x2, y2);
  if (!out2) return true;
  while (int out1 = Outcode(x1, y1)) {
    // With the rectangle (0, 0, 10, 10), the line from (-4, 8) to (8, 20) has its first end moved
    // to (0, 12). Both ends are now beyond the bottom, so it misses.
    if (out1 & out2) return false;
    if (out1 & (Left | Right)) {
      double x = out1 & Right ? MaxX() : X;
      // x2 differs from x1 here, since the second end isn't beyond the same side. y1 must be moved
      // first, as it needs the old x1.
      y1 += (x - x1) * (y2 - y1) / (x2 - x1);
      x1 = x;
    } else {
      double y = out1 & Bottom ? MaxY() : Y;
      x1 += (y - y1) * (x2 - x1) / (y2 - y1);
      y1 = y;
    }
  }
  return true;
}

Rectangle2D Rectangle2D::CreateIntersection(const Rectangle2D& r) const {
  // The constructor sorts the corners, so the size is never negative: (0, 0, 2, 2) and (5, 0, 2,
  // 2) give the gap (2, 0, 3, 2).
  return {Point2D(Greater(X, r.X), Greater(Y, r.Y)), Point2D(Lesser(MaxX(), r.MaxX()), Lesser(MaxY(), r.MaxY()))};
}

Rectangle2D Rectangle2D::CreateUnion(const Rectangle2D& r) const {
  return {Point2D(Lesser(X, r.X), Lesser(Y, r.Y)), Point2D(Greater(MaxX(), r.MaxX()), Greater(MaxY(), r.MaxY()))};
}

void Rectangle2D::Add(double newx, double newy) { Add(Rectangle2D(newx, newy, 0, 0)); }

// An empty rectangle isn't skipped: a default one counts as the point (0, 0) and pulls the result
// there.
void Rectangle2D::Add(const Rectangle2D& r) {
  double left = Lesser(X, r.X), top = Lesser(Y, r.Y);
  SetFrame(left, top, Greater(MaxX(), r.MaxX()) - left, Greater(MaxY(), r.MaxY()) - top);
}

void Rectangle2D::Translate(double dx, double dy) {
  X += dx;
  Y += dy;
}

Point2DCollection Rectangle2D::GetBoundPoints() const { return {{X, Y}, {X, MaxY()}, {MaxX(), Y}, {MaxX(), MaxY()}}; }

bool Rectangle2D::operator==(const Rectangle2D& other) const {
  // Such equality doesn't carry over: 0 equals 0.000006, and that equals 0.000012, but 0 doesn't
  // equal 0.000012. A NaN equals nothing, not even itself.
  auto near = [](double a, double b) { return std::abs(a - b) < 1e-5; };
  return near(X, other.X) && near(Y, other.Y) && near(Width, other.Width) && near(Height, other.Height);
}

}  // namespace tessor::Geom2D
