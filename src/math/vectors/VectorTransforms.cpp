// The vector types' transforms by matrices and quaternions.
#include "math/vectors/Float4x4.h"
#include "math/vectors/Quaternion.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {

// The vector is a row on the left of the matrix: each component scales one row and the four rows
// are summed. The fourth row therefore holds the translation, and W decides how much of it
// applies: in full for W = 1, not at all for W = 0.
Float4 Float4::Transform(const Float4& v, const Float4x4& m) {
  return v.X * Float4(m.M11, m.M12, m.M13, m.M14) + v.Y * Float4(m.M21, m.M22, m.M23, m.M24) +
         v.Z * Float4(m.M31, m.M32, m.M33, m.M34) + v.W * Float4(m.M41, m.M42, m.M43, m.M44);
}

// W = 1 makes the vector a point, so the fourth row moves it. The result is not divided by its W;
// TransformCoordinate does that.
Float4 Float3::Transform(const Float3& vector, const Float4x4& transform) {
  return Float4::Transform(Float4(vector, 1), transform);
}

// Divides by W to return from homogeneous to plain coordinates: a transformed (2, 4, 6, 2) becomes
// (1, 2, 3). The matrix must not bring the W of the point to zero.
Float3 Float3::TransformCoordinate(const Float3& coordinate, const Float4x4& transform) {
  Float4 homogeneous = Transform(coordinate, transform);
  return homogeneous.XYZ() * (1 / homogeneous.W);
}

// Leaves out the fourth row, so a translation has no effect on a direction. The length is not
// restored: a matrix that scales by 2 turns (0, 0, 1) into (0, 0, 2).
Float3 Float3::TransformNormal(const Float3& n, const Float4x4& m) {
  return n.X * Float3(m.M11, m.M12, m.M13) + n.Y * Float3(m.M21, m.M22, m.M23) + n.Z * Float3(m.M31, m.M32, m.M33);
}

// The point is placed in the plane Z = 0, so the third matrix row adds nothing, and
// Float3::Transform supplies W = 1.
Float4 Float2::Transform(const Float2& vector, const Float4x4& transform) {
  return Float3::Transform(Float3(vector, 0), transform);
}

// The division by W happens in three dimensions before Z is dropped, so perspective matrices work
// here too.
Float2 Float2::TransformCoordinate(const Float2& coordinate, const Float4x4& transform) {
  return Float3::TransformCoordinate(Float3(coordinate, 0), transform).XY();
}

Float2 Float2::TransformNormal(const Float2& normal, const Float4x4& transform) {
  return Float3::TransformNormal(Float3(normal, 0), transform).XY();
}

// A rotation about the origin has no translation or perspective part, so W passes through
// unchanged.
Float4 Float4::Transform(const Float4& value, const Quaternion& rotation) { return {rotation * value.XYZ(), value.W}; }
// W = 1 matches the matrix overload, so the result can go on through a Float4x4 as a point.
Float4 Float3::Transform(const Float3& value, const Quaternion& rotation) { return {rotation * value, 1}; }
Float4 Float2::Transform(const Float2& value, const Quaternion& rotation) { return {rotation * Float3(value, 0), 1}; }

// Inside the lambda v is a single Float4, so the call resolves to the one-vector overload and not
// back to this one.
std::vector<Float4> Float4::Transform(std::span<const Float4> vectors, const Float4x4& transform) {
  return SelectArray(vectors, [&](const auto& v) { return Transform(v, transform); });
}
std::vector<Float4> Float4::Transform(std::span<const Float4> vectors, const Quaternion& rotation) {
  return SelectArray(vectors, [&](const auto& v) { return Transform(v, rotation); });
}

std::vector<Float4> Float3::Transform(std::span<const Float3> vectors, const Float4x4& transform) {
  return SelectArray(vectors, [&](const auto& v) { return Transform(v, transform); });
}
std::vector<Float4> Float3::Transform(std::span<const Float3> vectors, const Quaternion& rotation) {
  return SelectArray(vectors, [&](const auto& v) { return Transform(v, rotation); });
}
// Each point is divided by its own W, as in the single version.
std::vector<Float3> Float3::TransformCoordinate(std::span<const Float3> coordinates, const Float4x4& transform) {
  return SelectArray(coordinates, [&](const auto& v) { return TransformCoordinate(v, transform); });
}
std::vector<Float3> Float3::TransformNormal(std::span<const Float3> normals, const Float4x4& transform) {
  return SelectArray(normals, [&](const auto& v) { return TransformNormal(v, transform); });
}

std::vector<Float4> Float2::Transform(std::span<const Float2> vectors, const Float4x4& transform) {
  return SelectArray(vectors, [&](const auto& v) { return Transform(v, transform); });
}
std::vector<Float4> Float2::Transform(std::span<const Float2> vectors, const Quaternion& rotation) {
  return SelectArray(vectors, [&](const auto& v) { return Transform(v, rotation); });
}
std::vector<Float2> Float2::TransformCoordinate(std::span<const Float2> coordinates, const Float4x4& transform) {
  return SelectArray(coordinates, [&](const auto& v) { return TransformCoordinate(v, transform); });
}
std::vector<Float2> Float2::TransformNormal(std::span<const Float2> normals, const Float4x4& transform) {
  return SelectArray(normals, [&](const auto& v) { return TransformNormal(v, transform); });
}

}  // namespace tessor
