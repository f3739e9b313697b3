/*
 * Tests the tools that reshape outlines: growing and shrinking, cleaning short segments, splitting
 * into trapeziums and dividing into chords. Most cases compare an area or a point list with a
 * value that follows from simple geometry. For polygons moved by a distance, GeosPolygon serves as
 * an independent judge. Outlines that need more than a rectangle or an ellipse are written as text
 * and parsed by Path.
 */
#include <gtest/gtest.h>

#include "geometry/OutlineHelpers.h"
#include "geometry/shapes/Ellipse2D.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/Linearizer.h"
#include "geometry/shapes/tools/ShapeCleaner.h"
#include "geometry/shapes/tools/ShapeScaler.h"
#include "geometry/shapes/tools/TrapeziumMaker.h"
#include "math/GeosPolygon.h"

namespace tessor::Geom2D {
namespace {

TEST(ShapeScaler, MovesEverySideByTheDistance) {
  const std::vector<Float2> outlines[] = {
      {{0, 0}, {1000, 0}, {1000, 1000}, {0, 1000}},
      {{0, 0}, {1000, 0}, {500, 800}},
      {{0, 0}, {1000, 0}, {1000, 400}, {400, 400}, {400, 1000}, {0, 1000}},
      {{0, 0}, {900, 100}, {1200, 700}, {500, 500}, {100, 1100}},
  };
  for (const auto& outline : outlines) {
    const Area area = AreaTools::FromPolygonPoints(outline);
    // A positive distance grows the outline and a negative one shrinks it. The concave outlines
    // matter here, since their inner corners move the opposite way from the outer ones.
    for (double distance : {50, -50}) {
      const double expected = GeosPolygon(outline).Grown(distance).Area();
      EXPECT_NEAR(ShapeScaler::ScaleShapeProtected(area, distance).CalculateArea(), expected, 20) << distance;
      EXPECT_NEAR(ShapeTools::ScaleShape_(area, distance).CalculateArea(), expected, expected * 0.01) << distance;
    }
  }
}

TEST(ShapeScaler, ShrinksHolesOfWhatGrows) {
  Area frame(0, 0, 1000, 1000);
  // The hole leaves a frame 300 wide. Moving by 100 makes the square 1200 and the hole 200 wide,
  // and moving by -100 makes them 800 and 600. At -200 the hole would be 800 wide in a square of
  // 600, so nothing is left.
  frame.Subtract(Area(300, 300, 400, 400));
  for (const Area& grown : {ShapeScaler::ScaleShapeProtected(frame, 100), ShapeTools::ScaleShape_(frame, 100)})
    EXPECT_NEAR(grown.CalculateArea(), 1200 * 1200 - 200 * 200, 1);
  EXPECT_NEAR(ShapeScaler::ScaleShapeProtected(frame, -100).CalculateArea(), 800 * 800 - 600 * 600, 1);
  EXPECT_TRUE(ShapeScaler::ScaleShapeProtected(frame, -200).IsEmpty());
}

TEST(ShapeScaler, GrowsCurves) {
  const Area grown = ShapeScaler::ScaleShapeProtected(Area(Ellipse2D({0, 0}, 500)), 100);
  EXPECT_NEAR(grown.CalculateArea(), Area(Ellipse2D({0, 0}, 600)).CalculateArea(), 2000);
}

TEST(ShapeScaler, CutsLongCorners) {
  const Area wedge(Path("M 0 0 L 1000 0 L 1000 300 Z"));
  // The corner at the origin has about 16.7°. Its sides, moved by 10, meet 10 / sin(8.35°), about
  // 69, away from it, so the tip reaches x = -68. Passing true cuts the tip off near -15.
  EXPECT_LT(ShapeScaler::ScaleShapeProtected(wedge, 10).GetBounds().X, -60);
  EXPECT_NEAR(ShapeScaler::ScaleShapeProtected(wedge, 10, true).GetBounds().X, -15, 0.5);
  EXPECT_NEAR(ShapeScaler::ScaleShapeProtected(Area(0, 0, 100, 100), 10, true).CalculateArea(), 120 * 120, 0.1)
      << "a right angle stays";
}

TEST(ShapeScaler, SortsOutlinesByDepth) {
  std::vector<GeneralPath> squares;
  // The nested squares are given out of order, and the last square lies apart from them. It
  // therefore shares the outermost level with the square of inset 0.
  for (double inset : {20, 0, 10}) squares.emplace_back(Rectangle2D(inset, inset, 100 - 2 * inset, 100 - 2 * inset));
  squares.emplace_back(Rectangle2D(200, 0, 10, 10));
  const auto levels = ShapeTools::SortShapesByOrder(squares);
  ASSERT_EQ(levels.size(), 3u);
  EXPECT_EQ(levels[0].size(), 2u);
  EXPECT_EQ(levels[1].at(0).GetBounds().X, 10);
  EXPECT_EQ(levels[2].at(0).GetBounds().X, 20);
}

TEST(ShapeScaler, MovesPolylinesSideways) {
  // A positive distance moves the path to the right of its direction: the first side goes from y =
  // 0 to y = -1, the second from x = 10 to x = 11.
  const GeneralPath moved = ShapeTools::ScaleNonClosedPath(Path("M 0 0 L 10 0 L 10 10 L 20 10"), 1);
  EXPECT_EQ(moved.GetPointCoords(), (std::vector<double>{0, -1, 11, -1, 11, 10}));
  EXPECT_THROW(ShapeTools::ScaleNonClosedPath(GeneralPath(), 1), ArgumentError);
}

TEST(ShapeCleaner, LeavesSimpleOutlines) {
  const Area square(0, 0, 1000, 1000);
  for (bool isFull : {false, true}) EXPECT_TRUE(ShapeCleaner::Clean(square, 10, isFull).Equals(square));
  EXPECT_TRUE(ShapeCleaner::Clean(square, 10, false, 30).Equals(square));
}

TEST(ShapeCleaner, FillsCornersThatAreCutOff) {
  const Area square(0, 0, 1000, 1000);
  // Three segments between 39 and 64 long replace the corner at (1000, 1000). A full clean extends
  // the long sides until they meet there again. The light clean below still fills a corner cut by
  // a single segment.
  const GeneralPath bevel = Path("M 0 0 L 1000 0 L 1000 900 L 980 960 L 950 985 L 900 1000 L 0 1000 Z");
  EXPECT_TRUE(ShapeCleaner::Clean(bevel, 10, true).Equals(square));
  EXPECT_TRUE(ShapeCleaner::Clean(bevel, 10, false).Equals(Area(bevel))) << "too large for a light clean";
  EXPECT_TRUE(ShapeCleaner::Clean(Path("M 0 0 L 1000 0 L 1000 950 L 950 1000 L 0 1000 Z"), 10, false).Equals(square));
  EXPECT_TRUE(ShapeCleaner::Clean(Path("M 0 0 L 300 0 L 300 300 Z"), 10, true).Equals(Area(0, 0, 300, 300)))
      << "nothing but short segments";
}

TEST(ShapeCleaner, ReplacesShortSegmentsByChords) {
  const Area circle(Ellipse2D({0, 0}, 500));
  const Area rough = ShapeCleaner::Clean(circle, 200, false, 150);
  // A circumference of about 3142 takes some 21 chords of 150, plus the start and the closing. A
  // polygon of 21 sides still covers about 98.5 % of the circle.
  EXPECT_LT(GeneralPath(rough).GetPointTypes().size(), 26u);
  EXPECT_GT(rough.CalculateArea(), circle.CalculateArea() * 0.97);
  EXPECT_FALSE(ShapeCleaner::Clean(Area(0, 0, 50, 50), 200, false, 150).IsEmpty()) << "smaller than a chord";
}

TEST(TrapeziumMaker, CutsAtTheHeightOfEachCorner) {
  struct Case {
    const char* Outline;
    std::vector<double> Areas;
  };
  // Pieces come by height and then from left to right. The last outline has corners at 0, 10 and
  // 20: the lower band is 40 · 10, and the notch divides the upper one into 20 · 10 and 10 · 10.
  // The second triangle is cut at y = 5, where its tip lies.
  for (const auto& [outline, areas] : std::initializer_list<Case>{
           {"M 0 0 L 10 0 L 10 10 L 0 10 Z", {100}},
           {"M 0 0 L 10 0 L 5 10 Z", {50}},
           {"M 0 0 L 10 5 L 0 10 Z", {25, 25}},
           {"M 0 0 L 40 0 L 40 20 L 30 20 L 30 10 L 20 10 L 20 20 L 0 20 Z", {400, 200, 100}},
       }) {
    const std::vector<Area> pieces = TrapeziumMaker::Split(Area(Path(outline)));
    ASSERT_EQ(pieces.size(), areas.size()) << outline;
    for (size_t i = 0; i < areas.size(); ++i) EXPECT_NEAR(pieces[i].CalculateArea(), areas[i], 1e-3) << outline;
  }
  EXPECT_TRUE(TrapeziumMaker::Split(Area()).empty());
}

TEST(Trapezium, SpansTheCornersAtTwoHeights) {
  const GeneralPath shape = Path("M 0 0 L 10 0 L 7 5 L 3 5 Z");
  // The corners at y = 5 are close enough to 5.0009 to be accepted, and they take over that
  // height. "Top" is the side with the smaller y. No corner lies near 6, so there is no trapezium.
  const auto trapezium = Trapezium::FromShape(shape, 0, 5.0009);
  ASSERT_TRUE(trapezium);
  EXPECT_EQ(trapezium->TopRightPt(), Point2D(10, 0));
  EXPECT_EQ(trapezium->BottomLeftPt(), Point2D(3, 5.0009));
  EXPECT_FALSE(Trapezium::FromShape(shape, 0, 6));
}

TEST(Linearizer, WalksInChordsOfOneLength) {
  const Point2DCollection line{{0, 0}, {100, 0}};
  // A rest of 10 becomes a short chord of its own, as with length 30 below, but a rest of 0.5
  // makes the last chord 45.5 long.
  EXPECT_EQ(Linearizer::Make(25.0, line), (Point2DCollection{{0, 0}, {25, 0}, {50, 0}, {75, 0}, {100, 0}}));
  EXPECT_EQ(Linearizer::Make(30.0, line), (Point2DCollection{{0, 0}, {30, 0}, {60, 0}, {90, 0}, {100, 0}}));
  EXPECT_EQ(Linearizer::Make(45.0, Point2DCollection{{0, 0}, {90.5, 0}}),
            (Point2DCollection{{0, 0}, {45, 0}, {90.5, 0}}))
      << "a small rest goes to the last chord";
  for (double length : {0.0, -1.0, std::nan("")}) EXPECT_THROW(Linearizer::Make(length, line), ArgumentError);
}

TEST(Linearizer, DividesOutlinesEvenly) {
  // The first argument counts points, not parts: five points make four parts of 25.
  EXPECT_EQ(Linearizer::GetPartLength(5, Point2DCollection{{0, 0}, {100, 0}}), 25);
  EXPECT_EQ(Linearizer::GetPartLength(5, Point2DCollection{{3, 3}, {3, 3}}), 0);

  // An integer asks for a number of points, whereas a double as in the test above is a chord
  // length. The seventh point closes the ring, and the side of a regular hexagon equals the
  // radius.
  const Point2DCollection hexagon = Linearizer::Make(7, Ellipse2D({0, 0}, 500));
  ASSERT_EQ(hexagon.size(), 7u);
  for (size_t i = 1; i < hexagon.size(); ++i) EXPECT_NEAR(hexagon[i].Distance(hexagon[i - 1]), 500, 1);
}

TEST(ShapeScaler, GivesTheSameOutlineInEveryPlace) {
  // The ends of the ellipse have a radius of curvature of 200² / 500 = 80. Moved inwards by 150,
  // they fold over themselves, and clearing that up must not depend on the size of the
  // coordinates.
  for (double distance : {50, -150}) {
    auto areaAt = [&](double place) {
      return ShapeScaler::ScaleShapeProtected(Area(Ellipse2D(place, place, 1000, 400)), distance).CalculateArea();
    };
    EXPECT_NEAR(areaAt(5000), areaAt(0), 10) << distance;
  }
}

TEST(ShapeCleaner, ReportsEachRunThatItResamples) {
  testing::internal::CaptureStdout();
  // The three segments between (300, 500) and (290, 490) are about 5.4, 5 and 4.5 long, all below
  // the limit of 6. They form one run and so give one message.
  ShapeCleaner::Clean(Path("M 0 0 L 500 0 L 500 500 L 300 500 L 298 495 L 294 492 L 290 490 L 0 490 Z"), 10, false, 6);
  EXPECT_EQ(testing::internal::GetCapturedStdout(), "CorrectSegmentationForGroup. Segments to correct: 3\n");
}

}  // namespace
}  // namespace tessor::Geom2D
