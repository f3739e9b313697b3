#pragma once
#include <array>
#include <optional>

#include "math/vectors/Float3.h"

// Affine transforms in double precision. Points are rows, multiplied from the left, and the last row of a matrix moves
// them. Angles are in radians.
namespace tessor {

// Of space.
class Matrix4D {
 public:
  // The identity.
  Matrix4D() : Matrix4D(1) {}
  explicit Matrix4D(double scale) : Matrix4D(scale, 0, 0, 0, scale, 0, 0, 0, scale) {}
  Matrix4D(double dx, double dy, double dz) : Matrix4D(1, 0, 0, 0, 1, 0, 0, 0, 1, dx, dy, dz) {}
  Matrix4D(double a11, double a12, double a13, double a21, double a22, double a23, double a31, double a32, double a33,
           double a41 = 0, double a42 = 0, double a43 = 0)
      : _values{{{a11, a12, a13}, {a21, a22, a23}, {a31, a32, a33}, {a41, a42, a43}}} {}

  static Matrix4D BuildTranslation(double dx, double dy, double dz) { return {dx, dy, dz}; }
  static Matrix4D BuildScale(double x, double y, double z) { return {x, 0, 0, 0, y, 0, 0, 0, z}; }
  // Clockwise, seen from the tip of the axis.
  static Matrix4D BuildRotation(const Float3& axis, double angle);
  static Matrix4D BuildRotationX(double angle) { return BuildRotation(Float3::UnitX(), angle); }
  static Matrix4D BuildRotationY(double angle) { return BuildRotation(Float3::UnitY(), angle); }
  static Matrix4D BuildRotationZ(double angle) { return BuildRotation(Float3::UnitZ(), angle); }
  // Turns the z axis against the direction, which must have length 1, and keeps the x axis upright.
  static Matrix4D BuildRotationFromDirection(const Float3& direction);

  double& operator()(int row, int column) { return _values.at(row).at(column); }
  double operator()(int row, int column) const { return _values.at(row).at(column); }

  Float3 TransformPoint(const Float3& p) const;
  // Without the translation.
  Float3 TransformVector(const Float3& v) const;
  // Applies the right one first.
  friend Matrix4D operator*(const Matrix4D& m1, const Matrix4D& m2);

  // Each of these acts on a point before all that the matrix did so far.
  void Transform(const Matrix4D& m) { *this = *this * m; }
  void Translate(double dx, double dy, double dz) { Transform(BuildTranslation(dx, dy, dz)); }
  void Scale(double x, double y, double z) { Transform(BuildScale(x, y, z)); }
  void Scale(double value) { Scale(value, value, value); }
  void Rotate(const Float3& axis, double angle) { Transform(BuildRotation(axis, angle)); }
  void RotateX(double angle) { Transform(BuildRotationX(angle)); }
  void RotateY(double angle) { Transform(BuildRotationY(angle)); }
  void RotateZ(double angle) { Transform(BuildRotationZ(angle)); }
  // A point turns about z first, then y, then x.
  void Rotate(double xAngle, double yAngle, double zAngle) {
    Transform(BuildRotationX(xAngle) * BuildRotationY(yAngle) * BuildRotationZ(zAngle));
  }

  double Determinant() const;
  // Nothing for a matrix that flattens space.
  std::optional<Matrix4D> Inverse() const;
  // No value differs by more than 0.00001.
  bool EqualMatrix(const Matrix4D& m) const;

 private:
  std::array<std::array<double, 3>, 4> _values;
};

// From space to a plane that is given by its origin and the directions of its axes.
struct Matrix43 {
  std::array<std::array<double, 2>, 4> Rows{};

  Matrix43(const Float3& basePoint, const Float3& ortX, const Float3& ortY);
  Float2 Transform(const Float3& p) const;
};
// Applies the transform of space first.
Matrix43 operator*(const Matrix4D& m1, Matrix43 m2);

// From the plane to space. Its rows are the two axes and the origin.
struct Matrix34 {
  std::array<std::array<double, 3>, 3> Rows{};

  Matrix34(const Float3& basePoint, const Float3& ortX, const Float3& ortY);
  Float3 Transform(const Float2& p) const;
};
// Applies the transform of space last.
Matrix34 operator*(Matrix34 m1, const Matrix4D& m2);

}  // namespace tessor
