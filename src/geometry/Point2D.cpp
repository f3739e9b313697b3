/*
 * Does the work of double-precision points and vectors that isn't inline: access by index, text,
 * turning, rounding and scaling to length 1. Both types share the helpers for index and text, so
 * they reject the same indices and print alike. Normalize and Round change the object itself,
 * while Rotate returns a new vector.
 */
#include "geometry/Point2D.h"

#include "math/vectors/Directions.h"
#include "math/vectors/Float2.h"
#include "utility/NumberText.h"

namespace tessor::Geom2D {

namespace {

// `Number` is const where the vector or point is.
template <class Number>
Number& Component(Number& x, Number& y, int index) {
  // Returns a reference into the caller's object, so the operators that aren't const can be
  // assigned to.
  if (index == 0) return x;
  if (index == 1) return y;
  throw IndexOutOfRangeError("index out of range : " + std::to_string(index));
}

std::string PairText(double x, double y) {
  return "(" + NumberText::Shortest(x) + "; " + NumberText::Shortest(y) + ")";
}

}  // namespace

Vector2D::Vector2D(const Float2& v) : X(v.X), Y(v.Y) {}

double& Vector2D::operator[](int index) { return Component(X, Y, index); }

double Vector2D::operator[](int index) const { return Component(X, Y, index); }

bool Vector2D::Normalize() {
  double length = Length();
  // The squares of a tiny vector's components round to 0, so hypot has to find its length.
  if (length == 0) length = std::hypot(X, Y);
  // Leaves before the division, so a zero vector keeps its components.
  if (length == 0) return false;
  X /= length;
  Y /= length;
  return true;
}

Vector2D Vector2D::Rotate(double alpha) const {
  double c = std::cos(alpha), s = std::sin(alpha);
  return {X * c - Y * s, X * s + Y * c};
}

Directions Vector2D::CalculateDirection(const Vector2D& v) const {
  double cross = X * v.Y - Y * v.X;
  // From (1, 0) to (0, 1) the cross product is 1, so the turn is counterclockwise. Parallel,
  // opposite and zero vectors give Unknown.
  return cross > 0 ? Directions::Counterclockwise : cross < 0 ? Directions::Clockwise : Directions::Unknown;
}

std::string Vector2D::ToString() const { return PairText(X, Y); }

Point2D::Point2D(const Float2& p) : X(p.X), Y(p.Y) {}

double& Point2D::operator[](int index) { return Component(X, Y, index); }

double Point2D::operator[](int index) const { return Component(X, Y, index); }

void Point2D::Round(int digits) {
  double scale = std::pow(10, digits);
  // With 2 digits, 1.234 becomes 123.4, then 123, then 1.23. Negative digits round to tens and
  // more: -1 turns 1234 into 1230.
  X = std::nearbyint(X * scale) / scale;
  Y = std::nearbyint(Y * scale) / scale;
}

std::string Point2D::ToString() const { return PairText(X, Y); }

}  // namespace tessor::Geom2D
