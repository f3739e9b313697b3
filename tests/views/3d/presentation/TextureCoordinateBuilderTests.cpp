/*
 * Checks texture coordinates that are made by laying a picture on a mesh from the side each
 * triangle faces. A block with uneven measures shows that lengths are kept on all six sides, a
 * slanted triangle shows which side is taken, and a flat one shows how size, turn and offset of
 * the mapping act together.
 */
#include "views/3d/presentation/TextureCoordinateBuilder.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

// Each square has two triangles.
const std::vector<int32_t> CubeIndices{0, 2, 1, 0, 3, 2, 4, 5, 6, 4, 6, 7, 0, 1, 5, 0, 5, 4,
                                       1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7};

// CubeIndices relies on this order of points: four around the lower side, then the same four
// around the upper one. The first corner must have the smaller coordinates, or triangles would
// face inwards.
TriangleMesh Block(const Float3& from, const Float3& to) {
  return {std::vector<Float3>{{from.X, from.Y, from.Z},
                              {to.X, from.Y, from.Z},
                              {to.X, to.Y, from.Z},
                              {from.X, to.Y, from.Z},
                              {from.X, from.Y, to.Z},
                              {to.X, from.Y, to.Z},
                              {to.X, to.Y, to.Z},
                              {from.X, to.Y, to.Z}},
          CubeIndices};
}

TEST(TextureCoordinateBuilder, KeepsThePicturesSizeOnEverySide) {
  const TriangleMesh block = TextureCoordinateBuilder::ApplyBoxMapping(Block({-100, 50, 7}, {300, 250, 1007}), 500);
  // Six sides with four corners each make 24 points, since a point can hold just one texture
  // coordinate.
  EXPECT_EQ(block.Points.size(), 24u) << "a corner belongs to three sides";
  ASSERT_EQ(block.Indices.size(), CubeIndices.size());
  ASSERT_TRUE(block.HasTangents());
  for (size_t first = 0; first < block.Indices.size(); first += 3) {
    const auto [a, b, c] = TriangleAt(block.Indices, first, block.Points.size());
    for (const auto& [from, to] : {std::pair(a, b), std::pair(b, c), std::pair(c, a)}) {
      // One unit of the texture stands for 500 mm. Comparing all three edges, the diagonal among
      // them, rules out stretching as well as skewing.
      EXPECT_NEAR(Float2::Distance(block.TextureCoordinates[from], block.TextureCoordinates[to]) * 500,
                  Float3::Distance(block.Points[from], block.Points[to]), 0.01f);
    }
  }
}

TEST(TextureCoordinateBuilder, TakesTheSideThatATriangleFacesMost) {
  const std::vector<Float3> slope{{0, 0, 0}, {0, 0, 100}, {100, -100, 0}};  // faces x and y alike
  const TriangleMesh mesh = TextureCoordinateBuilder::ApplyBoxMapping({slope, {0, 1, 2}}, 100);
  // Seen along x or y, the edge from (0, 0) to (100, -100) is 100 long, which is one picture.
  // Measured along the slope itself it would be 1.41.
  EXPECT_FLOAT_EQ(Float2::Distance(mesh.TextureCoordinates[0], mesh.TextureCoordinates[2]), 1);
  EXPECT_EQ(mesh.TextureCoordinates[0].X, mesh.TextureCoordinates[1].X);
  EXPECT_TRUE(TextureCoordinateBuilder::ApplyBoxMapping({}, 100).IsEmpty());
}

TEST(TextureCoordinateBuilder, StretchesTurnsAndMovesThePicture) {
  const std::vector<Float3> floor{{0, 0, 0}, {100, 0, 0}, {0, 200, 0}};
  // For the second point, 100 / 50 gives 2. With the offset it is (100 - 25) / 50 = 1.5 and (0 +
  // 100) / 100 = 1. The quarter turn takes the points to (0, 0), (0, 100) and (-200, 0), and
  // measured from the lowest of these coordinates the second is at 200 / 50 = 4 and 100 / 100 = 1.
  const struct {
    TextureCoordinateBuilder::BoxMapping Mapping;
    Float2 Expected;  // of the second point
  } cases[] = {{{{50, 100, 1}}, {2, 0}},
               {{{50, 100, 1}, {}, {25, -100, 0}}, {1.5f, 1}},
               {{{50, 100, 1}, {0, 0, 1.5707964f}}, {4, 1}}};
  for (const auto& [mapping, expected] : cases) {
    const TriangleMesh mesh = TextureCoordinateBuilder::ApplyBoxMapping({floor, {0, 1, 2}}, mapping);
    EXPECT_EQ(mesh.Points[1], floor[1]);
    EXPECT_TRUE(mesh.TextureCoordinates[1].EpsilonEquals(expected, 1e-4f)) << mesh.TextureCoordinates[1].ToString();
  }
}

}  // namespace
}  // namespace tessor
