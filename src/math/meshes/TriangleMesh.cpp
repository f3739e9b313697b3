/*
 * Builds, transforms and joins triangle meshes, and derives normals and tangents that the caller
 * doesn't supply. The shorter constructors hand on to the longest one, which checks the number of
 * normals and computes tangents where texture coordinates come without them. The transforming
 * methods build their results through these constructors, so the check runs again and tangents are
 * derived afresh from the new values, while Combine passes on the joined ones. Both calculations
 * read their triangles through TriangleAt, which checks the indices before they are used on the
 * points.
 */
#include "math/meshes/TriangleMesh.h"

#include "math/meshes/TriangleMeshBuilder.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

// Sums over the triangles around each point how the position changes with the texture coordinates,
// then makes the x direction perpendicular to the point's normal. The sign in W tells on which
// side the y direction lies.
std::vector<Float4> CalculateTangents(std::span<const Float3> points, std::span<const Float3> normals,
                                      std::span<const Float2> textureCoordinates, std::span<const int32_t> indices) {
  // The loop checks indices against the number of points only, so a shorter texture array would be
  // read past its end. Surplus entries do no harm.
  if (textureCoordinates.size() < points.size()) throw IndexOutOfRangeError();
  // For each point, the directions in space in which the texture's x and y grow.
  std::vector<Float3> alongX(points.size()), alongY(points.size());
  for (size_t i = 0; i < indices.size(); i += 3) {
    auto corners = TriangleAt(indices, i, points.size());
    auto [a, b, c] = corners;
    Float3 edge1 = points[b] - points[a], edge2 = points[c] - points[a];
    Float2 texture1 = textureCoordinates[b] - textureCoordinates[a];
    Float2 texture2 = textureCoordinates[c] - textureCoordinates[a];
    float area = Float2::ScalarCross(texture1, texture2);
    // A triangle without area on the texture has no defined directions. The zero makes it add
    // nothing, where a division would spread infinities or NaN to its points.
    float scale = area == 0 ? 0 : 1 / area;
    for (size_t corner : corners) {
      alongX[corner] += (edge1 * texture2.Y - edge2 * texture1.Y) * scale;
      alongY[corner] += (edge2 * texture1.X - edge1 * texture2.X) * scale;
    }
  }
  std::vector<Float4> tangents;
  tangents.reserve(points.size());
  for (size_t i = 0; i < points.size(); i++) {
    Float3 tangent = Float3::OrthoNormalize(normals[i], alongX[i]);
    // For a normal along z and texture axes along x and y, the cross product is y and W is 1. With
    // the texture's x reversed, the tangent is -x, the cross product -y, and W is -1.
    bool isMirrored = Float3::Dot(Float3::Cross(normals[i], tangent), alongY[i]) < 0;
    tangents.emplace_back(tangent, isMirrored ? -1.0f : 1.0f);
  }
  return tangents;
}

// Appends a mesh's values for its points, such as its tangents, or zeros if it has none.
template <class T>
void AppendFor(size_t pointCount, const SharedArray<T>& items, std::vector<T>& all) {
  all.insert(all.end(), items.begin(), items.end());
  // The padding keeps this array in step with the joined points, so that entry i still belongs to
  // point i.
  if (items.empty()) all.resize(all.size() + pointCount);
}

}  // namespace

std::array<size_t, 3> TriangleAt(std::span<const int32_t> indices, size_t first, size_t pointCount) {
  // This also catches a list whose length isn't a multiple of three: with 4 indices, the second
  // triangle begins at 3 and would need 6.
  if (first + 3 > indices.size()) throw IndexOutOfRangeError();
  std::array<size_t, 3> corners;
  for (int i = 0; i < 3; i++) {
    corners[i] = size_t(indices[first + i]);  // a negative one becomes larger than any count
    if (corners[i] >= pointCount) throw IndexOutOfRangeError();
  }
  return corners;
}

TriangleMesh::TriangleMesh(SharedArray<Float3> points, SharedArray<int32_t> indices)
    : TriangleMesh(points, CalculateNormals(points, indices), indices) {}

TriangleMesh::TriangleMesh(SharedArray<Float3> points, SharedArray<Float3> normals, SharedArray<int32_t> indices)
    : TriangleMesh(points, normals, SharedArray<Float2>(), indices) {}

TriangleMesh::TriangleMesh(SharedArray<Float3> points, SharedArray<Float3> normals,
                           SharedArray<Float2> textureCoordinates, SharedArray<int32_t> indices, bool flipNormals)
    : TriangleMesh(points, normals, textureCoordinates, SharedArray<Float4>(), indices, flipNormals) {}

// The other constructors end here. Flipping negates the normals only: the order of the corners and
// any given tangents stay as they are.
TriangleMesh::TriangleMesh(SharedArray<Float3> points, SharedArray<Float3> normals,
                           SharedArray<Float2> textureCoordinates, SharedArray<Float4> tangents,
                           SharedArray<int32_t> indices, bool flipNormals)
    : Indices(std::move(indices)),
      Normals(flipNormals ? SelectArray(normals, std::negate<>()) : std::move(normals)),
      Points(std::move(points)),
      Tangents(std::move(tangents)),
      TextureCoordinates(std::move(textureCoordinates)) {
  // Has to come before the tangents, since CalculateTangents reads one normal for each point
  // without a check of its own.
  if (Normals.size() != Points.size()) throw InvalidOperationError("Invalid normals");
  if (HasTextureCoordinates() && !HasTangents())
    Tangents = CalculateTangents(Points, Normals, TextureCoordinates, Indices);
}

TriangleMesh TriangleMesh::Transform(const std::function<Float3(const Float3&)>& transformCoordinate,
                                     const std::function<Float3(const Float3&)>& transformNormal) const {
  // The old tangents aren't passed on, as they belong to the old points and normals. The
  // constructor computes new ones if there are texture coordinates; otherwise the result has none.
  return {SelectArray(Points, transformCoordinate), SelectArray(Normals, transformNormal), TextureCoordinates, Indices};
}

TriangleMesh TriangleMesh::Transform(const Float4x4& transform) const {
  return Transform([&](const Float3& point) { return point.TransformCoordinate(transform); },
                   [&](const Float3& normal) { return normal.TransformNormal(transform); });
}

TriangleMesh TriangleMesh::Translate(const Float3& by) const {
  return {SelectArray(Points, [&](const Float3& point) { return point + by; }), Normals, TextureCoordinates, Indices};
}

// The corners keep their order, so afterwards the normals point against the side that (b - a) x (c
// - a) gives. Invert changes both together.
TriangleMesh TriangleMesh::FlipNormals() const { return {Points, Normals, TextureCoordinates, Indices, true}; }

TriangleMesh TriangleMesh::Invert() const {
  std::vector<int32_t> turned(Indices.begin(), Indices.end());
  // Swapping two corners reverses the cross product that defines the triangle's side: (0, 1, 2)
  // becomes (0, 2, 1). The flag below negates the stored normals to match.
  for (size_t i = 0; i + 2 < turned.size(); i += 3) std::swap(turned[i + 1], turned[i + 2]);
  return {Points, Normals, TextureCoordinates, std::move(turned), true};
}

TriangleMesh TriangleMesh::Combine(const TriangleMesh& other) const {
  if (other.IsEmpty()) return *this;
  return Combine(std::array<TriangleMesh, 2>{*this, other});
}

TriangleMesh TriangleMesh::Combine(std::span<const TriangleMesh> meshes) {
  std::vector<Float3> points, normals;
  std::vector<Float2> textureCoordinates;
  std::vector<Float4> tangents;
  std::vector<int32_t> indices;
  bool hasTextureCoordinates = false, hasTangents = false;
  for (const TriangleMesh& mesh : meshes) {
    // Must run before this mesh's points are appended, while points.size() still counts those of
    // the earlier meshes: after a mesh of 4 points, index 2 becomes 6.
    for (int32_t index : mesh.Indices) indices.push_back(index + int32_t(points.size()));
    points.insert(points.end(), mesh.Points.begin(), mesh.Points.end());
    normals.insert(normals.end(), mesh.Normals.begin(), mesh.Normals.end());
    AppendFor(mesh.Points.size(), mesh.TextureCoordinates, textureCoordinates);
    AppendFor(mesh.Points.size(), mesh.Tangents, tangents);
    hasTextureCoordinates |= mesh.HasTextureCoordinates();
    hasTangents |= mesh.HasTangents();
  }
  // If no mesh had any, the array holds nothing but padding. Left in place, it would make the
  // result claim texture coordinates and have tangents computed from zeros.
  if (!hasTextureCoordinates) textureCoordinates.clear();
  if (!hasTangents) tangents.clear();
  return {std::move(points), std::move(normals), std::move(textureCoordinates), std::move(tangents),
          std::move(indices)};
}

std::vector<Float3> TriangleMesh::CalculateNormals(std::span<const Float3> vertices, std::span<const int32_t> indices) {
  std::vector<Float3> normals(vertices.size());
  for (size_t i = 0; i < indices.size(); i += 3) {
    auto corners = TriangleAt(indices, i, vertices.size());
    auto [a, b, c] = corners;
    // Brought to unit length before it is added, so a large triangle pulls the sum no harder than
    // a small one.
    Float3 normal = Float3::Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]).Normalize();
    for (size_t corner : corners) normals[corner] += normal;
  }
  // Points that belong to no triangle still hold the zero vector here.
  for (Float3& normal : normals) normal = normal.Normalize();
  return normals;
}

void AddRectangle(TriangleMeshBuilder& builder, const Float3& point1, const Float3& point2, const Float3& point3,
                  const Float3& point4) {
  // The first three points alone fix the normal, which all four corners share, so the fourth
  // should lie in their plane. The two triangles meet along the line from point1 to point3 and run
  // in the order that agrees with this normal.
  Float3 normal = Float3::Cross(point2 - point1, point3 - point1).Normalize();
  if (normal == Float3::Zero()) return;
  builder.AddMesh({point1, point2, point3, point4}, {normal, normal, normal, normal}, {0, 1, 2, 0, 2, 3});
}

}  // namespace tessor
