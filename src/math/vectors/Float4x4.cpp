/*
 * Builds, combines and inverts 4 by 4 matrices that multiply row vectors from the right. The
 * translation therefore stands in the fourth row, and in a product the left matrix acts first.
 * Arithmetic runs on a flat array in row order, which is cast back to a matrix at the end. The
 * projections share Perspective or OrthoOffCenterLH, and each right-handed one is its left-handed
 * counterpart passed through RightHanded. Rotations come from RotationAboutUnitAxis, which relies
 * on its callers for an axis of length 1, or from a quaternion.
 */
#include "math/vectors/Float4x4.h"

#include "math/numbers/MathF.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Quaternion.h"
#include "utility/EnumerableExtensions.h"
#include "utility/NumberText.h"

namespace tessor {
namespace {

// Maps a row and a column to the named member, so that ElementAt needs no pointer arithmetic
// across members.
constexpr float Float4x4::*elements[4][4] = {{&Float4x4::M11, &Float4x4::M12, &Float4x4::M13, &Float4x4::M14},
                                             {&Float4x4::M21, &Float4x4::M22, &Float4x4::M23, &Float4x4::M24},
                                             {&Float4x4::M31, &Float4x4::M32, &Float4x4::M33, &Float4x4::M34},
                                             {&Float4x4::M41, &Float4x4::M42, &Float4x4::M43, &Float4x4::M44}};

// The signed determinant of what is left without a row and a column.
float Cofactor(const std::array<float, 16>& m, int row, int column) {
  // Counts on from the removed row and column and wraps round. Without row 1 the rows come as 2,
  // 3, 0, a cyclic shift of 0, 2, 3, which keeps the determinant's sign; only the parity of row +
  // column can change it.
  auto at = [&](int r, int c) { return m[(row + r) % 4 * 4 + (column + c) % 4]; };
  float determinant = at(1, 1) * (at(2, 2) * at(3, 3) - at(2, 3) * at(3, 2)) -
                      at(1, 2) * (at(2, 1) * at(3, 3) - at(2, 3) * at(3, 1)) +
                      at(1, 3) * (at(2, 1) * at(3, 2) - at(2, 2) * at(3, 1));
  return (row + column) % 2 == 0 ? determinant : -determinant;
}

// The fixed fourth column 0, 0, 0, 1 keeps the homogeneous coordinate of a point at 1.
Float4x4 FromRows(const Float3& row1, const Float3& row2, const Float3& row3, const Float3& row4) {
  return {row1.X, row1.Y, row1.Z, 0, row2.X, row2.Y, row2.Z, 0, row3.X, row3.Y, row3.Z, 0, row4.X, row4.Y, row4.Z, 1};
}

// The axis must have length 1, or the result also scales. About z the first row is (c, s, 0), so a
// quarter turn takes (1, 0, 0) to (0, 1, 0): counterclockwise, seen from the tip of the axis.
Float4x4 RotationAboutUnitAxis(float x, float y, float z, float radians) {
  float c = MathF::Cos(radians), s = MathF::Sin(radians);
  float xy = x * y - x * y * c, xz = x * z - x * z * c, yz = y * z - y * z * c;
  return FromRows({x * x + (1 - x * x) * c, xy + z * s, xz - y * s}, {xy - z * s, y * y + (1 - y * y) * c, yz + x * s},
                  {xz + y * s, yz - x * s, z * z + (1 - z * z) * c}, Float3::Zero());
}

// A perspective projection for a camera that looks along +z. At depth 1 it scales x by xScale and y by yScale.
Float4x4 Perspective(float xScale, float yScale, float znear, float zfar) {
  // The 1 in M34 copies z into W, and the later division by W makes the perspective. Depth runs
  // from 0 at znear to 1 at zfar: for 1 and 3, M33 is 1.5 and M43 is -1.5, so z = 3 gives (4.5 -
  // 1.5) / 3 = 1.
  return {xScale, 0, 0, 0, 0, yScale, 0, 0, 0, 0, zfar / (zfar - znear), 1, 0, 0, znear * zfar / (znear - zfar), 0};
}

// Converts a projection for a camera that looks along +z into one for a camera that looks along -z.
Float4x4 RightHanded(Float4x4 m) {
  // The third row is the one multiplied by z, so negating it has the same effect as negating z
  // before the projection.
  m.M31 = -m.M31;
  m.M32 = -m.M32;
  m.M33 = -m.M33;
  m.M34 = -m.M34;
  return m;
}

float Float4x4::*ElementAt(int row, int column) {
  const char* message = "Rows and columns for matrices run from 0 to 3, inclusive.";
  if (row < 0 || row > 3) throw ArgumentOutOfRangeError("row", message);
  if (column < 0 || column > 3) throw ArgumentOutOfRangeError("column", message);
  return elements[row][column];
}

}  // namespace

float& Float4x4::operator()(int row, int column) { return this->*ElementAt(row, column); }

float Float4x4::operator()(int row, int column) const { return this->*ElementAt(row, column); }

// Elements compare as floats: 0 equals -0, and a matrix that holds a NaN differs even from itself.
bool Float4x4::operator==(const Float4x4& other) const { return ToArray() == other.ToArray(); }

Float4x4 operator*(const Float4x4& left, const Float4x4& right) {
  auto a = left.ToArray(), b = right.ToArray();
  std::array<float, 16> product;
  // Here r is the offset at which a row starts, not its number: r = 4 and c = 2 fill product[6],
  // the element M23.
  for (int r = 0; r < 16; r += 4)
    for (int c = 0; c < 4; c++)
      product[r + c] = a[r] * b[c] + a[r + 1] * b[c + 4] + a[r + 2] * b[c + 8] + a[r + 3] * b[c + 12];
  return std::bit_cast<Float4x4>(product);
}

std::vector<Float4x4> Float4x4::Multiply(std::span<const Float4x4> left, std::span<const Float4x4> right) {
  if (left.size() != right.size()) throw ArgumentError("Left and right arrays must be the same size.", "right");
  std::vector<Float4x4> products;
  products.reserve(left.size());
  for (size_t i = 0; i < left.size(); i++) products.push_back(left[i] * right[i]);
  return products;
}

std::vector<Float4x4> Float4x4::Multiply(std::span<const Float4x4> left, const Float4x4& right) {
  return SelectArray(left, [&](const Float4x4& matrix) { return matrix * right; });
}

float Float4x4::Determinant() const {
  auto m = ToArray();
  // Expands along the first row.
  return M11 * Cofactor(m, 0, 0) + M12 * Cofactor(m, 0, 1) + M13 * Cofactor(m, 0, 2) + M14 * Cofactor(m, 0, 3);
}

Float4x4 Float4x4::Invert() const {
  auto m = ToArray();
  std::array<float, 16> adjugate;
  // Row and column are swapped on purpose, since the inverse is built from the transposed
  // cofactors. The cofactors of the first row thus land at 0, 4, 8 and 12, where the determinant
  // below picks them up again.
  for (int i = 0; i < 16; i++) adjugate[i] = Cofactor(m, i % 4, i / 4);
  float determinant = M11 * adjugate[0] + M12 * adjugate[4] + M13 * adjugate[8] + M14 * adjugate[12];
  // The determinant must not be 0; nothing is thrown for a singular matrix, and the factor becomes
  // infinite.
  return std::bit_cast<Float4x4>(adjugate) * (1 / determinant);
}

Float4x4 Float4x4::Transpose() const {
  return {M11, M21, M31, M41, M12, M22, M32, M42, M13, M23, M33, M43, M14, M24, M34, M44};
}

Float4x4 Float4x4::RotationX(float radians) { return RotationAboutUnitAxis(1, 0, 0, radians); }
Float4x4 Float4x4::RotationY(float radians) { return RotationAboutUnitAxis(0, 1, 0, radians); }
Float4x4 Float4x4::RotationZ(float radians) { return RotationAboutUnitAxis(0, 0, 1, radians); }

Float4x4 Float4x4::RotationAxis(const Float3& axis, float radians) {
  // An axis whose squared length is exactly 1 is taken unchanged, which spares it another
  // rounding.
  Float3 unit = axis.LengthSquared() == 1 ? axis : axis.Normalize();
  return RotationAboutUnitAxis(unit.X, unit.Y, unit.Z, radians);
}

Float4x4 Float4x4::RotationAxis(const Float3& axis, const Angle& angle) {
  return RotationAxis(axis, angle.ToRadians());
}

Float4x4 Float4x4::RotationQuaternion(const Quaternion& q) {
  // A row vector (1, 0, 0) times a matrix yields its first row, so the rows are the rotated unit
  // vectors.
  return FromRows(q * Float3::UnitX(), q * Float3::UnitY(), q * Float3::UnitZ(), Float3::Zero());
}

Float4x4 Float4x4::RotationYawPitchRoll(float yaw, float pitch, float roll) {
  return RotationQuaternion(Quaternion::RotationYawPitchRoll(yaw, pitch, roll));
}

// The transpose of a rotation is its inverse, so row vectors turn the opposite way from
// RotationAxis. This overload expects an axis of length 1; the one below normalizes it.
Float4x4 Float4x4::BuildOrvaneRotationMatrix(float rotX, float rotY, float rotZ, float rotAngle) {
  return RotationAboutUnitAxis(rotX, rotY, rotZ, rotAngle).Transpose();
}

Float4x4 Float4x4::BuildOrvaneRotationMatrix(const Float3& axis, float rotAngle) {
  Float3 unit = axis.Normalize();
  return BuildOrvaneRotationMatrix(unit.X, unit.Y, unit.Z, rotAngle);
}

// The camera's axes form the columns, so multiplying a point takes its scalar product with each
// axis, and the last row brings the eye to the origin. With the eye at (0, 0, -5), the target at
// the origin and y up, the target lands at depth 5. The up vector must not be parallel to the line
// of sight, as their cross product would be zero.
Float4x4 Float4x4::LookAtLH(const Float3& eye, const Float3& target, const Float3& up) {
  Float3 z = (target - eye).Normalize();
  Float3 x = Float3::Cross(up, z).Normalize();
  // Needs no normalizing, because z and x are perpendicular unit vectors.
  Float3 y = Float3::Cross(z, x);
  return FromRows({x.X, y.X, z.X}, {x.Y, y.Y, z.Y}, {x.Z, y.Z, z.Z},
                  {-Float3::Dot(x, eye), -Float3::Dot(y, eye), -Float3::Dot(z, eye)});
}

Float4x4 Float4x4::Billboard(const Float3& objectPosition, const Float3& cameraPosition, const Float3& cameraUpVector,
                             const Float3& cameraForwardVector) {
  Float3 away = objectPosition - cameraPosition;
  float distanceSquared = away.LengthSquared();
  // Closer than 0.01, whose square is the limit, the offset is too short to give a reliable
  // direction. The vector that replaces it is not normalized, so cameraForwardVector must have
  // length 1.
  away = distanceSquared < 1e-4f ? -cameraForwardVector : away * float(1 / std::sqrt(double(distanceSquared)));
  Float3 side = Float3::Cross(cameraUpVector, away).Normalize();
  return FromRows(side, Float3::Cross(away, side), away, objectPosition);
}

Float4x4 Float4x4::OrthoLH(float width, float height, float znear, float zfar) {
  return OrthoOffCenterLH(-width / 2, width / 2, -height / 2, height / 2, znear, zfar);
}

Float4x4 Float4x4::OrthoRH(float width, float height, float znear, float zfar) {
  return RightHanded(OrthoLH(width, height, znear, zfar));
}

Float4x4 Float4x4::OrthoOffCenterLH(float left, float right, float bottom, float top, float znear, float zfar) {
  // Maps the box to -1 to 1 in x and y and 0 to 1 in z. For left = 0 and right = 4 the scale is
  // 0.5 and the shift -1, so x = 4 gives 1. Opposite sides must differ.
  Float3 scale(2 / (right - left), 2 / (top - bottom), 1 / (zfar - znear));
  Float3 shift((left + right) / (left - right), (bottom + top) / (bottom - top), znear / (znear - zfar));
  return FromRows({scale.X, 0, 0}, {0, scale.Y, 0}, {0, 0, scale.Z}, shift);
}

Float4x4 Float4x4::OrthoOffCenterRH(float left, float right, float bottom, float top, float znear, float zfar) {
  return RightHanded(OrthoOffCenterLH(left, right, bottom, top, znear, zfar));
}

Float4x4 Float4x4::PerspectiveLH(float width, float height, float znear, float zfar) {
  // Width and height are measured at znear, while Perspective takes scales for depth 1, hence the
  // factor znear.
  return Perspective(2 * znear / width, 2 * znear / height, znear, zfar);
}

Float4x4 Float4x4::PerspectiveRH(float width, float height, float znear, float zfar) {
  return RightHanded(PerspectiveLH(width, height, znear, zfar));
}

Float4x4 Float4x4::PerspectiveOffCenterLH(float left, float right, float bottom, float top, float znear, float zfar) {
  Float4x4 m = PerspectiveLH(right - left, top - bottom, znear, zfar);
  // These elements are multiplied by z, and the division by W, which equals z, turns them into a
  // constant shift that centres the window.
  m.M31 = (left + right) / (left - right);
  m.M32 = (bottom + top) / (bottom - top);
  return m;
}

Float4x4 Float4x4::PerspectiveOffCenterRH(float left, float right, float bottom, float top, float znear, float zfar) {
  return RightHanded(PerspectiveOffCenterLH(left, right, bottom, top, znear, zfar));
}

Float4x4 Float4x4::PerspectiveFovLH(float fov, float aspect, float znear, float zfar) {
  double half = fov * 0.5f;
  // The angle is the full vertical one in radians, and aspect is width divided by height. At 90
  // degrees yScale is 1, and an aspect of 2 makes the x scale 0.5.
  float yScale = float(std::cos(half) / std::sin(half));
  return Perspective(yScale / aspect, yScale, znear, zfar);
}

Float4x4 Float4x4::PerspectiveFovRH(float fov, float aspect, float znear, float zfar) {
  return RightHanded(PerspectiveFovLH(fov, aspect, znear, zfar));
}

Float4x4 Float4x4::PerspectiveForHFovLH(float fov, float aspect, float znear, float zfar) {
  float xScale = float(1 / std::tan(double(fov * 0.5f)));
  // Here the angle is horizontal, so aspect enlarges the y scale instead: 90 degrees and an aspect
  // of 2 give 1 and 2.
  return Perspective(xScale, xScale * aspect, znear, zfar);
}

uint32_t Float4x4::GetHashCode() const {
  uint32_t hash = 0;
  // A sum ignores the order, so a matrix and its transpose share a hash.
  for (float element : ToArray()) hash += HashOf(element);
  return hash;
}

std::string Float4x4::ToString() const {
  std::string text = "[";
  for (int row = 0; row < 4; row++) {
    // Rows after the first get a space in front, which gives the form [[M11:a M12:b M13:c M14:d]
    // [M21:e and so on up to ]].
    text += row == 0 ? "[" : " [";
    for (int column = 0; column < 4; column++) {
      if (column > 0) text += " ";
      text += "M" + std::to_string(row + 1) + std::to_string(column + 1) + ":";
      text += NumberText::General((*this)(row, column));
    }
    text += "]";
  }
  return text + "]";
}

}  // namespace tessor
