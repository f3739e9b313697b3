/*
 * Tests how meshes derive normals and tangents from points, texture coordinates and indices, and
 * how they are moved, combined and built. The arrays of a mesh run in parallel, with one entry for
 * each point, and three indices in a row make a triangle. Combining must keep both rules, even if
 * one side has no texture.
 */
#include <gtest/gtest.h>

#include "math/meshes/TriangleMeshBuilder.h"
#include "math/vectors/Float4x4.h"

namespace tessor {
namespace {

const std::vector<Float3> corners{{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};

template <class T>
std::vector<T> Items(const SharedArray<T>& array) {
  return {array.begin(), array.end()};
}

// The texture coordinates equal X and Y of the points, so the expected tangent is plain +X.
TriangleMesh Textured() {
  return {corners, std::vector<Float3>(3, Float3::UnitZ()), std::vector<Float2>{{0, 0}, {1, 0}, {0, 1}},
          std::vector{0, 1, 2}};
}

TEST(TriangleMesh, HasSmoothNormals) {
  // Two triangles at right angles share the points 0 and 1; point 4 is in none.
  TriangleMesh mesh(std::vector<Float3>{{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 5}, {9, 9, 9}},
                    std::vector{0, 1, 2, 1, 0, 3});
  float half = std::sqrt(0.5f);
  // The unit normals +Z and +Y count equally. Weighted by area, 0.5 against 2.5, the sum would
  // lean towards +Y.
  EXPECT_TRUE(mesh.Normals[0].EpsilonEquals({0, half, half}, 1e-6f)) << "whatever the size of the triangles";
  EXPECT_EQ(mesh.Normals[2], Float3::UnitZ());
  // Zero rather than NaN, as there is no triangle to take a normal from.
  EXPECT_EQ(mesh.Normals[4], Float3::Zero());
}

TEST(TriangleMesh, HasTangentsAlongTheTexture) {
  TriangleMesh mesh = Textured();
  EXPECT_EQ(Items(mesh.Tangents), std::vector<Float4>(3, {1, 0, 0, 1}));
  EXPECT_EQ(mesh.Invert().Tangents[0].W, -1) << "the texture is seen from behind";
  EXPECT_EQ(mesh.Transform(Float4x4::Translation(1, 2, 3)).Points[0], Float3(1, 2, 3));
}

TEST(TriangleMesh, CombinesWithAndWithoutTexture) {
  TriangleMesh plain(corners, std::vector{0, 1, 2});
  TriangleMesh both = plain.Combine(Textured());
  // The second mesh's indices are raised by 3, the number of points in the first.
  EXPECT_EQ(Items(both.Indices), (std::vector{0, 1, 2, 3, 4, 5}));
  // Entries are filled in for the points without texture; otherwise entry 4 wouldn't belong to
  // point 1 of the textured mesh.
  ASSERT_EQ(both.TextureCoordinates.size(), both.Points.size());
  EXPECT_EQ(both.TextureCoordinates[4], Float2(1, 0));
  ASSERT_EQ(both.Tangents.size(), both.Points.size());
  EXPECT_EQ(both.Tangents[4], Textured().Tangents[1]);
  EXPECT_FALSE(plain.Combine(plain).HasTextureCoordinates());
  EXPECT_EQ(plain.Combine(TriangleMesh()).Points.data(), plain.Points.data()) << "shared, not copied";
}

TEST(TriangleMesh, Moves) {
  TriangleMesh mesh(std::vector<Float3>{{10, 20, 30}, {15, 25, 35}, {10, 20, 35}}, std::vector{0, 1, 2});
  // The lowest corner moves to zero, and the size of 5 stays as it is.
  EXPECT_EQ(mesh.Normalize().Bounds(), BoundingBoxN<Float3>({0, 0, 0}, {5, 5, 5}));
  EXPECT_EQ(mesh.Center().Bounds(), BoundingBoxN<Float3>({22.5f, 42.5f, 62.5f}, {27.5f, 47.5f, 67.5f}));
}

TEST(TriangleMesh, RefusesWhatDoesNotFit) {
  EXPECT_THROW(TriangleMesh(corners, std::vector<Float3>(2), std::vector{0, 1, 2}), InvalidOperationError);
  // One index too high, one negative, and a count that isn't a multiple of three.
  for (const auto& indices : {std::vector{0, 1, 3}, {0, 1, -1}, {0, 1, 2, 0}})
    EXPECT_THROW(TriangleMesh(corners, indices), IndexOutOfRangeError);
  EXPECT_THROW(TriangleMesh(corners, corners, std::vector<Float2>(2), std::vector{0, 1, 2}), IndexOutOfRangeError);
}

TEST(TriangleMeshBuilder, AddsRectanglesWithAnArea) {
  TriangleMeshBuilder builder;
  AddRectangle(builder, {0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0});
  // Its first three corners lie on a line, and nothing of it is added: neither points nor indices.
  AddRectangle(builder, {0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {0, 1, 0});
  TriangleMesh mesh = builder.BuildMesh();
  EXPECT_EQ(Items(mesh.Indices), (std::vector{0, 1, 2, 0, 2, 3}));
  EXPECT_EQ(Items(mesh.Normals), std::vector<Float3>(4, Float3::UnitZ()));
}

}  // namespace
}  // namespace tessor
