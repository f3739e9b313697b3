#include "views/3d/presentation/TextureCoordinateBuilder.h"

#include <algorithm>
#include <array>
#include <functional>
#include <utility>

#include "math/vectors/Float4x4.h"

namespace tessor::TextureCoordinateBuilder {
namespace {

enum Side { Front, Back, Left, Right, Bottom, Top };  // the box's sides at min y, max y, min x, max x, min z, max z
constexpr int Sides = 6;

// The side of the box that the triangle faces most. On a tie, y wins over x, and x over z.
Side FacedSide(const Float3& a, const Float3& b, const Float3& c) {
  const Float3 normal = Float3::Cross((b - a).Normalize(), (c - a).Normalize());
  const std::array<float, Sides> away{normal.Y, -normal.Y, normal.X, -normal.X, normal.Z, -normal.Z};
  return Side(std::ranges::min_element(away) - away.begin());
}

// The texture coordinates of a point on a side. `d` is the point's offset from the box's minimum corner and `end` the
// maximum corner, both in units of the picture size.
Float2 OnSide(Side side, const Float3& d, const Float3& end) {
  switch (side) {
    case Front:
      return {end.X - d.X, end.Z - d.Z};
    case Back:
      return {d.X, end.Z - d.Z};
    case Left:
      return {d.Y, end.Z - d.Z};
    case Right:
      return {end.Y - d.Y, end.Z - d.Z};
    case Bottom:
      return {d.X, end.Y - d.Y};
    case Top:
      return {d.X, d.Y};
  }
  return {};
}

}  // namespace

TriangleMesh ApplyBoxMapping(const TriangleMesh& geometry, float pictureSize) {
  return ApplyBoxMapping(geometry, BoxMapping{Float3(pictureSize)});
}

TriangleMesh ApplyBoxMapping(const TriangleMesh& geometry, const BoxMapping& mapping) {
  if (geometry.Points.empty()) return {};
  const Float4x4 turn = Float4x4::RotationX(mapping.Rotation.X) * Float4x4::RotationY(mapping.Rotation.Y) *
                        Float4x4::RotationZ(mapping.Rotation.Z);
  std::vector<Float3> turned;
  for (const Float3& point : geometry.Points) turned.push_back(point.TransformNormal(turn));
  const auto box = BoundingBoxN<Float3>::FromPoints(turned);
  const auto inPictures = [&](const Float3& mm) { return Float3::Map(std::divides(), mm, mapping.PictureSize); };
  const Float3 start = box.Minimum + mapping.Translation, end = inPictures(box.Maximum + mapping.Translation);

  std::vector<Float3> points, normals;
  std::vector<Float2> coordinates;
  std::vector<int32_t> indices;
  points.reserve(geometry.Points.size());
  indices.reserve(geometry.Indices.size());

  // A vertex is copied once for each side of the box that maps it. `copies[vertex][side]` is 1 + the index of that copy
  // in `points`, or 0 while there is none.
  std::vector<std::array<int32_t, Sides>> copies(geometry.Points.size());
  for (size_t first = 0; first + 3 <= geometry.Indices.size(); first += 3) {
    const auto corners = TriangleAt(geometry.Indices, first, geometry.Points.size());
    const Side side = FacedSide(turned[corners[0]], turned[corners[1]], turned[corners[2]]);
    for (const size_t corner : corners) {
      int32_t& copy = copies[corner][side];
      if (copy == 0) {
        points.push_back(geometry.Points[corner]);
        normals.push_back(geometry.Normals[corner]);
        coordinates.push_back(OnSide(side, inPictures(turned[corner] - start), end));
        copy = int32_t(points.size());
      }
      indices.push_back(copy - 1);
    }
  }
  return {std::move(points), std::move(normals), std::move(coordinates), std::move(indices)};
}

}  // namespace tessor::TextureCoordinateBuilder
