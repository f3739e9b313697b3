/*
 * Checks generated meshes by measuring them instead of listing their triangles. Volume, Area and
 * ExpectClosed reduce a mesh to numbers that can be worked out by hand from the arguments of the
 * builder. Bounds and single points then show where the mesh lies, and point counts show how it is
 * divided. Volume and ExpectClosed depend on the order of the indices within a triangle, whereas
 * Area doesn't.
 */
#include "geometry/MeshBuilder.h"

#include <gtest/gtest.h>

#include <map>

#include "math/primitives/CoordinateSpace2d.h"
#include "math/primitives/LineSegment.h"
#include "math/primitives/OrientedBoundingBox.h"

namespace tessor {
namespace {

// The volume of a closed mesh whose triangles face outwards.
double Volume(const TriangleMesh& mesh) {
  double volume = 0;
  for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
    const auto [a, b, c] = TriangleAt(mesh.Indices, i, mesh.Points.size());
    // Each triangle spans a tetrahedron with the origin, whose signed volume is a · (b × c) / 6.
    // What lies outside the mesh cancels out, so the mesh may be anywhere. Inward triangles would
    // make the sum negative.
    volume += Float3::Dot(mesh.Points[a], Float3::Cross(mesh.Points[b], mesh.Points[c])) / 6.0;
  }
  return volume;
}

double Area(const TriangleMesh& mesh) {
  double area = 0;
  for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
    const auto [a, b, c] = TriangleAt(mesh.Indices, i, mesh.Points.size());
    // The cross product is as long as the parallelogram is large, hence the half. Lengths have no
    // sign, so overlapping triangles add up instead of cancelling out.
    area += Float3::Cross(mesh.Points[b] - mesh.Points[a], mesh.Points[c] - mesh.Points[a]).Length() / 2;
  }
  return area;
}

// Every edge is the side of two triangles, once each way.
void ExpectClosed(const TriangleMesh& mesh) {
  std::map<std::pair<int, int>, int> edges;
  for (size_t i = 0; i < mesh.Indices.size(); ++i) {
    // The third corner leads back to the first of its triangle: after index 5 comes index 3.
    const int start = mesh.Indices[i], end = mesh.Indices[i % 3 == 2 ? i - 2 : i + 1];
    ++edges[{start, end}];
    // Edges are matched by index, not by position. Two triangles that meet at duplicated points
    // therefore don't count as joined.
    --edges[{end, start}];
  }
  for (const auto& [edge, sum] : edges) EXPECT_EQ(sum, 0) << edge.first << " to " << edge.second;
}

const Float3 X = Float3::UnitX(), Y = Float3::UnitY(), Z = Float3::UnitZ();

TEST(MeshBuilder, BuildsClosedSolids) {
  struct Case {
    const char* Name;
    TriangleMesh Mesh;
    double Volume;
  };
  // The pyramid has 3 · 4 · 5 / 3 = 20. The arrow has a shaft of 1 · 2 · 10 = 20 and a head of
  // another 20; its direction X * 7 shows that the length of that vector doesn't matter. The band
  // has a quarter of 2π · 100, about 157.1, times its section of 18.
  for (const auto& [name, mesh, volume] : std::initializer_list<Case>{
           {"cuboid", MeshBuilder::BuildCuboid(2, 4, 6), 48},
           {"oriented box", MeshBuilder::BuildCuboid({{7, 8, 9}, {2, 4, 6}, Angle::FromDegrees(30)}), 48},
           {"cube", MeshBuilder::BuildCube({5, 5, 5}, X, Y, Z, {10, 4, 2}), 80},
           {"pyramid", MeshBuilder::BuildPyramide({5, 5, 5}, X, Z, Y, {3, 4, 5}), 20},
           {"arrow", MeshBuilder::BuildArrowMesh({5, 5, 5}, X * 7, Y, Z, {1, 2, 10}, {3, 4, 5}), 40},
           // A quarter of a ring, in straight parts.
           {"band", MeshBuilder::BuildCircleSector({}, Angle::FromDegrees(90), Z, X * 100, {6, 3}, 50), 2827},
       }) {
    SCOPED_TRACE(name);
    ExpectClosed(mesh);
    // The tolerance of 0.2 % leaves room for the chords of the band, which are a little shorter
    // than the arc.
    EXPECT_NEAR(Volume(mesh), volume, volume / 500);
  }
}

TEST(MeshBuilder, PlacesBoxes) {
  // A cuboid without a position is centred on the origin. A cube starts at the given point, runs
  // 10 along its first axis and is centred on the other two: y is 5 ± 2 and z is 5 ± 1.
  EXPECT_EQ(MeshBuilder::BuildCuboid(2, 4, 6).Bounds(), BoundingBoxN<Float3>({-1, -2, -3}, {1, 2, 3}));
  EXPECT_EQ(MeshBuilder::BuildCube({5, 5, 5}, X, Y, Z, {10, 4, 2}).Bounds(),
            BoundingBoxN<Float3>({5, 3, 4}, {15, 7, 6}));
}

TEST(MeshBuilder, KeepsHandlesApart) {
  auto pyramid = [](const Float3& direction) { return MeshBuilder::BuildPyramide({}, direction, Z, X, {1, 1, 5}); };
  // Both temporaries live until the comparison ends, so equal addresses mean that the meshes share
  // their points. The lines below check that other directions, even the opposite one, don't get
  // the shared mesh.
  EXPECT_EQ(pyramid(X).Points.data(), pyramid(X).Points.data());
  EXPECT_EQ(pyramid(X).Points[4], X * 5);
  EXPECT_EQ(pyramid(Y).Points[4], Y * 5);
  EXPECT_EQ(pyramid(-Y).Points[4], Y * -5);
}

TEST(MeshBuilder, BendsArrows) {
  const TriangleMesh arrow = MeshBuilder::BuildSectorArrow({}, Angle::FromDegrees(90), X * 100, {9, 9, 20}, 30);
  // 30 segments need 31 cross-sections of 4 points, and the arrowhead adds 5.
  EXPECT_EQ(arrow.Points.size(), 4u * 31 + 5);
  // The band ends one segment late, at 93°, and the arrowhead starts there.
  const Float3 tip = arrow.Points[arrow.Points.size() - 1];
  // At 93° the circle of radius 100 passes (-5.23, 99.86). The head goes on 20 along the tangent,
  // which adds (-19.97, -1.05).
  EXPECT_TRUE(tip.EpsilonEquals({-25.21f, 98.82f, 0}, 0.01f)) << tip.ToString();
  EXPECT_THROW(MeshBuilder::BuildSectorArrow({}, {}, X, {}, 0), ArgumentOutOfRangeError);
}

TEST(MeshBuilder, BuildsSpheres) {
  const TriangleMesh sphere = MeshBuilder::BuildSphere(60, Y, 24, 16);
  // Each of the 16 rings has one point more than its 24 segments.
  EXPECT_EQ(sphere.Points.size(), 16u * 25 + 2);
  for (const Float3& point : sphere.Points) EXPECT_NEAR(point.Length(), 60, 1e-4);
  // The flat triangles lie inside the sphere, so the volume falls short of about 904,800; the
  // tolerance is some 2 %.
  EXPECT_NEAR(Volume(sphere), 4.0 / 3 * M_PI * 60 * 60 * 60, 20000);
  EXPECT_TRUE(sphere.HasTextureCoordinates());
}

TEST(MeshBuilder, DrawsStripsAsWideFromEverywhere) {
  const Float2 square[] = {{0, 0}, {1000, 0}, {1000, 1000}, {0, 1000}};
  const CoordinateSpace2d floor;
  const std::vector<Float3> path = floor.ToGlobalSpace(square);
  for (float distance : {50000.0f, 100000.0f}) {
    const Float3 camera(500, 500, distance);
    // Twice the distance needs twice the width to look the same. The strip reaches this far to
    // both sides of the path, so at 50,000 it is 100 wide and covers 4 · 1000 · 100.
    const float width = distance / 1000;
    EXPECT_NEAR(Area(MeshBuilder::BuildBorder(path, camera, Z)), 4 * 1000 * 2 * width, 50);
    const TriangleMesh stroke = MeshBuilder::BuildStrokeOnPath(camera, square, floor);
    EXPECT_NEAR(stroke.Bounds().Minimum.X, -width * M_SQRT1_2, 0.1) << "outside, across the corner";
    EXPECT_EQ(stroke.Indices.size(), 8u * 3);
  }
}

TEST(MeshBuilder, ExtrudesLines) {
  const Float3 triangle[] = {{0, 0, 0}, {3, 0, 0}, {0, 4, 0}};
  const TriangleMesh sides = MeshBuilder::ExtrudePolygon(triangle, Z, 10);
  EXPECT_EQ(sides.Points.size(), 12u);
  // The perimeter 3 + 4 + 5 times the height 10 gives 120. The side from the last point back to
  // the first is included, and there are no end faces.
  EXPECT_NEAR(Area(sides), 120, 1e-4);

  const LineSegment line({1, 2}, {5, 2});
  EXPECT_EQ(MeshBuilder::ExtrudeSegmentZUp(line, 3).Bounds(), BoundingBoxN<Float3>({1, 2, 0}, {5, 2, 3}));
  EXPECT_EQ(MeshBuilder::ExtrudeSegmentZDown(line, 3).Bounds(), BoundingBoxN<Float3>({1, 2, -3}, {5, 2, 0}));
  // ExtrudeSegments puts half of the height on each side of z = 0, unlike the two methods above.
  EXPECT_EQ(MeshBuilder::ExtrudeSegments(std::array{line}, 3).Bounds(),
            BoundingBoxN<Float3>({1, 2, -1.5f}, {5, 2, 1.5f}));
  EXPECT_NEAR(Area(MeshBuilder::ExtrudeSegmentZUp(line, 3)), 12, 1e-5);
}

TEST(MeshBuilder, FillsBandsBetweenOutlines) {
  // Both outlines run counterclockwise but start at opposite corners, so the corners can't simply
  // be paired by index. `finer` also has more points than `inner`. The band between them is 16 - 4
  // = 12 in each case.
  const std::vector<Float3> inner{{1, 1, 0}, {3, 1, 0}, {3, 3, 0}, {1, 3, 0}};
  const std::vector<Float3> outer{{4, 4, 0}, {0, 4, 0}, {0, 0, 0}, {4, 0, 0}};
  const std::vector<Float3> finer{{4, 4, 0}, {2, 4, 0}, {0, 4, 0}, {0, 0, 0}, {2, 0, 0}, {4, 0, 0}, {4, 2, 0}};
  const TriangleMesh pass = MeshBuilder::BuildPassBetweenTwoPolygons(inner, outer);
  EXPECT_EQ(pass.Points.size(), 16u);
  EXPECT_NEAR(Area(pass), 12, 1e-5);
  EXPECT_NEAR(Area(MeshBuilder::FillMeshBetweenTwoPolygons(inner, outer)), 12, 1e-5);
  EXPECT_NEAR(Area(MeshBuilder::FillMeshBetweenTwoPolygons(inner, finer)), 12, 1e-5);
  EXPECT_TRUE(MeshBuilder::FillMeshBetweenTwoPolygons(std::vector{X}, outer).IsEmpty());

  // At a corner the form lies along the diagonal, so a width of √2 moves each side by 1. The frame
  // between squares of 4 and 2 is 1 high, which gives 12.
  const Float2 form[] = {{0, 0}, {M_SQRT2, 0}, {M_SQRT2, 1}, {0, 1}};
  const TriangleMesh frame = MeshBuilder::BuildMeshOnPathWithForm(form, std::vector<Float3>(outer));
  ExpectClosed(frame);
  EXPECT_NEAR(std::abs(Volume(frame)), 16 - 4, 1e-4);
}

TEST(MeshBuilder, TakesTheCornersOfARectangleInRingOrder) {
  std::vector<Float3> corners{{0, 0, 0}, {2, 0, 0}, {2, 1, 0}, {0, 1, 0}};
  const TriangleMesh mesh = MeshBuilder::Rectangle(corners);
  for (const Float3& normal : mesh.Normals) EXPECT_EQ(normal, Float3::UnitZ());
  corners.pop_back();
  EXPECT_THROW(MeshBuilder::Rectangle(corners), ArgumentError);
  EXPECT_THROW(MeshBuilder::MakeQuadrilateral(corners), IndexOutOfRangeError);
}

}  // namespace
}  // namespace tessor
