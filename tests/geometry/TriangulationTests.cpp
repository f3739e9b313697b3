/*
 * Triangulates fixed and random rings, with and without holes, and proves the result by measuring
 * it: the triangles must have positive area, lie inside the ring and add up to its area. The
 * helpers rely on signed areas, so holes have to run against the ring around them, and tests with
 * holes call Normalise before measuring. Further tests cover indexes in a shared point collection,
 * lifting into space, and the separate Triangulation2D and Triangle types. Random cases derive
 * from a seed that the trace reports, so a failure can be repeated alone.
 */
#include "geometry/Ring.h"
#include "geometry/Triangulation.h"
#include "geometry/Triangulation2D.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <span>

#include "geometry/shapes/sweep/Curve.h"
#include "math/meshes/TriangleMesh.h"
#include "math/numbers/AlgorithmProblemException.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor::Geom2D {
namespace {

// Sums a fan of triangles from the first point, using the turn value as twice the signed area.
// Parts that a concave outline covers in excess cancel out. Fewer than three points give 0.
double AreaOf(std::span<const Point2D> points) {
  double twice = 0;
  for (size_t i = 2; i < points.size(); ++i) twice += Point2D::ThreePointsTurnDir(points[0], points[i - 1], points[i]);
  return twice / 2;
}

double CoveredArea(const Ring& ring) {
  double area = AreaOf(ring.Points);
  // Inner areas are added, not subtracted. A normalised hole has a negative area and an island in
  // it a positive one, so the signs do the work.
  for (const Ring& inner : ring.InnerRings) area += CoveredArea(inner);
  return area;
}

bool IsCovered(const Ring& ring, const Point2D& p) {
  int crossings = 0;
  // Starting from the last point includes the closing edge. The ring must have points, since
  // back() is undefined on an empty collection.
  const Point2D* start = &ring.Points.back();
  for (const Point2D& end : ring.Points) {
    crossings += Curve::CrossingsForLine(p.X, p.Y, start->X, start->Y, end.X, end.Y);
    start = &end;
  }
  // The recursion alternates by level: a hole does not cover a point on its island, so the island
  // counts as covered by the outer ring.
  return crossings != 0 && std::ranges::none_of(ring.InnerRings, [&](const Ring& r) { return IsCovered(r, p); });
}

// The triangles lie inside, and together they are as large as the ring.
void ExpectExactCover(const Ring& ring) {
  const IndexedTriangleCollection triangles = Triangulation::Triangulate(ring);
  double area = 0;
  for (const auto& [p1, p2, p3] : triangles) {
    const Point2D corners[] = {triangles.Points[p1], triangles.Points[p2], triangles.Points[p3]};
    // The strict comparison rejects both flat triangles and triangles turned the wrong way, which
    // could otherwise balance errors in the sum.
    ASSERT_GT(AreaOf(corners), 0);
    area += AreaOf(corners);
    const Point2D center = ((corners[0] + corners[1] + corners[2]) * (1.0 / 3)).GetPoint();
    ASSERT_TRUE(IsCovered(ring, center)) << center.ToString();
  }
  ASSERT_NEAR(area, CoveredArea(ring), 1e-9 * CoveredArea(ring) + 0.001);
}

Ring Box(double x, double y, double width, double height, RingCollection inner = {}) {
  return {{{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}}, std::move(inner)};
}

TEST(Triangulation, CutsTheLeftmostCornerFirst) {
  const auto triangles = Triangulation::Triangulate(Box(0, 0, 1, 1));
  ASSERT_EQ(triangles.size(), 2u);
  // Corner 0 is cut off together with its neighbours 3 and 1. The order of triangles and of their
  // corners is part of the expectation.
  EXPECT_EQ(triangles[0].P1, 3);
  EXPECT_EQ(triangles[0].P2, 0);
  EXPECT_EQ(triangles[0].P3, 1);
  EXPECT_TRUE(Triangulation::Triangulate(Ring{{{0, 0}, {0.1, 0.1}, {0.3, 0.3}}, {}}).empty()) << "on one line";
}

TEST(Triangulation, LeavesHolesAndFillsIslands) {
  Ring ring = Box(0, 0, 100, 100, {Box(10, 10, 20, 80, {Box(15, 15, 10, 10), Box(15, 30, 10, 50)}), Box(40, 40, 9, 9)});
  ring.Normalise();
  ExpectExactCover(ring);
  // Five boxes with four corners each: triangulation adds no points.
  EXPECT_EQ(Triangulation::Triangulate(ring).Points.size(), 20u);
  // Four outer and four inner corners with one hole need 8 + 2 - 2 = 8 triangles.
  EXPECT_EQ(Triangulation::Triangulate(Ring{ring.Points, {ring.InnerRings[1]}}).size(), 8u);
}

TEST(Triangulation, CoversRandomOutlines) {
  for (unsigned seed = 0; seed < 2000; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    std::uniform_real_distribution<float> radius(10, 3000);
    Ring ring;
    const int corners = 3 + random() % 40;
    for (int i = 0; i < corners; ++i) {
      // The angles grow steadily around the origin, so the outline cannot cross itself, however
      // much the radius jumps, and it already has the direction that gives a positive area.
      const double angle = 2 * M_PI * (i + 0.4) / corners, r = radius(random);
      ring.Points.Add((float)(r * std::cos(angle)), (float)(r * std::sin(angle)));
    }
    if (corners > 4) ExpectExactCover(ring);
    if (HasFatalFailure()) return;
  }
}

// A random hole in a cell of 2 by 2. Its corners lie on the cell's border, where it may touch neighbouring holes.
Ring RandomHoleOnGrid(double x, double y, std::mt19937& random) {
  const Point2D places[] = {{0, 0}, {1, 0}, {2, 0}, {2, 1}, {2, 2}, {1, 2}, {0, 2}, {0, 1}};
  Ring hole;
  // Taking the places in their order round the cell keeps the hole free of crossings. Fewer than
  // three may be chosen, and the caller discards such holes by their area.
  for (const Point2D& place : places)
    if (random() % 2) hole.Points.Add(x + place.X, y + place.Y);
  return hole;
}

Ring RandomTriangle(double x, double y, std::mt19937& random) {
  std::uniform_real_distribution<float> coordinate(0, 2);
  Ring hole;
  for (int i = 0; i < 3; ++i) hole.Points.Add((float)x + coordinate(random), (float)y + coordinate(random));
  return hole;
}

TEST(Triangulation, CoversWhatHolesLeave) {
  for (unsigned seed = 0; seed < 3000; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    const int cells = 1 + random() % 5;
    Ring ring = Box(0, 0, 2 * cells, 2 * cells);
    for (int i = 0; i < cells * cells; ++i) {
      // Odd seeds use triangles and even ones grid holes. i counts the cells row by row: with 3
      // cells per side, i = 5 is column 2 in row 1, at (4, 2).
      const Ring hole = (seed % 2 ? RandomTriangle : RandomHoleOnGrid)(2 * (i % cells), 2 * (i / cells), random);
      if (std::abs(AreaOf(hole.Points)) > 0.1) ring.InnerRings.push_back(hole);
    }
    // The random triangles come in either direction, and the signed sum in CoveredArea needs them
    // turned against the box.
    ring.Normalise();
    ExpectExactCover(ring);
    if (HasFatalFailure()) return;
  }
}

TEST(Triangulation, CoversRingsThatCross) {
  Ring ring = Box(0, 0, 100, 100, {{{{20, 20}, {101, 50}, {20, 80}}, {}}});
  ring.Normalise();
  const IndexedTriangleCollection triangles = Triangulation::Triangulate(ring);
  double area = 0;
  for (const auto& [p1, p2, p3] : triangles)
    area += std::abs(AreaOf({{triangles.Points[p1], triangles.Points[p2], triangles.Points[p3]}}));
  // The hole's tip reaches 1 beyond the side at x = 100. The hole is 60 wide at its base and 81
  // long, so it is 60 / 81 wide there, and the tip has half of that as area. CoveredArea subtracts
  // the tip although it takes nothing from the box.
  const double tipOutside = 30.0 / 81;
  EXPECT_NEAR(area, CoveredArea(ring) + tipOutside, 1e-6);
}

TEST(Triangulation, IsLiftedIntoTheRoom) {
  const CoordinateSpace2d wall(Float3(100, 0, 0), Float3::UnitY(), Float3::UnitZ());
  const TriangleMesh mesh = Triangulation::Triangulate(Box(1, 2, 10, 20)).ToMesh3d(wall);
  // The plane's axes are the room's y and z, so (1, 2) becomes (100, 1, 2) and the normal y × z
  // points along x.
  EXPECT_EQ(mesh.Points[0], Float3(100, 1, 2));
  EXPECT_EQ(mesh.Normals[3], Float3::UnitX());
  // Normals computed from the corner order must agree with the stored ones, or the faces would
  // look the wrong way.
  const auto faces = TriangleMesh::CalculateNormals(mesh.Points, mesh.Indices);
  EXPECT_TRUE(faces[0].EpsilonEquals(mesh.Normals[0], 1e-6f));
}

TEST(Triangulation2D, TakesRingsOfEitherDirection) {
  const std::vector<Float2> path{{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  const std::vector<Float2> hole{{0.2f, 0.2f}, {0.25f, 0.2f}, {0.25f, 0.25f}, {0.2f, 0.25f}};
  auto area = [](const OrvaneMath::Polygon& polygon) {
    float sum = 0;
    for (const auto& triangle : Triangulation2D::Triangulate(polygon)) sum += triangle.Area();
    return sum;
  };
  EXPECT_NEAR(area(OrvaneMath::Polygon(path)), 1, 1e-6);
  EXPECT_NEAR(area(OrvaneMath::Polygon(path, {hole})), 0.9975, 1e-6);
  EXPECT_EQ(area(OrvaneMath::Polygon({{0, 0}, {1, 1}, {0, 0}, {1, 1}})), 0);
  EXPECT_NEAR(area(OrvaneMath::Polygon(path, {{hole[0], hole[1], hole[2], hole[0]}})), 1, 1e-6) << "a triangular hole";
  EXPECT_NEAR(area(OrvaneMath::Polygon({path[0], path[1], path[2], path[0], path[3]})), 1, 1e-6) << "a repeated point";
  // Both outlines cross themselves. At height 10 the two signed lobes cancel to 0, at 30 they do
  // not, so the error must not depend on the total area.
  for (float height : {10.0f, 30.0f})
    EXPECT_THROW(area(OrvaneMath::Polygon({{0, 0}, {10, 10}, {10, 0}, {0, height}})), UnknownAlgorithmProblemException);
}

TEST(Triangle, ContainsItsSidesButNotItsCorners) {
  const tessor::Triangle triangle{{0, 0}, {1, 0}, {0, 1}}, turned{{0, 0}, {0, 1}, {1, 0}};
  EXPECT_TRUE(triangle.Contains({0.25f, 0.25f}));
  EXPECT_TRUE(triangle.Contains({0.5f, 0}));
  EXPECT_FALSE(triangle.Contains({0, 0}));
  EXPECT_FALSE(triangle.Contains({1, 1}));
  // Contains needs the corners in the direction of the first triangle, while Area ignores
  // direction.
  EXPECT_FALSE(turned.Contains({0.25f, 0.25f}));
  EXPECT_EQ(turned.Area(), 0.5f);
}

TEST(Triangulation, AddsToAGivenCollection) {
  // The collection already holds four points, so indexes of rings added later do not start at 0.
  IndexedTriangleCollection triangles = Triangulation::Triangulate(Box(20, 0, 1, 1));
  Ring frame = Box(0, 0, 10, 10);
  frame.InnerRings = {Box(2, 2, 3, 3), Ring()};
  frame.Normalise();
  const IndexedRing indexed = triangles.AddRings({frame}).at(0);
  // The first box takes indexes 0 to 3 and the frame 4 to 7, so the hole starts at 8. The empty
  // second hole is left out, hence one inner ring in the text.
  EXPECT_EQ(indexed.InnerRings.at(0).Indexes, (std::vector<int32_t>{8, 9, 10, 11}));
  EXPECT_EQ(indexed.ToString(), "4 + 1");
  EXPECT_EQ(indexed.GetRelation(triangles.Points), 100.0 / 400);

  Triangulation::Triangulate(indexed, triangles);
  EXPECT_EQ(triangles.Points.size(), 12u);
  // Counting the triangles over a point finds overlaps as well as gaps: exactly one is expected in
  // the older box and in the frame.
  auto coverings = [&](Point2D p) {
    return std::ranges::count_if(triangles, [&](const IndexedTriangle& t) { return t.Contains(p, triangles); });
  };
  EXPECT_EQ(coverings({20.1, 0.2}), 1);
  EXPECT_EQ(coverings({7.1, 8.3}), 1);
  EXPECT_EQ(coverings({2.5, 2.6}), 0) << "in the hole";
}

}  // namespace
}  // namespace tessor::Geom2D
