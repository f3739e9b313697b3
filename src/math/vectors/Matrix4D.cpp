/*
 * Builds, combines, inverts and applies affine transforms in space, and between space and a plane.
 * The rows of a space matrix are the images of the three axes, followed by the image of the
 * origin. Since the last column isn't stored, each product makes up for it by adding the last row
 * of the transform applied later to the last row of its result. Sums are kept in double and
 * narrowed to float only when a point or vector is returned.
 */
#include "math/vectors/Matrix4D.h"

#include <cmath>

namespace tessor {

Matrix4D Matrix4D::BuildRotation(const Float3& axis, double angle) {
  const Float3 unit = axis.Normalize();
  return BuildRotation(unit.X, unit.Y, unit.Z, angle);
}

Matrix4D Matrix4D::BuildRotation(double x, double y, double z, double angle) {
  const double c = std::cos(angle), s = std::sin(angle), t = 1 - c;
  // Each row is where an axis goes: a quarter turn about z has c = 0 and s = 1, so x goes to (0,
  // -1, 0).
  return {x * x * t + c,     x * y * t - s * z, x * z * t + s * y,  //
          x * y * t + s * z, y * y * t + c,     y * z * t - s * x,  //
          x * z * t - s * y, y * z * t + s * x, z * z * t + c};
}

Matrix4D Matrix4D::BuildRotationFromDirection(const Float3& direction) {
  const Float3 z = -direction;
  // Near the vertical, removing the part of "up" along z leaves almost nothing to normalize, so
  // fixed axes are used instead. Straight down, (0, 0, -1), gives the identity.
  const bool isUpright = std::abs((double)z.Z) >= 0.999999999;
  const Float3 x = isUpright ? Float3(z.Z, 0, -z.X) : (Float3::UnitZ() - z * z.Z).Normalize();
  const Float3 y = isUpright ? Float3::UnitY() : Float3::Cross(z, x);
  return {x.X, x.Y, x.Z, y.X, y.Y, y.Z, z.X, z.Y, z.Z};
}

Float3 Matrix4D::TransformPoint(const Float3& p) const {
  const auto& m = Rows;
  auto component = [&](int c) { return float(m[0][c] * p.X + m[1][c] * p.Y + m[2][c] * p.Z + m[3][c]); };
  return {component(0), component(1), component(2)};
}

Float3 Matrix4D::TransformVector(const Float3& v) const {
  const auto& m = Rows;
  auto component = [&](int c) { return float(m[0][c] * v.X + m[1][c] * v.Y + m[2][c] * v.Z); };
  return {component(0), component(1), component(2)};
}

// With points as rows this is m2 times m1. If m1 scales by 2 and m2 moves x by 5, the last row
// gets 5 * 2 = 10, so x = 1 becomes 12, the same as (1 + 5) * 2.
Matrix4D operator*(const Matrix4D& m1, const Matrix4D& m2) {
  Matrix4D product;
  for (int r = 0; r < 4; ++r)
    for (int c = 0; c < 3; ++c) {
      product.Rows[r][c] = r == 3 ? m1(3, c) : 0;
      for (int k = 0; k < 3; ++k) product.Rows[r][c] += m2(r, k) * m1(k, c);
    }
  return product;
}

double Matrix4D::Det(double a, double b, double c, double d, double e, double f, double g, double h, double j) {
  return a * (e * j - f * h) - b * (d * j - f * g) + c * (d * h - e * g);
}

double Matrix4D::Determinant() const {
  const auto& m = Rows;
  return Det(m[0][0], m[0][1], m[0][2], m[1][0], m[1][1], m[1][2], m[2][0], m[2][1], m[2][2]);
}

std::optional<Matrix4D> Matrix4D::Inverse() const {
  const double determinant = Determinant();
  // Written as a negated comparison so that a NaN determinant is turned away too.
  if (!(std::abs(determinant) >= 1e-10)) return std::nullopt;
  const auto& m = Rows;
  Matrix4D inverse;
  for (int r = 0; r < 3; ++r)
    for (int c = 0; c < 3; ++c) {
      // The cofactor of (c, r): taking the indices modulo 3 gives it the right sign without a factor of -1.
      const int r1 = (c + 1) % 3, r2 = (c + 2) % 3, c1 = (r + 1) % 3, c2 = (r + 2) % 3;
      inverse.Rows[r][c] = (m[r1][c1] * m[r2][c2] - m[r1][c2] * m[r2][c1]) / determinant;
    }
  // Undoing p * A + t gives (q - t) * A⁻¹, so the last row is -t * A⁻¹. It reads the inverse's
  // upper rows, which must be filled in by now. Scaling by 2 and moving by 10 inverts to 0.5 and
  // -5.
  for (int c = 0; c < 3; ++c)
    inverse.Rows[3][c] = -(m[3][0] * inverse(0, c) + m[3][1] * inverse(1, c) + m[3][2] * inverse(2, c));
  return inverse;
}

// A NaN element makes matrices unequal, even a matrix and itself.
bool Matrix4D::EqualMatrix(const Matrix4D& m) const {
  for (int r = 0; r < 4; ++r)
    for (int c = 0; c < 3; ++c)
      if (!(std::abs(Rows[r][c] - m.Rows[r][c]) <= 0.00001)) return false;
  return true;
}

// The axes become columns, so that a point's coordinates are its dot products with them. The last
// row subtracts those of the base point, which therefore lands on (0, 0).
Matrix43::Matrix43(const Float3& basePoint, const Float3& ortX, const Float3& ortY) {
  for (int i = 0; i < 3; ++i) {
    Rows[i] = {ortX[i], ortY[i]};
    Rows[3][0] -= (double)basePoint[i] * ortX[i];
    Rows[3][1] -= (double)basePoint[i] * ortY[i];
  }
}

Float2 Matrix43::Transform(const Float3& p) const {
  auto coordinate = [&](int c) { return float(Rows[0][c] * p.X + Rows[1][c] * p.Y + Rows[2][c] * p.Z + Rows[3][c]); };
  return {coordinate(0), coordinate(1)};
}

Matrix43 operator*(const Matrix4D& m1, Matrix43 m2) {
  // m2 is overwritten below, so its old elements must be read from a copy.
  const auto projection = m2.Rows;
  for (int r = 0; r < 4; ++r)
    for (int c = 0; c < 2; ++c) {
      m2.Rows[r][c] = r == 3 ? projection[3][c] : 0;
      for (int k = 0; k < 3; ++k) m2.Rows[r][c] += m1(r, k) * projection[k][c];
    }
  return m2;
}

Matrix34::Matrix34(const Float3& basePoint, const Float3& ortX, const Float3& ortY) {
  Rows = {{{ortX.X, ortX.Y, ortX.Z}, {ortY.X, ortY.Y, ortY.Z}, {basePoint.X, basePoint.Y, basePoint.Z}}};
}

Float3 Matrix34::Transform(const Float2& p) const {
  auto coordinate = [&](int c) { return float(Rows[0][c] * p.X + Rows[1][c] * p.Y + Rows[2][c]); };
  return {coordinate(0), coordinate(1), coordinate(2)};
}

Matrix34 operator*(Matrix34 m1, const Matrix4D& m2) {
  const auto plane = m1.Rows;
  for (int r = 0; r < 3; ++r)
    for (int c = 0; c < 3; ++c) {
      // Only the origin row is moved by m2's translation; the two axis rows are directions and are
      // just turned and scaled.
      m1.Rows[r][c] = r == 2 ? m2(3, c) : 0;
      for (int k = 0; k < 3; ++k) m1.Rows[r][c] += plane[r][k] * m2(k, c);
    }
  return m1;
}

}  // namespace tessor
