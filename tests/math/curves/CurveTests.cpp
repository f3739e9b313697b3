/*
 * Tests Bezier curves, the areas they enclose and the walls extruded from them. Results are
 * checked against independent ones: a second way of evaluating, dense sampling, closed formulas or
 * the GEOS library. Outer loops run clockwise with Y up and holes the other way, so the inside
 * lies to the right of a segment; the helpers for squares and discs keep that order, and the area
 * sums depend on it. Curved results are cut into chords before they are measured.
 */
#include <gtest/gtest.h>

#include <numbers>
#include <random>

#include "math/GeosPolygon.h"
#include "math/curves/AreaOperations.h"
#include "math/curves/BezierExtruder.h"
#include "math/curves/BezierTools.h"
#include "math/curves/FindBeziersIntersectionException.h"
#include "math/curves/FindRayBezierIntersectionException.h"
#include "math/primitives/LineSegment.h"

namespace tessor {
namespace {

using BezierTools::FindIntersections;

// Its speed is 3 - 6t + 6t², so its length is exactly 2, which the length and extrusion tests rely
// on. Its top is at y = 0.75.
const Ref<const IBezier> Arch = Bezier::Make({{0, 0}, {0, 1}, {1, 1}, {1, 0}});

// The closed forms are checked against de Casteljau's algorithm, and that against sums of Bernstein polynomials.
TEST(Bezier, EvaluatesEveryOrderTheSameWay) {
  for (float t : {0.0f, 0.25f, 0.5f, 1.0f}) {
    const NBezier same(Arch->GetControlPoints());
    EXPECT_TRUE(Arch->CalculatePoint(t).EpsilonEquals(same.CalculatePoint(t), 1e-6f));
    EXPECT_TRUE(Arch->CalculateTangent(t).EpsilonEquals(same.CalculateTangent(t), 1e-6f));
  }
  EXPECT_EQ(Arch->CalculatePoint(0.5f), Float2(0.5f, 0.75f));
  EXPECT_EQ(Bezier::Make({{0, 0}, {1, 2}, {2, 0}})->CalculatePoint(0.5f), Float2(1, 1));
  EXPECT_THROW(Bezier::Make({{3, 4}})->CalculateTangent(0), InvalidOperationError);
  EXPECT_THROW(Bezier::Make({}), ArgumentError);
}

TEST(Bezier, MeasuresItsLengthAndThatOfAParallel) {
  // The arch makes half a turn to the right, so each unit to the left adds pi.
  EXPECT_NEAR(NBezier(Arch->GetControlPoints()).CalculateLength(0.003f), 2, 1e-3);
  EXPECT_NEAR(NBezier(Arch->GetControlPoints(), -1).CalculateLength(0.003f), 2 + std::numbers::pi, 1e-2);
  // The first two control points coincide, so the derivative at t = 0 is zero and gives no normal
  // there. The curve is straight, so its parallel at 7 is still 5 long.
  EXPECT_NEAR(NBezier({{0, 0}, {0, 0}, {3, 4}}, 7).CalculateLength(0.3f), 5, 1e-3);
  EXPECT_THROW(NBezier({{0, 0}, {3, 4}}).CalculateLength(0), ArgumentError);
}

TEST(Bezier, PartsAreEqualWithinBothTolerances) {
  const auto line = Bezier::Make({{0, 0}, {100, 0}});
  // These parts end at t = 0.333 and 0.25, or x = 33.3 and 25. They differ by 0.083 in t and 8.3
  // in position, so a limit of 0.05 on t or of 5 on position is enough to tell them apart.
  const auto third = BezierTools::LinearizeStep(line, 3)[0], quarter = BezierTools::LinearizeStep(line, 4)[0];
  EXPECT_TRUE(third.EpsilonEquals(quarter, 0.1f, 10));
  EXPECT_FALSE(third.EpsilonEquals(quarter, 0.05f, 10));
  EXPECT_FALSE(third.EpsilonEquals(quarter, 0.1f, 5));
}

TEST(Bezier, AProblemWithARayTellsHowToMakeItAgain) {
  const FindRayBezierIntersectionException problem(0.5f, Bezier::Make({{0, 0}, {1, 2}}), {{3, 4}, {0, 1}});
  // The text is source that rebuilds the failing input. The digit after Make is the degree, one
  // less than the number of points.
  EXPECT_STREQ(problem.what(),
               "Algorithm problem exception occured. var epsilon = 0.5; "
               "var ray = new Ray<Float2>(new Float2(3f, 4f), new Float2(0f, 1f));\n"
               "var bezier = Bezier.Make1(new []{new Float2(0f, 0f), new Float2(1f, 2f), });\n");
}

TEST(Bezier, PartsRetraceTheCurve) {
  for (const auto& curve : {Arch, Bezier::Make({{0, 0}, {8, 0}}), Bezier::Make({{0, 0}, {1, 2}, {2, 0}})}) {
    // The split at 0.4 is widened by 0.1 both ways: the first part covers 0 to 0.5, the second 0.3
    // to 1, and they overlap in between.
    const auto [first, second] = curve->Subdivide(0.4f, 0.1f);
    const auto middle = BezierTools::Subdivide2(*curve, 0.25f, 0.75f);
    const auto inverted = BezierTools::Invert(*curve);
    for (float t : {0.0f, 0.3f, 1.0f}) {
      EXPECT_TRUE(first->CalculatePoint(t).EpsilonEquals(curve->CalculatePoint(t * 0.5f), 1e-5f));
      EXPECT_TRUE(second->CalculatePoint(t).EpsilonEquals(curve->CalculatePoint(0.3f + t * 0.7f), 1e-5f));
      EXPECT_TRUE(middle->CalculatePoint(t).EpsilonEquals(curve->CalculatePoint(0.25f + t * 0.5f), 1e-5f));
      EXPECT_TRUE(inverted->CalculatePoint(t).EpsilonEquals(curve->CalculatePoint(1 - t), 1e-5f));
    }
  }
  EXPECT_THROW(BezierTools::Subdivide2(*Arch, 0.5f, 0.4f), ArgumentError);
  EXPECT_EQ(BezierTools::Subdivide2(*Arch, 0, 0)->CalculatePoint(1), Float2(0, 0));
}

TEST(Bezier, WritesItsSource) {
  EXPECT_EQ(Bezier::ToSourceConstruction(*Bezier::Make({{0, 0}, {1, 2}})),
            "Bezier.Make1(new []{new Float2(0f, 0f), new Float2(1f, 2f), })");
}

TEST(BezierTools, FindsCrossings) {
  const auto rising = Bezier::Make({{0, 0}, {10, 10}}), falling = Bezier::Make({{0, 10}, {10, 0}});
  const auto crossings = FindIntersections(rising, falling, 0.01f);
  ASSERT_EQ(crossings.size(), 1u);
  // This is 1023/2048, the middle of the stretch from 511/1024 to 1/2, as repeated halving leaves
  // it, and not the exact 0.5. The comparison is exact, so a change in how the curves are divided
  // can move it.
  EXPECT_EQ(crossings[0].T1, 0.49951171875f);
  EXPECT_TRUE(crossings[0].CalculatePoint().EpsilonEquals({5, 5}, 0.01f));
  // A curve crossed with itself gives no crossings, while the two different lines below overlap
  // from x = 5 to 10, have endless points in common and throw.
  EXPECT_TRUE(FindIntersections(rising, rising, 0.01f).empty());
  EXPECT_EQ(FindIntersections(Arch, Bezier::Make({{-1, 0.5f}, {2, 0.5f}}), 0.001f).size(), 2u);

  const auto level = Bezier::Make({{0, 0}, {10, 0}}), along = Bezier::Make({{5, 0}, {15, 0}});
  EXPECT_THROW(FindIntersections(level, along, 0.001f), FindBeziersIntersectionException);
  EXPECT_THROW(FindIntersections(level, along, 0), ArgumentError);

  const auto hits = FindIntersections(level, Ray<Float2>{{5, -5}, {0, 1}}, 0.01f);
  ASSERT_EQ(hits.size(), 1u);
  EXPECT_NEAR(hits[0].T, 0.5f, 0.001f);
  EXPECT_TRUE(FindIntersections(level, Ray<Float2>{{5, -5}, {0, -1}}, 0.01f).empty());
}

TEST(BezierTools, FindsTheNearestPoint) {
  std::mt19937 random(7);
  std::uniform_real_distribution<float> coordinate(-10, 10);
  auto point = [&] { return Float2(coordinate(random), coordinate(random)); };
  for (int i = 0; i < 50; ++i) {
    const auto curve = Bezier::Make({point(), point(), point(), point()});
    const Float2 from = point();
    float least = 1000;
    for (int step = 0; step <= 10000; ++step)
      least = std::min(least, from.DistanceTo(curve->CalculatePoint(step / 10000.f)));
    EXPECT_LT(from.DistanceTo(BezierTools::FindNearestPoint(*curve, from, 0.01f)), least + 0.01f);
  }
}

TEST(BezierTools, MakesChords) {
  // Start and end coincide, so the chord of the whole curve has no length and no direction to
  // measure a width from. The curve must be split all the same.
  const auto closed = Bezier::Make({{0, 0}, {100, 100}, {-100, 100}, {0, 0}});
  for (const auto& curve : {Arch, closed}) {
    const auto parts = BezierTools::LinearizeMaxWidth(curve, 0.01f);
    EXPECT_GT(parts.size(), 2u);
    for (const auto& part : parts) {
      const Float2 middle = curve->CalculatePoint((part.StartT + part.EndT) / 2);
      EXPECT_LT(LineSegment(part.Start, part.End).DistanceTo(middle), 0.011f);
    }
  }
  EXPECT_EQ(BezierTools::LinearizeMaxWidth(Bezier::Make({{0, 0}, {9, 0}}), 0.01f).size(), 1u);
  // 8 / 1.1 is 7.3, rounded up to 8 so that no part is longer than asked.
  EXPECT_EQ(BezierTools::LinearizeEven(Bezier::Make({{0, 0}, {8, 0}}), 1.1f).size(), 8u);
  EXPECT_EQ(BezierTools::LinearizeStep(Arch, 4).at(2).StartT, 0.5f);
  // The width spans the control points, from 1 above the base line to 2 below it. The curve stays
  // within them, so this is an upper bound.
  EXPECT_EQ(BezierTools::GetWidth(*Bezier::Make({{0, 0}, {0, 1}, {1, -2}, {1, 0}})), 3);
}

// Takes the points in the order given and doesn't turn them round, so the caller must list them
// clockwise.
Shapes2::Area Clockwise(std::vector<Float2> points) { return Shapes2::Area(Bezier::MakePolygon(points)); }

Shapes2::Area Moved(const Shapes2::Area& area, Float2 by) {
  return Shapes2::Transform(area, [by](const Float2& point) { return point + by; });
}

Shapes2::Area Square(float size) { return Clockwise({{0, 0}, {0, size}, {size, size}, {size, 0}}); }

// Four cubic quarters, clockwise from the top. With handles of 0.5523 r the middle of the first
// lies at (3 * 0.5523 + 4) / 8 = 0.70711 r on both axes, within about 0.00001 r of the true
// circle, far below the tolerances on its area.
Shapes2::Area Disc(float r) {
  const float k = 0.5523f * r;
  return Shapes2::Area(
      {Bezier::Make({{0, r}, {k, r}, {r, k}, {r, 0}}), Bezier::Make({{r, 0}, {r, -k}, {k, -r}, {0, -r}}),
       Bezier::Make({{0, -r}, {-k, -r}, {-r, -k}, {-r, 0}}), Bezier::Make({{-r, 0}, {-r, k}, {-k, r}, {0, r}})});
}

// Sums the shoelace terms of each region's chords. End comes before Start in the cross product, so
// clockwise outlines count as positive: a 10 by 10 square at the origin gets 50 + 50 = 100 from
// its top and right sides. A region wound the wrong way would lower the sum. Split must find one
// piece in each region, so that joined regions can't hide behind a right total.
double CommonArea(const Shapes2::Area& a, const Shapes2::Area& b) {
  double area = 0;
  for (const Shapes2::Area& region : Shapes2::Intersection(a, b, 0.01f)) {
    EXPECT_EQ(Shapes2::Split(region, 0).size(), 1u);
    for (const auto& curve : region.GetSegments())
      for (const auto& chord : BezierTools::LinearizeMaxWidth(curve, 0.001f))
        area += Float2::ScalarCross(chord.End, chord.Start) / 2;
  }
  return area;
}

// On a small grid, many triangles have a corner or a stretch of a side in common.
TEST(CurveArea, IntersectsLikeGeosWhereOutlinesTouch) {
  std::mt19937 random(5);
  auto triangle = [&] {
    for (;;) {
      std::vector<Float2> points(3);
      for (Float2& point : points) point = {float(random() % 5) * 7.3f, float(random() % 5) * 7.3f};
      // This is twice the signed area. The smallest triangle on the grid has 7.3 * 7.3 = 53.3, so
      // -1 turns away counter-clockwise triangles and, whatever the rounding, points in a line.
      if (Float2::ScalarCross(points[1] - points[0], points[2] - points[0]) < -1) return points;
    }
  };
  for (int i = 0; i < 400; ++i) {
    const std::vector<Float2> a = triangle(), b = triangle();
    ASSERT_NEAR(CommonArea(Clockwise(a), Clockwise(b)), GeosPolygon(a).Intersection(GeosPolygon(b)).Area(), 0.1) << i;
  }
}

TEST(CurveArea, IntersectsCurvedOutlines) {
  const Shapes2::Area disc = Disc(5);
  const double whole = 25 * std::numbers::pi;
  EXPECT_NEAR(CommonArea(disc, disc), whole, 0.2);
  // The square starts at the centre of the disc and is wider than its radius, so it covers one
  // quarter.
  EXPECT_NEAR(CommonArea(disc, Square(9)), whole / 4, 0.1);
  EXPECT_NEAR(CommonArea(Square(10), Moved(disc, {5, 5})), whole, 0.2) << "touches all sides from within";
  // The centres are 5 apart, the same as the radius, for which the lens measures r²(2π/3 - √3/2),
  // about 30.7.
  EXPECT_NEAR(CommonArea(disc, Moved(disc, {3, 4})), 25 * (2 * std::numbers::pi / 3 - std::sqrt(0.75)), 0.1)
      << "a lens";
  EXPECT_TRUE(Shapes2::Intersection(disc, Moved(disc, {10, 0}), 0.01f).empty());
  EXPECT_TRUE(Shapes2::Intersection(disc, Shapes2::Invert(disc, 0.01f), 0.01f).empty());
}

TEST(CurveArea, IsPushedOffAnotherTheShortestWay) {
  const Shapes2::Area diamond = Clockwise({{0, 5}, {5, 0}, {0, -5}, {-5, 0}});
  // Push is how far Moving must go to leave Static. The small square inside has 3 to go down, but
  // 6 to either side and 9 up. The diamonds lack 2 in |x| + |y|, hence (1, 1). The discs' centres
  // are 1 apart and must be 2.
  const struct {
    const char* Name;
    Shapes2::Area Moving, Static;
    Float2 Push;
  } cases[] = {
      {"apart", Moved(Square(10), {20, 0}), Square(10), {0, 0}},
      {"only the boxes overlap", Moved(diamond, {6, 6}), diamond, {0, 0}},
      {"hardly overlapping", Moved(Square(10), {9.95f, 0}), Square(10), {0, 0}},
      {"common sides", Moved(Square(10), {7, 0}), Square(10), {3, 0}},
      {"wholly inside", Moved(Square(2), {4, 1}), Square(10), {0, -3}},
      {"slanted sides", Moved(diamond, {4, 4}), diamond, {1, 1}},
      {"discs", Moved(Disc(1), {-0.6f, 0.8f}), Disc(1), {-0.6f, 0.8f}},
  };
  for (const auto& [name, moving, fixed, expected] : cases) {
    const Float2 push = Shapes2::CalculateIntersectionAvoidDirection(moving, fixed, 0.01f);
    EXPECT_NEAR(push.Length(), expected.Length(), 0.04f) << name;
    // The allowed error shrinks with the push, so an expected zero demands exactly zero; the
    // overlap of 0.05 must be ignored altogether.
    EXPECT_LE(push.DistanceTo(expected), 0.2f * expected.Length()) << name << push.ToString();
  }
}

TEST(CurveArea, IsDrawnWithAPen) {
  Shapes2::AreaBuilder builder;
  EXPECT_THROW(builder.LineTo({1, 1}), InvalidOperationError);
  EXPECT_TRUE(Shapes2::GetBounds(builder.Build()) == BoundingBoxN<Float2>());
  builder.MoveTo({0, 0});
  // Closing at once adds no segment, and drawing can go on from there. The three segments counted
  // below are the cubic, the quadratic and the closing line from (1, 0) to (0, 0).
  builder.Close();
  builder.CubicTo({0, 4}, {4, 4}, {4, 0});
  builder.QuadraticTo({2, -2}, {1, 0});
  builder.Close();
  EXPECT_EQ(builder.Build().GetSegments().size(), 3u);
  // Bounds come from the control points: the cubic rises just to y = 3, yet the box reaches 4.
  EXPECT_TRUE(Shapes2::GetBounds(builder.Build()) == BoundingBoxN<Float2>({0, -2}, {4, 4}));
  builder.MoveTo({0, 0});
  EXPECT_THROW(builder.LineTo({1, 1}), InvalidOperationError);
}

TEST(CurveArea, KnowsItsInside) {
  std::vector<Ref<const IBezier>> loops = Clockwise({{0, 0}, {0, 10}, {10, 10}, {10, 0}}).GetSegments();
  // Counter-clockwise, against the outer square, so the inner one is a hole and (5, 5) is outside.
  for (const auto& side : Bezier::MakePolygon(std::vector<Float2>{{4, 4}, {6, 4}, {6, 6}, {4, 6}}))
    loops.push_back(side);
  const Shapes2::Area frame(loops), outside = Shapes2::Invert(frame, 0.01f);
  for (const auto& [point, isInside] : std::initializer_list<std::pair<Float2, bool>>{
           {{1, 1}, true}, {{5, 5}, false}, {{11, 5}, false}, {{3, 5}, true}}) {
    EXPECT_EQ(Shapes2::Contains(frame, point, 0.01f), isInside) << point.ToString();
    EXPECT_EQ(Shapes2::Contains(outside, point, 0.01f), !isInside) << point.ToString();
  }
  // Without its last side the hole is no closed loop, which must be an error instead of a wrong
  // answer.
  loops.pop_back();
  EXPECT_THROW(Shapes2::Contains(Shapes2::Area(loops), {1, 1}, 0.01f), InvalidOperationError);
}

TEST(CurveArea, IntersectsLikeGeos) {
  const std::vector<Float2> square{{0, 0}, {0, 10}, {10, 10}, {10, 0}};
  // In order: one over a corner, one wholly inside, one slanting across, one apart, and a diamond
  // that cuts a triangle of 2 off each corner, leaving 92.
  const std::vector<Float2> others[] = {
      {{5, 5}, {5, 15}, {15, 15}, {15, 5}}, {{3, 3}, {3, 6}, {6, 6}, {6, 3}},     {{-5, 3}, {-4, 7}, {16, 6}, {15, 2}},
      {{20, 20}, {20, 30}, {30, 30}},       {{5, -3}, {-3, 5}, {5, 13}, {13, 5}},
  };
  for (const auto& other : others) {
    double area = 0;
    for (const Shapes2::Area& region : Shapes2::Intersection(Clockwise(square), Clockwise(other), 0.01f)) {
      area += GeosPolygon(BezierTools::EnumerateVertices(region.GetSegments())).Area();
    }
    EXPECT_NEAR(area, GeosPolygon(square).Intersection(GeosPolygon(other)).Area(), 0.5) << other[0].ToString();
  }
}

TEST(BezierExtruder, WallsMeasurePerimeterTimesHeight) {
  const Shapes2::Area triangle = Clockwise({{0, 0}, {0, 3000}, {4000, 0}});
  // The curve over this chord of 1000 is 2000 long.
  const Shapes2::Area apse(
      {Bezier::Make({{0, 0}, {0, 1000}, {1000, 1000}, {1000, 0}}), Bezier::Make({{1000, 0}, {0, 0}})});
  const CoordinateSpace2d slope(Float3(100, 200, 300), Float3(0.6f, 0, 0.8f), Float3::UnitY());
  for (const auto& [area, perimeter] : {std::pair(triangle, 12000), std::pair(apse, 3000)})
    for (const CoordinateSpace2d& space : {CoordinateSpace2d(), slope}) {
      // The sum holds walls alone: a cap on the triangle would add 6,000,000 / 2000 = 3000 to the
      // result. The slope's axes are perpendicular unit vectors, so placing the outline on it
      // changes no area.
      const TriangleMesh mesh = BezierExtruder::Extrude(area, space, 0.1f, 500, 2500);
      double walls = 0;
      for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
        const auto [a, b, c] = TriangleAt(mesh.Indices, i, mesh.Points.size());
        walls += Float3::Cross(mesh.Points[b] - mesh.Points[a], mesh.Points[c] - mesh.Points[a]).Length() / 2;
      }
      EXPECT_NEAR(walls / 2000, perimeter, 0.2);
    }
}

TEST(BezierExtruder, BuildsWallsThatFaceTheirNormals) {
  const Shapes2::Area area = Clockwise({{0, 0}, {0, 10}, {10, 10}, {10, 0}});
  const TriangleMesh mesh = BezierExtruder::Extrude(area, {}, 0.1f, 0, 2500);
  // Four walls with four points each. Neighbours share none at a corner, as each wall needs its
  // own normal there.
  ASSERT_EQ(mesh.Points.size(), 16u);
  EXPECT_EQ(mesh.Bounds().Maximum, Float3(10, 10, 2500));
  for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
    const auto [a, b, c] = TriangleAt(mesh.Indices, i, mesh.Points.size());
    const Float3 face = Float3::Cross(mesh.Points[b] - mesh.Points[a], mesh.Points[c] - mesh.Points[a]);
    EXPECT_GT(Float3::Dot(face, mesh.Normals[a]), 0);
  }
  const Plane floor = CoordinateSpace2d().ToPlane();
  EXPECT_THROW(BezierExtruder::Extrude(area, {}, 0.1f, Float3::UnitX(), floor, floor), ArgumentError);
  EXPECT_TRUE(BezierExtruder::Extrude(Shapes2::Area(), {}, 0.1f, 0, 2500).IsEmpty());
}

TEST(Bezier, SplitsAListOfControlPoints) {
  const NBezier arch({{0, 0}, {1, 2}, {2, 0}});
  // De Casteljau's midpoints are (0.5, 1) and (1.5, 1), and the midpoint of those, (1, 1), belongs
  // to both halves.
  EXPECT_EQ(arch.Subdivide(0.5f, true).GetControlPoints(), (NBezier::Points{{0, 0}, {0.5f, 1}, {1, 1}}));
  EXPECT_EQ(arch.Subdivide(0.5f, false).GetControlPoints(), (NBezier::Points{{1, 1}, {1.5f, 1}, {2, 0}}));
  // At its top the curve runs along +X, and a positive offset goes to its right: 1 - 0.25 = 0.75.
  EXPECT_EQ(NBezier::CalculatePoint(arch.GetControlPoints(), 0.5f, 0.25f), Float2(1, 0.75f));
  EXPECT_THROW(Bezier::Make3(arch.GetControlPoints()), IndexOutOfRangeError);
}

TEST(BezierTools, ChecksAndDescribesItsResults) {
  const auto line = Bezier::Make1({{0, 0}, {3, 0}});
  // The parameters give (0, 0) and (1.5, 0), which are 1.5 apart, so a limit of 1.5 includes its
  // bound.
  const BezierTools::BezierIntersection apart{line, line, 0, 0.5f};
  EXPECT_NO_THROW(apart.AssertEpsilon(1.5f));
  EXPECT_THROW(apart.AssertEpsilon(1), InvalidOperationError);
  EXPECT_EQ(BezierTools::LinearizeStep(line, 3).at(0).ToString(), "[ 0 ; 0.333 ]: X:0 Y:0 : X:1 Y:0");
}

}  // namespace
}  // namespace tessor
