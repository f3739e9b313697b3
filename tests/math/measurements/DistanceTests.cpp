/*
 * Checks the unit arithmetic of lengths and of the points made from them. Most values are built
 * from millimetres and compared exactly. Where angles are involved, a small tolerance takes up the
 * rounding of float.
 */
#include <gtest/gtest.h>

#include "math/measurements/Distance3.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

Distance MM(float value) { return Distance::FromMM(value); }

TEST(Distance, ConvertsUnits) {
  EXPECT_EQ(Distance::FromInches(1).ToMM(), 25.4f);
  EXPECT_EQ(Distance::FromM(2.5f).ToCM(), 250);
  EXPECT_EQ((MM(2000) * MM(1250)).ToSquareM(), 2.5f);
  // The number stands for square millimetres here: 2.5 m², or about 26.9 square feet.
  EXPECT_NEAR(MM(2500000).ToSquareFoot(), 26.91f, 0.01f);
  EXPECT_EQ(MM(7) / 2, MM(3.5f));
  EXPECT_EQ(MM(7) / MM(2), 3.5f);
}

TEST(Distance, RoundsToPowersOfTen) {
  const struct {
    // Ties go to the even neighbour at a precision of 1, 12.5 to 12 and 13.5 to 14, but 50 at 100
    // goes up. 3e12 / 10 is beyond a 32-bit integer, and the length must still come through
    // unchanged.
    float Length, Precision, Rounded;
  } cases[] = {
      {1234.56f, 10, 1230}, {1235, 10, 1240}, {1249.99f, 100, 1200}, {-1236, 10, -1240}, {12.345f, 0.1f, 12.3f},
      {12.5f, 1, 12},       {13.5f, 1, 14},   {49, 100, 0},          {50, 100, 100},     {12.3456f, 0.001f, 12.346f},
      {3e12f, 10, 3e12f},   {1234, 1e12f, 0},
  };
  for (auto& c : cases) EXPECT_EQ(MM(c.Length).Round(MM(c.Precision)), MM(c.Rounded)) << c.Length;
  // A precision must be a positive power of ten; NaN is refused too.
  for (float precision : {5.0f, 0.5f, 0.0f, -1.0f, std::nanf("")})
    EXPECT_THROW(MM(1).Round(MM(precision)), ArgumentError) << precision;
}

TEST(Distance, TextsShowMillimetres) {
  EXPECT_EQ(MM(1234.5f).ToString(), "1234.5 mm");
  EXPECT_EQ(Distance2::FromMM(1.5f, 2).ToString(), "X: 1.5 mm, Y: 2 mm");
  EXPECT_EQ(Distance3::FromMM(1, 2, 3).ToString(), "X: 1 mm, Y: 2 mm, Z: 3 mm");
}

TEST(Distance2, MeasuresAndTurnsPoints) {
  Distance2 point = Distance2::FromMM(3, 4);
  EXPECT_EQ(point.DistanceTo(Distance2::Zero), MM(5));
  EXPECT_EQ(Distance2::Zero.DirectionTo(point), Float2(0.6f, 0.8f));
  // There is no direction from a point to itself; the result is zero, not NaN.
  EXPECT_EQ(point.DirectionTo(point), Float2(0, 0));
  EXPECT_TRUE(Distance2::InDirection(Angle::FromDegrees(90), MM(2)).EpsilonEquals(Distance2::FromMM(0, 2), MM(1e-6f)));
  EXPECT_TRUE(point.RotateAround(Distance2::FromMM(3, 0), Angle::FromDegrees(90))
                  .EpsilonEquals(Distance2::FromMM(-1, 0), MM(1e-5f)));
  // The direction isn't normalized: 3 + 2 * 10 = 23.
  EXPECT_EQ(MoveInDirection(point, {2, 0}, MM(10)), Distance2::FromMM(23, 4));
  auto sorted = point.SortComponents(Distance2::FromMM(5, 1));
  // Taken for each axis by itself, so the results need not be either of the two points.
  EXPECT_EQ(sorted.Min, Distance2::FromMM(3, 1));
  EXPECT_EQ(sorted.Max, Distance2::FromMM(5, 4));
}

TEST(Distance3, TurnsAboutAnAxisOfTheRoom) {
  Distance3 turned = RotateAround(Distance3::FromMM(10, 0, 5), {0, 0, 1}, Angle::FromDegrees(90));
  EXPECT_TRUE(turned.EpsilonEquals(Distance3::FromMM(0, 10, 5), MM(1e-5f))) << turned.ToString();
}

}  // namespace
}  // namespace tessor
