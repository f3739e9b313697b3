/*
 * Points are carried from planes into the room and back, and from one plane to another along a
 * normal. Fixed planes pin down the signs of axes and normals, and random planes check that the
 * two directions undo each other.
 */
#include "math/primitives/CoordinateSpace2d.h"

#include <gtest/gtest.h>

#include <random>

namespace tessor {
namespace {

const CoordinateSpace2d Floor = CoordinateSpace2d::XYSpace(), Side = CoordinateSpace2d::YZSpace();

TEST(CoordinateSpace2d, CarriesPointsBetweenPlaneAndRoom) {
  EXPECT_EQ(Floor.Project(Float3(10, 20, 30)), Float2(10, 20));
  EXPECT_EQ(Side.Project(Float3(5, 10, 20)), Float2(10, 20));
  EXPECT_EQ(Side.ToGlobalSpace(Float2(10, 20)), Float3(0, 10, 20));
  CoordinateSpace2d wall(Float3(100, 0, 0), {1, 0, 0}, {0, 0, 1});
  // The normal is the cross product of the X and Y axes in that order; swapping the axes would
  // turn it round.
  EXPECT_EQ(wall.Normal, Float3(0, -1, 0));
  EXPECT_EQ(wall.ProjectNormal({0, 0, 1}), Float2(0, 1));
  EXPECT_EQ(wall.Origin, Distance3::FromMM(100, 0, 0));
}

TEST(CoordinateSpace2d, ProjectUndoesToGlobalSpace) {
  std::mt19937 random(2);
  auto number = [&] { return std::uniform_real_distribution<float>(-1, 1)(random); };
  for (int i = 0; i < 1000; i++) {
    Float3 x = Float3(number(), number(), number()).Normalize();
    // The cross product makes y perpendicular to x. With skewed axes, Project would not undo
    // ToGlobalSpace.
    Float3 y = Float3::Cross(x, Float3(number(), number(), number())).Normalize();
    CoordinateSpace2d space(Float3(number(), number(), number()) * 5000, x, y);
    Float2 point = Float2(number(), number()) * 5000;
    ASSERT_TRUE(space.Project(space.ToGlobalSpace(point)).EpsilonEquals(point, 0.01f));
    ASSERT_TRUE(space.ReprojectPoint(point, space.Shift(1000)).EpsilonEquals(point, 0.01f));
  }
}

TEST(CoordinateSpace2d, MovesAndTurnsWithinItsPlane) {
  EXPECT_EQ(Floor.Shift(Distance::FromMM(5)).OriginNative, Float3(0, 0, 5));
  EXPECT_EQ(Floor.Invert().Project(Float3(10, 20, 0)), Float2(-10, -20));
  // Both axes are reversed, so their cross product, and with it the normal, stays the same.
  EXPECT_EQ(Floor.Invert().Normal, Float3(0, 0, 1));
}

TEST(CoordinateSpace2d, ReprojectsBothWaysAlongTheNormal) {
  EXPECT_EQ(Floor.Shift(100).ReprojectPoint({3, 4}, Floor), Float2(3, 4));
  EXPECT_EQ(Floor.Shift(-100).ReprojectPoint({3, 4}, Floor), Float2(3, 4));
  // The planes are perpendicular, so the normal of either one never meets the other, and the
  // result is NaN.
  EXPECT_TRUE(Float2::IsNaN(Side.ReprojectPoint({3, 4}, Floor)));
  CoordinateSpace2d slope(Float3(), {1, 0, 0}, Float3(0, 1, 1).Normalize());
  // The planes stand 45° apart, so a length of 4 across their common axis becomes 4 * √2, about
  // 5.66, while X stays.
  EXPECT_TRUE(slope.ReprojectPoint({3, 4}, Floor).EpsilonEquals({3, 4 * std::sqrt(2.0f)}, 1e-5f));
}

}  // namespace
}  // namespace tessor
