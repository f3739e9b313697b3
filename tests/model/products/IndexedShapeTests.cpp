/*
 * Checks the text form of outlines, a list of points and a list of indices parted by a semicolon.
 * Shapes are written, parsed back, turned into paths or areas and transformed. The general form
 * puts y before x, while the whole-number form puts x first.
 */
#include "model/products/IndexedShape.h"

#include <gtest/gtest.h>

#include "geometry/Point2DCollection.h"
#include "geometry/shapes/Ellipse2D.h"
#include "math/vectors/Angle.h"

namespace tessor {
namespace {

TEST(IndexedShape, WritesAndReadsOutlines) {
  const Geom2D::GeneralPath square(Geom2D::Point2DCollection{{0, 0}, {1, 0}, {1, 1}, {0, 1}});
  // The point (1, 0) is written as "0 1", and -1 ends the outline.
  EXPECT_EQ(IndexedShape::FromShape(square).ToString(), "0 0,0 1,1 1,1 0;0,1,2,3,-1");

  Area ring(Geom2D::Ellipse2D(100, 200, 900, 400));
  ring.Subtract(Area(300, 300, 100.125, 50));
  const std::string text = IndexedShape::FromShape(ring).ToString();
  const std::optional<IndexedShape> read = IndexedShape::TryParseFromString(text);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->ToString(), text);
  EXPECT_LT(Area::Compare(read->GetArea(), ring), 10) << "mm² lost by rounding";
}

TEST(IndexedShape, WritesShortNumbers) {
  IndexedShape shape;
  shape.Coords = {{1234.5f, -0.25f}, {0.12345f, -0.0001f}, {1e6f, 100}};
  shape.CoordIndex = {0};
  // Numbers keep at most three decimals and no exponent; -0.0001 becomes 0 without a sign.
  EXPECT_EQ(shape.ToString(), "-0.25 1234.5,0 0.123,100 1000000;0");
  EXPECT_EQ(IndexedShape().ToString(), "");
}

TEST(IndexedShape, RefusesMalformedTexts) {
  for (const char* text : {"", "1 2,3 4", "1 2;5", "1 2;0,x", "1 2;0;0", "1 2;-3", "1 2;0,,1"})
    EXPECT_FALSE(IndexedShape::TryParseFromString(text)) << text;
  EXPECT_EQ(IndexedShape::TryParseFromString(" 1  2 ;0")->Coords, (std::vector<Float2>{{2, 1}}));
  // These indices are in range, so parsing succeeds. That they make no outline only shows when the
  // path is built.
  for (const char* text : {"0 0,0 1,1 1,1 0,2 2;0,4", "0 0,0 1;1,0"})
    EXPECT_THROW(IndexedShape::TryParseFromString(text)->GetPath(), InvalidOperationError) << text;
}

TEST(IndexedShape, IsFittedIntoABox) {
  const IndexedShape shape = IndexedShape::FromShape(Geom2D::Rectangle2D(10, 20, 30, 40));
  // The turn gives x -60 to -20 and y 10 to 40, the shift 0 to 40 and 0 to 30, the scaling 0 to 20
  // and 0 to 60. Another order would give another box.
  const IndexedShape fitted = shape.Rotate(Angle::FromDegrees(90)).Translate({60, -10}).Scale({0.5f, 2});
  EXPECT_EQ(fitted.GetArea().GetBounds(), Geom2D::Rectangle2D(0, 0, 20, 60));
  EXPECT_EQ(shape.GetArea().GetBounds(), Geom2D::Rectangle2D(10, 20, 30, 40));
}

TEST(IndexedShape, ReadsClosedOutlinesOfWholeNumbersWithXFirst) {
  EXPECT_EQ(IndexedShape::TryParseFromIntString("0 0,5 -1,5 7;0,1,2,-1")->Coords,
            (std::vector<Float2>{{0, 0}, {5, -1}, {5, 7}}));
  // An outline here must end with -1, so "1 2;0" is refused although the general form accepts such
  // a text.
  for (const char* text : {"", "1 2;", "1 2;0", "1.5 2;0,-1", "1 40000;0,-1", "1 2;1,-1"})
    EXPECT_FALSE(IndexedShape::TryParseFromIntString(text)) << text;
}

}  // namespace
}  // namespace tessor
