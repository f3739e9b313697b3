// Areas of random outlines. MORE_SEEDS=100 in the environment tries a hundred times as many.
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "geometry/Point2DCollection.h"
#include "geometry/Triangulation.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/Ellipse2D.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/GeosPolygon.h"

namespace tessor::Geom2D {
namespace {

struct Operation {
  const char* Name;
  void (Area::*Apply)(const Area&);
  GeosPolygon (GeosPolygon::*Judge)(const GeosPolygon&) const;
  bool OnlyA, OnlyB, Both;  // what belongs to the result
};
const Operation Operations[] = {
    {"Add", &Area::Add, &GeosPolygon::Union, true, true, true},
    {"Subtract", &Area::Subtract, &GeosPolygon::Difference, true, false, false},
    {"Intersect", &Area::Intersect, &GeosPolygon::Intersection, false, false, true},
    {"ExclusiveOr", &Area::ExclusiveOr, &GeosPolygon::SymmetricDifference, true, true, false},
};

Area Combine(Area a, const Operation& operation, const Area& b) {
  (a.*operation.Apply)(b);
  return a;
}

// Corners on a coarse grid, so that polygons share corners and edges; sorted around a point so that edges don't cross.
GeneralPath DrawOnGrid(std::mt19937& random) {
  Point2DCollection points;
  std::vector<double> angles;
  while (points.size() < 3 || random() % 8 != 0) {
    Point2D p(random() % 11, random() % 11);
    double angle = std::atan2(p.Y - 5.1, p.X - 5.03);
    auto place = std::lower_bound(angles.begin(), angles.end(), angle - 1e-9);
    if (place != angles.end() && *place < angle + 1e-9) continue;
    points.insert(points.begin() + (place - angles.begin()), p);
    angles.insert(place, angle);
  }
  return GeneralPath(points);
}

// Corners anywhere in a room of 10 m; edges cross.
GeneralPath DrawAnywhere(std::mt19937& random) {
  std::uniform_real_distribution<float> coordinate(0, 10000);
  Point2DCollection points;
  for (int count = 3 + random() % 10; count > 0; --count) points.Add(coordinate(random), coordinate(random));
  return GeneralPath(points);
}

GeneralPath DrawSegments(std::mt19937& random, int lowest, int places, int step) {
  GeneralPath path(PathIteratorWindRule::EvenOdd);
  double coords[6];
  auto add = [&](PathIteratorSeg kind) {
    for (double& value : coords) value = lowest + int(random() % places) * step;
    path.Add(kind, coords);
  };
  add(PathIteratorSeg::MoveTo);
  for (int count = 2 + random() % 4; count > 0; --count) add(PathIteratorSeg(1 + random() % 3));
  path.ClosePath();
  return path;
}

// Lines and curves between whole millimetres, which cross.
GeneralPath DrawCurves(std::mt19937& random) { return DrawSegments(random, 0, 200, 1); }

// Like DrawCurves, but on so coarse a grid around the origin that curves share ends and tangents.
GeneralPath DrawCurvesOnGrid(std::mt19937& random) { return DrawSegments(random, -300, 7, 100); }

// Ellipses and rectangles that touch, coincide and lie inside each other.
GeneralPath DrawFrames(std::mt19937& random) {
  GeneralPath path(random() % 2 ? PathIteratorWindRule::EvenOdd : PathIteratorWindRule::NonZero);
  auto steps = [&](int least) { return (least + random() % 6) * 333.3; };
  for (int count = 1 + random() % 3; count > 0; --count) {
    const double x = steps(0), y = steps(0), width = steps(1), height = random() % 2 ? width : steps(1);
    random() % 2 ? path.Append(Ellipse2D(x, y, width, height), false)
                 : path.Append(Rectangle2D(x, y, width, height), false);
  }
  return path;
}

GeosPolygon Judge(const GeneralPath& path) {
  return GeosPolygon::EvenOdd(RingTools::ShapeToRingCollection(path, 0.01).at(0).Points);
}

// What the rings enclose, if each hole is in the ring around it.
double AreaOf(const RingCollection& rings) {
  double area = 0;
  for (const Ring& ring : rings)
    area += AreaOf(ring.InnerRings) -
            RingTools::CalculateShapeArea(*RingTools::RingToGeneralPath(ring).GetPathIterator(nullptr));
  return area;
}

double CoveredArea(const IndexedTriangleCollection& triangles) {
  const std::vector<Point2D>& points = triangles.Points;
  double area = 0;
  for (const auto& [p1, p2, p3] : triangles) area += RingTools::AreaBy3Points(points[p1], points[p2], points[p3]);
  return area;
}

double SizeOf(const GeneralPath& a, const GeneralPath& b) {
  const Rectangle2D first = a.GetBounds(), second = b.GetBounds();
  return std::max({first.Width, first.Height, second.Width, second.Height});
}

// The point is offset so that it lies on none of the grids that the outlines use.
Point2D RandomPointIn(const Rectangle2D& box, std::mt19937& random) {
  const double x = box.X + box.Width * (random() % 9973) / 9973, y = box.Y + box.Height * (random() % 9967) / 9967;
  return {(float)(x + 0.0131), (float)(y + 0.0173)};
}

// Calls `check` with two random outlines for each seed, and stops at the first pair that fails.
void ForEachPair(GeneralPath (*draw)(std::mt19937&), int seeds, auto check) {
  if (const char* factor = std::getenv("MORE_SEEDS")) seeds *= std::atoi(factor);
  for (int seed = 0; seed < seeds && !testing::Test::HasFailure(); ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    const GeneralPath a = draw(random), b = draw(random);
    EXPECT_NO_THROW(check(a, b, random));
  }
}

// The tolerance is in mm².
void ExpectAgreementWithGeos(GeneralPath (*draw)(std::mt19937&), int seeds, double tolerance) {
  ForEachPair(draw, seeds, [&](const GeneralPath& pathA, const GeneralPath& pathB, std::mt19937& random) {
    const Area a(pathA), b(pathB);
    const GeosPolygon judgeA = Judge(pathA), judgeB = Judge(pathB);
    for (const Operation& operation : Operations) {
      SCOPED_TRACE(operation.Name);
      const Area result = Combine(a, operation, b);
      const GeosPolygon judge = (judgeA.*operation.Judge)(judgeB);
      ASSERT_NEAR(result.CalculateArea(), judge.Area(), tolerance);
      // Rings leave out points that are closer than 0.07 mm.
      ASSERT_NEAR(AreaOf(RingTools::ShapeToRings(result, 0.01)), judge.Area(), 0.14 * SizeOf(pathA, pathB));
      const Point2D point = RandomPointIn(pathA.GetBounds(), random);
      if (result.Contains(point) != judge.Contains({(float)point.X, (float)point.Y})) {
        ASSERT_LT(Area(result, 0.01).GetDistanceFromPoint(point), 0.1);
      }
    }
  });
}

TEST(RandomOutlinesAndGeos, AgreeOnAGrid) { ExpectAgreementWithGeos(DrawOnGrid, 500, 1e-6); }
TEST(RandomOutlinesAndGeos, AgreeAnywhere) { ExpectAgreementWithGeos(DrawAnywhere, 200, 1); }
TEST(RandomOutlinesAndGeos, AgreeWithCurves) { ExpectAgreementWithGeos(DrawCurves, 100, 10); }

// For each operation: the result is as large as the parts it consists of (which would fail if curves were flattened),
// it contains their points, and its triangles cover it.
void ExpectResultsOfTheirParts(const GeneralPath& pathA, const GeneralPath& pathB, std::mt19937& random) {
  const Area a(pathA), b(pathB);
  const double size = SizeOf(pathA, pathB), both = Combine(a, Operations[2], b).CalculateArea();
  const double onlyA = a.CalculateArea() - both, onlyB = b.CalculateArea() - both;
  for (const Operation& operation : Operations) {
    SCOPED_TRACE(operation.Name);
    const Area result = Combine(a, operation, b);
    ASSERT_NEAR(result.CalculateArea(), operation.OnlyA * onlyA + operation.OnlyB * onlyB + operation.Both * both,
                1e-8 * size * size);

    const Point2D point = RandomPointIn(pathA.GetBounds(), random);
    const bool inA = pathA.Contains(point), inB = pathB.Contains(point);
    if (result.Contains(point) != (inA && inB ? operation.Both : inA ? operation.OnlyA : inB && operation.OnlyB)) {
      ASSERT_LT(Area(result, 0.001).GetDistanceFromPoint(point), 0.01) << point.ToString();
    }

    // Where two flattened curves cross, a sliver has the wrong orientation. The triangles may or may not cover it.
    const double covered = CoveredArea(Triangulation::Triangulate(RingTools::ShapeToRings(result, 1)));
    ASSERT_GE(covered, RingTools::CalculateShapeArea(*result.GetPathIterator(nullptr, 1)) - 0.3 * size);
    ASSERT_LE(covered, Area(result, 1).CalculateArea() + 0.3 * size);
  }
}

TEST(RandomOutlines, OnAGridAddUp) { ForEachPair(DrawOnGrid, 3000, ExpectResultsOfTheirParts); }
TEST(RandomOutlines, OfFramesAddUp) { ForEachPair(DrawFrames, 1000, ExpectResultsOfTheirParts); }
TEST(RandomOutlines, WithCurvesAddUp) { ForEachPair(DrawCurves, 500, ExpectResultsOfTheirParts); }
TEST(RandomOutlines, WithTangentCurvesAddUp) { ForEachPair(DrawCurvesOnGrid, 500, ExpectResultsOfTheirParts); }

// An area that is rebuilt from its path is rounded, and then weaves in and out of the outline it was cut from.
TEST(RandomOutlines, ThatNearlyCoincideAddUp) {
  ForEachPair(DrawCurvesOnGrid, 100, [](const GeneralPath& a, const GeneralPath& b, std::mt19937& random) {
    ExpectResultsOfTheirParts(a, Combine(Area(a), Operations[2], Area(b)).ToGeneralPath(), random);
  });
}

}  // namespace
}  // namespace tessor::Geom2D
