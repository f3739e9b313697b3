/*
 * Checks the side walls raised over an area between two planes: their corners, their normals and
 * where they end. Flat sides must keep separate normals at an edge, while round ones must shade
 * smoothly.
 */
#include "geometry/ExtrudeMaker.h"

#include <gtest/gtest.h>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/Ellipse2D.h"

namespace tessor {
namespace {

TEST(ExtrudeMaker, BuildsFlatSides) {
  const TriangleMesh mesh = ExtrudeMaker(CoordinateSpace2d(), 0, 100).Extrude(Area(10, 20, 30, 40));
  EXPECT_EQ(mesh.Bounds(), BoundingBoxN<Float3>({10, 20, 0}, {40, 60, 100}));
  EXPECT_EQ(mesh.Points.size(), 4u * 4) << "each side has corners of its own";
  // Normals computed afresh from the triangles must match the stored ones, which ties the order of
  // the indices to the outward side.
  const auto faces = TriangleMesh::CalculateNormals(mesh.Points, mesh.Indices);
  for (size_t i = 0; i < mesh.Points.size(); ++i) {
    EXPECT_TRUE(mesh.Normals[i].EpsilonEquals(faces[i], 1e-6f));
    const Float3 fromCenter = mesh.Points[i] - Float3(25, 40, 50);
    EXPECT_GT(Float3::Dot(mesh.Normals[i], fromCenter), 0) << "outwards";
  }
  EXPECT_TRUE(ExtrudeMaker(CoordinateSpace2d(), 0, 100).Extrude(Area()).IsEmpty());
}

TEST(ExtrudeMaker, BuildsSmoothRoundSides) {
  const TriangleMesh mesh = ExtrudeMaker(CoordinateSpace2d(), 0, 100).Extrude(Area(Geom2D::Ellipse2D({0, 0}, 500)));
  EXPECT_GT(mesh.Points.size(), 32u);
  for (size_t i = 0; i < mesh.Points.size(); ++i) {
    // On a circle around the origin the outward direction is that of the point itself. A product
    // above 0.99 allows about 8 degrees of deviation.
    const Float3 outwards = Float3(mesh.Points[i].XY(), 0).Normalize();
    EXPECT_GT(Float3::Dot(mesh.Normals[i], outwards), 0.99f) << mesh.Points[i].ToString();
  }
}

TEST(ExtrudeMaker, CutsBothEnds) {
  // The plane holds the points with z = 100 + x, so the walls end at 100 for x = 0 and at 130 for
  // x = 30.
  const Plane slope(Float3(0, 0, 100), Float3(-1, 0, 1).Normalize());
  const ExtrudeMaker maker(CoordinateSpace2d(), Plane(Float3(), Float3::UnitZ()), slope);
  for (const Float3& point : maker.Extrude(Area(0, 0, 30, 40)).Points)
    EXPECT_TRUE(std::abs(point.Z) < 1e-4f || std::abs(point.Z - 100 - point.X) < 1e-4f) << point.ToString();
  // This plane is parallel to the direction of extrusion, so the walls could not end on it.
  const Plane upright(Float3(), Float3::UnitX());
  EXPECT_THROW(ExtrudeMaker(CoordinateSpace2d(), upright, slope).Extrude(Area(0, 0, 30, 40)), ArgumentError);
}

}  // namespace
}  // namespace tessor
