// What shapes enclose, judged by the winding of their finely flattened outlines.
#include "geometry/Point2DCollection.h"
#include "geometry/shapes/Arc2D.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/Ellipse2D.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/Polygon.h"
#include "geometry/shapes/QuadCurve2D.h"
#include "geometry/shapes/Rectangle2D.h"
#include "geometry/shapes/RoundRectangle.h"
#include "math/vectors/Float2.h"

#include <gtest/gtest.h>

#include <random>

namespace tessor::Geom2D {
namespace {

// The ring of a shape with one subpath, in steps of less than half a unit.
Point2DCollection FineOutline(const Shape& shape) {
  Point2DCollection ring;
  auto lineTo = [&](Point2D end) {
    const Point2D start = ring.empty() ? end : ring.back();
    // One more step than twice the distance keeps each step under half a unit: a length of 3 gives
    // 7 steps of 0.43. For the very first point start equals end, and the single step adds the
    // point itself.
    const int steps = 1 + (int)(start.Distance(end) * 2);
    for (int i = 1; i <= steps; ++i) ring.push_back(start + Vector2D(start, end) * (double(i) / steps));
  };
  for (auto path = shape.GetPathIterator(nullptr, 0.001); !path->IsDone(); path->Next()) {
    // Two numbers are enough because a flattened path has no curves, only moves, lines and closes.
    double coords[2];
    if (path->CurrentSegment(coords) != PathIteratorSeg::Close) lineTo({coords[0], coords[1]});
  }
  // Closes the ring even if the path stays open, as an open arc does. The path must have given at
  // least one point, which the caller ensures by leaving out shapes with empty bounds.
  lineTo(ring.front());
  return ring;
}

bool IsWoundAround(const Point2DCollection& ring, const Point2D& p) {
  // Adds up the signed angles under which p sees the steps of the ring. They come to about 2 pi in
  // either direction if the ring goes round p once, and to about 0 if p is outside, so 3 separates
  // the two. Close to the ring the angles become unreliable, so callers keep a distance.
  double turn = 0;
  for (size_t i = 1; i < ring.size(); ++i) turn += (ring[i] - p).GetAngle(ring[i - 1] - p);
  return std::abs(turn) > 3;
}

void ExpectRightAnswers(const Shape& shape, std::mt19937& random) {
  if (shape.GetBounds().IsEmpty()) return;
  SCOPED_TRACE(GeneralPath(shape).ToString() + typeid(shape).name());
  const Point2DCollection ring = FineOutline(shape);
  std::uniform_int_distribution<int> coordinate(-10, 110), size(1, 40);
  for (int i = 0; i < 40; ++i) {
    // Whole numbers, to meet corners and ends often.
    const Point2D p(coordinate(random), coordinate(random));
    // The ring's points are less than 0.5 apart, so a point on the outline has one within about
    // 0.25. Beyond 0.3 the point is clearly off the outline, and the border rules of the
    // individual shapes do not matter.
    if (p.Distance(ring.GetNearestPointTo(p)) > 0.3) {
      ASSERT_EQ(shape.Contains(p), IsWoundAround(ring, p)) << p.ToString();
    }

    const Rectangle2D r(p.X, p.Y, size(random), size(random));
    // The two rectangles put a margin around the border of r. If the outline enters the larger one
    // but not the smaller, the answer is too close to call and nothing is asserted.
    Rectangle2D smaller = r, larger = r;
    smaller.Enlarge(-0.4);
    larger.Enlarge(0.4);
    auto isAnyIn = [&](const Rectangle2D& box) {
      return std::any_of(ring.begin(), ring.end(), [&](const Point2D& corner) { return box.Contains(corner); });
    };
    // An outline point well within r means that the border of the shape runs through r, so r meets
    // the shape but cannot lie inside it.
    if (isAnyIn(smaller)) {
      ASSERT_TRUE(shape.Intersects(r)) << r.ToString();
      ASSERT_FALSE(shape.Contains(r)) << r.ToString();
    } else if (!isAnyIn(larger)) {
      // The outline stays away from r, so r is entirely inside or entirely outside, and its centre
      // speaks for the whole rectangle.
      const bool isInside = IsWoundAround(ring, r.Center());
      ASSERT_EQ(shape.Intersects(r), isInside) << r.ToString();
      ASSERT_EQ(shape.Contains(r), isInside) << r.ToString();
    }
  }
}

TEST(ShapeRegion, IsWhatTheOutlineEncloses) {
  std::mt19937 random(11);
  std::uniform_int_distribution<int> coordinate(0, 100), angle(-8, 8);
  auto any = [&] { return (double)coordinate(random); };
  auto point = [&] { return Point2D(any(), any()); };
  for (int i = 0; i < 300; ++i) {
    SCOPED_TRACE(i);
    ExpectRightAnswers(QuadCurve2D(point(), point(), point()), random);
    const Arc2DType type = Arc2DType(i % 3);
    // The start is a multiple of 45 degrees, and the extent goes from -330 to 390, which covers
    // both directions and more than a full turn.
    ExpectRightAnswers(Arc2D(any() / 2, any() / 2, 50, 40, angle(random) * 45, 30 + angle(random) * 45, type), random);
    ExpectRightAnswers(Ellipse2D(point(), point()), random);
    ExpectRightAnswers(GeneralPath(Ellipse2D(point(), point())), random);
    ExpectRightAnswers(RoundRectangle(any() / 2, any() / 2, 40, 50, any(), -any()), random);
    const Float2 triangle[] = {{(float)any(), 0}, {100, (float)any()}, {(float)any(), 100}};
    ExpectRightAnswers(Polygon(triangle), random);
    const Point2D start = point(), end = point();
    const Vector2D side = Vector2D(start, end).Normal();  // on which both control points lie
    // With both control points on one side the curve does not cross its chord, so the outline
    // stays a single loop.
    ExpectRightAnswers(CubicCurve2D(start, start + side * 0.7, end + side * (any() / 100), end), random);
    // A failed ASSERT leaves only the helper, so the loop has to stop by itself.
    if (HasFatalFailure()) return;
  }
}

TEST(Ellipse2D, LeavesOutItsBorder) {
  const Ellipse2D ellipse(0, 0, 10, 4);
  EXPECT_FALSE(ellipse.Contains(10, 2));
  EXPECT_TRUE(ellipse.Contains(9.9, 2));
  EXPECT_TRUE(ellipse.Intersects(9, 1, 5, 2));
  // The corner nearest to the centre is (9.5, 0.5). It gives 0.9² + 0.75² = 1.37, which is more
  // than 1 and so outside the ellipse.
  EXPECT_FALSE(ellipse.Intersects(9.5, 0, 1, 0.5)) << "only in a corner of the frame";
  EXPECT_TRUE(Ellipse2D(0, 0, -1, 4).GetPathIterator(nullptr)->IsDone());
  EXPECT_EQ(Ellipse2D({0, 0}, 5).GetFrame(), Rectangle2D(-5, -5, 10, 10));
}

TEST(RoundRectangle, StartsOnItsLeftSide) {
  // The sign of the arc size is ignored, and 4 is the full width of the corner ellipse. Its radius
  // is 2, so the path starts at (0, 2).
  auto path = RoundRectangle(0, 0, 10, 10, -4, 4).GetPathIterator(nullptr);
  double c[6];
  path->CurrentSegment(c);
  EXPECT_EQ(Point2D(c[0], c[1]), Point2D(0, 2));
  path->Next();
  path->Next();
  path->CurrentSegment(c);
  // The corner runs from (0, 8) to (2, 10), and its control points lie 2 * 0.5522847 = 1.1045695
  // from those ends.
  EXPECT_TRUE(Point2D(c[0], c[1]).Equals({0, 9.1045695}, 1e-6));
  EXPECT_TRUE(Point2D(c[2], c[3]).Equals({0.8954305, 10}, 1e-6));
  EXPECT_EQ(Point2D(c[4], c[5]), Point2D(2, 10));
}

TEST(Polygon, OwnsOneSideOfASharedEdge) {
  const Float2 corners[] = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};
  Polygon square(corners);
  // Sides at the smaller x or y belong to the polygon, those at the larger do not. Squares that
  // share a side therefore never both claim a point on it.
  EXPECT_TRUE(square.Contains(0, 5));
  EXPECT_FALSE(square.Contains(10, 5));
  EXPECT_TRUE(square.Contains(5, 0));
  EXPECT_FALSE(square.Contains(5, 10));
  square.Translate(3, 4);
  square.AddPoint(-7, 9);
  EXPECT_EQ(square.GetBounds(), Rectangle2D(-7, 4, 20, 10));
  EXPECT_EQ(Polygon().GetBounds(), Rectangle2D());

  Polygon star;
  // Steps of 144 degrees visit the corners of a pentagon in star order. The outline goes round the
  // middle twice, which counts as outside, and round each tip once.
  for (int i = 0; i < 5; ++i) star.AddPoint(std::cos(i * 0.8 * M_PI), std::sin(i * 0.8 * M_PI));
  EXPECT_FALSE(star.Contains(0, 0)) << "covered twice";
  EXPECT_TRUE(star.Contains(0.8, 0));
}

}  // namespace
}  // namespace tessor::Geom2D
