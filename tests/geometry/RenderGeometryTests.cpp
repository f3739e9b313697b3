/*
 * Builds small trees of triangles and groups and checks what GeometryExtensions makes of them:
 * flattening by Optimize, transformation of nested meshes, and bounds measured over the whole
 * tree. The helpers return constant geometry, so a transformation has to deliver a new tree, and
 * the source is measured again afterwards to prove it.
 */
#include "geometry/RenderGeometry.h"

#include <gtest/gtest.h>

#include "utility/Errors.h"

namespace tessor {
namespace {

Ref<const IGeometry> TriangleAt(Float3 corner) {
  const std::vector<Float3> points{corner, corner + Float3(1, 0, 0), corner + Float3(0, 1, 0)};
  return New<MaterialObject>(TriangleMesh(points, {0, 1, 2}), Material::Empty());
}

Ref<const IGeometry> Group(std::vector<Ref<const IGeometry>> children) {
  return New<GeometryGroup>(std::move(children));
}

TEST(RenderGeometry, OptimizeLeavesOneLevelOfWhatCanBeSeen) {
  const auto a = TriangleAt({0, 0, 0}), b = TriangleAt({5, 0, 0}), c = TriangleAt({0, 5, 0});
  const Ref<const IGeometry> nothing = MaterialObject::Empty();
  const auto flat = As<const GeometryGroup>(GeometryExtensions::Optimize(Group({Group({a, b}), nothing, Group({c})})));
  ASSERT_TRUE(flat);
  EXPECT_EQ(flat->Children, (std::vector<Ref<const IGeometry>>{a, b, c}));

  // A group left with a single child gives way to that child, one left with none becomes the empty
  // object, and a null reference comes back as null.
  EXPECT_EQ(GeometryExtensions::Optimize(Group({nothing, Group({a})})), a);
  EXPECT_EQ(GeometryExtensions::Optimize(Group({Group({}), nothing})), nothing);
  EXPECT_FALSE(GeometryExtensions::Optimize({}));
}

TEST(RenderGeometry, TransformsEveryMeshAndMeasuresThemTogether) {
  const auto tree = Group({TriangleAt({0, 0, 0}), Group({TriangleAt({4, 0, 3})})});
  // Scaling comes first: the far corner (5, 1, 3) becomes (10, 2, 6) and then moves to (20, 2, 6).
  // In the other order the shift would be doubled too, and x would start at 20.
  const auto moved =
      GeometryExtensions::Translate(*GeometryExtensions::Transform(*tree, Float4x4::Scaling(2, 2, 2)), {10, 0, 0});
  EXPECT_EQ(GeometryExtensions::GetBoundingBox(*moved), BoundingBoxN<Float3>({10, 0, 0}, {20, 2, 6}));
  EXPECT_EQ(GeometryExtensions::GetDimensions(*moved), Float3(10, 2, 6));
  EXPECT_EQ(GeometryExtensions::GetDimensions(*tree), Float3(5, 1, 3)) << "the source stays";
  EXPECT_EQ(GeometryExtensions::GetObjects(*moved).size(), 2u);
  EXPECT_EQ(GeometryExtensions::GetBoundingBox(*Group({})), BoundingBoxN<Float3>());
  EXPECT_THROW(MaterialObject(TriangleMesh(), nullptr), ArgumentNullError);
}

}  // namespace
}  // namespace tessor
