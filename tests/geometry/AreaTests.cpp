#include "geometry/Point2DCollection.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/GeneralPath.h"

#include <gtest/gtest.h>

#include <random>

#include "geometry/OutlineHelpers.h"
#include "math/GeosPolygon.h"

namespace tessor::Geom2D {
namespace {

using Operation = void (Area::*)(const Area&);

Area Combined(Area a, Operation operation, const Area& b) {
  (a.*operation)(b);
  return a;
}

// Corners on a coarse grid, so that polygons share corners and edges; sorted around a point so that edges don't cross.
Point2DCollection RandomGridPolygon(std::mt19937& random) {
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
  return points;
}

// Corners anywhere in a room of 10 m, in single precision; its edges cross.
Point2DCollection RandomPolygon(std::mt19937& random) {
  std::uniform_real_distribution<float> coordinate(0, 10000);
  Point2DCollection points;
  for (int count = 3 + random() % 10; count > 0; --count) points.Add(coordinate(random), coordinate(random));
  return points;
}

TEST(Area, AgreesWithGeosOnRandomPolygons) {
  for (unsigned seed = 0; seed < 2000; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    auto draw = seed % 2 ? RandomPolygon : RandomGridPolygon;
    const double tolerance = seed % 2 ? 1 : 1e-6;
    Point2DCollection pointsA = draw(random), pointsB = draw(random);
    Area a{GeneralPath(pointsA)}, b{GeneralPath(pointsB)};
    GeosPolygon geosA = GeosPolygon::EvenOdd(pointsA), geosB = GeosPolygon::EvenOdd(pointsB);

    ASSERT_NEAR(MeasureArea(a), geosA.Area(), tolerance);
    ASSERT_NEAR(MeasureArea(Combined(a, &Area::Add, b)), geosA.Union(geosB).Area(), tolerance);
    ASSERT_NEAR(MeasureArea(Combined(a, &Area::Subtract, b)), geosA.Difference(geosB).Area(), tolerance);
    ASSERT_NEAR(MeasureArea(Combined(a, &Area::Intersect, b)), geosA.Intersection(geosB).Area(), tolerance);
  }
}

}  // namespace
}  // namespace tessor::Geom2D
