#pragma once
#include <array>
#include <optional>

#include "math/vectors/Float3.h"
#include "utility/Errors.h"

// Affine transforms in double precision. Points are rows, multiplied from the left, and the last row of a matrix moves
// them. Angles are in radians.
// Not used by the planner.
namespace tessor {

// An affine matrix without its last column, which is not stored because it is always 1 in the last row and 0 in all
// others.
template <int RowCount, int ColumnCount>
struct AffineMatrix {
  std::array<std::array<double, ColumnCount>, RowCount> Rows{};

  // The element at a row and column, including the constant last column that isn't stored.
  double operator()(int row, int column) const {
    if (column == ColumnCount) return row == RowCount - 1 ? 1 : 0;
    RequireStored(row, column);
    return Rows[row][column];
  }
  void Set(int row, int column, double value) {
    RequireStored(row, column);
    Rows[row][column] = value;
  }

 private:
  static void RequireStored(int row, int column) {
    if (row < 0 || row >= RowCount || column < 0 || column >= ColumnCount) throw IndexOutOfRangeError();
  }
};

// A transform from space to space.
class Matrix4D : public AffineMatrix<4, 3> {
 public:
  // The identity.
  Matrix4D() : Matrix4D(1) {}
  explicit Matrix4D(double scale) : Matrix4D(scale, 0, 0, 0, scale, 0, 0, 0, scale) {}
  Matrix4D(double dx, double dy, double dz) : Matrix4D(1, 0, 0, 0, 1, 0, 0, 0, 1, dx, dy, dz) {}
  Matrix4D(double a11, double a12, double a13, double a21, double a22, double a23, double a31, double a32, double a33,
           double a41 = 0, double a42 = 0, double a43 = 0) {
    Rows = {{{a11, a12, a13}, {a21, a22, a23}, {a31, a32, a33}, {a41, a42, a43}}};
  }

  static Matrix4D BuildTranslation(double dx, double dy, double dz) { return {dx, dy, dz}; }
  static Matrix4D BuildScale(double x, double y, double z) { return {x, 0, 0, 0, y, 0, 0, 0, z}; }
  static Matrix4D BuildScale(double scale) { return Matrix4D(scale); }
  // Turns clockwise, seen from the tip of the axis. An axis given by its numbers must have length 1.
  static Matrix4D BuildRotation(double x, double y, double z, double angle);
  static Matrix4D BuildRotation(const Float3& axis, double angle);
  static Matrix4D BuildRotationX(double angle) { return BuildRotation(Float3::UnitX(), angle); }
  static Matrix4D BuildRotationY(double angle) { return BuildRotation(Float3::UnitY(), angle); }
  static Matrix4D BuildRotationZ(double angle) { return BuildRotation(Float3::UnitZ(), angle); }
  // A rotation that maps the z axis to -direction, and the x axis to the perpendicular that points most nearly up.
  // `direction` must have length 1.
  static Matrix4D BuildRotationFromDirection(const Float3& direction);

  Float3 TransformPoint(const Float3& p) const;
  // Transforms a direction, so without the translation.
  Float3 TransformVector(const Float3& v) const;
  // The product applies m2 to a point first, and then m1.
  friend Matrix4D operator*(const Matrix4D& m1, const Matrix4D& m2);

  // Each of these adds a step that acts on a point before all steps that the matrix had so far.
  void Transform(const Matrix4D& m) { *this = *this * m; }
  void Translate(double dx, double dy, double dz) { Transform(BuildTranslation(dx, dy, dz)); }
  void Scale(double x, double y, double z) { Transform(BuildScale(x, y, z)); }
  void Scale(double value) { Scale(value, value, value); }
  void Rotate(const Float3& axis, double angle) { Transform(BuildRotation(axis, angle)); }
  void Rotate(double x, double y, double z, double angle) { Transform(BuildRotation(x, y, z, angle)); }
  void RotateX(double angle) { Transform(BuildRotationX(angle)); }
  void RotateY(double angle) { Transform(BuildRotationY(angle)); }
  void RotateZ(double angle) { Transform(BuildRotationZ(angle)); }
  // A point turns about z first, then y, then x.
  void Rotate(double xAngle, double yAngle, double zAngle) {
    Transform(BuildRotationX(xAngle) * BuildRotationY(yAngle) * BuildRotationZ(zAngle));
  }

  // The determinant of the rows (a, b, c), (d, e, f) and (g, h, j).
  static double Det(double a, double b, double c, double d, double e, double f, double g, double h, double j);
  double Determinant() const;
  // A matrix that flattens space has no inverse.
  std::optional<Matrix4D> Inverse() const;
  // Whether no value differs by more than 0.00001.
  bool EqualMatrix(const Matrix4D& m) const;
};

// A transform from space to a plane that is given by its origin and the directions of its axes.
struct Matrix43 : AffineMatrix<4, 2> {
  Matrix43(const Float3& basePoint, const Float3& ortX, const Float3& ortY);
  Float2 Transform(const Float3& p) const;
};
// The product applies m1 in space first, and then projects by m2.
Matrix43 operator*(const Matrix4D& m1, Matrix43 m2);

// A transform from a plane to space. Its rows are the plane's two axes and its origin.
struct Matrix34 : AffineMatrix<3, 3> {
  Matrix34(const Float3& basePoint, const Float3& ortX, const Float3& ortY);
  Float3 Transform(const Float2& p) const;
};
// The product lifts a point into space by m1 first, and then applies m2.
Matrix34 operator*(Matrix34 m1, const Matrix4D& m2);

}  // namespace tessor
