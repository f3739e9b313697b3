/*
 * Checks the affine matrix, whose first three rows turn and stretch and whose fourth row moves. A
 * product of two such matrices applies the right one first, and a positive turn about z takes x to
 * -y; Float4x4 does both the other way round. Points are compared with a tolerance of 1e-5
 * wherever a rotation has rounded them.
 */
#include "math/vectors/Matrix4D.h"

#include <gtest/gtest.h>

#include <numbers>

namespace tessor {
namespace {

void ExpectSamePoint(const Float3& a, const Float3& b) { EXPECT_TRUE(a.EpsilonEquals(b, 1e-5f)) << a.ToString(); }

TEST(Matrix4D, TimesItsInverseIsTheIdentity) {
  // The upper nine numbers have the determinant -24 + 40 - 15 = 1; the last three are the
  // translation and don't affect it.
  const Matrix4D m(1, 2, 3, 0, 1, 4, 5, 6, 0, 7, 8, 9);
  EXPECT_NEAR(m.Determinant(), 1, 1e-12);
  ASSERT_TRUE(m.Inverse());
  EXPECT_TRUE((m * *m.Inverse()).EqualMatrix(Matrix4D()));
  EXPECT_TRUE((*m.Inverse() * m).EqualMatrix(Matrix4D()));
  EXPECT_FALSE(Matrix4D(0.0).Inverse());
}

TEST(Matrix4D, MovesPointsAndTurnsDirections) {
  const Matrix4D move = Matrix4D::BuildTranslation(10, 20, 30);
  EXPECT_EQ(move.TransformPoint({1, 2, 3}), Float3(11, 22, 33));
  EXPECT_EQ(move.TransformVector({1, 2, 3}), Float3(1, 2, 3));
  EXPECT_EQ((move * Matrix4D(2)).TransformPoint({1, 0, 0}), Float3(12, 20, 30)) << "the right one first";
  const double quarter = std::numbers::pi / 2;
  ExpectSamePoint(Matrix4D::BuildRotationZ(quarter).TransformPoint({1, 0, 0}), {0, -1, 0});
  ExpectSamePoint(Matrix4D::BuildRotation({0, 0, 5}, quarter).TransformPoint({1, 0, 0}), {0, -1, 0});
  for (const Float3& direction : {Float3(0.6f, 0, 0.8f), Float3(0, 0, 1), Float3(0, 0, -1), Float3(0, 1, 0)}) {
    const Matrix4D frame = Matrix4D::BuildRotationFromDirection(direction);
    ExpectSamePoint(frame.TransformVector(Float3::UnitZ()), -direction);
    // A determinant of 1 rules out a mirrored frame, which the check of a single axis would miss.
    EXPECT_NEAR(frame.Determinant(), 1, 1e-5) << direction.ToString();
  }
}

TEST(Matrix4D, AppliesTheLastStepFirst) {
  const double quarter = std::numbers::pi / 2;
  Matrix4D m;
  m.Translate(10, 20, 30);
  // The turned point lies on z at 1 and is stretched to 3 before 30 is added; stretching before
  // turning would give 31.
  m.Scale(1, 2, 3);
  m.Rotate(quarter, 0, quarter);
  ExpectSamePoint(m.TransformPoint({1, 0, 0}), {10, 20, 33});  // to -y, to z, stretched, moved
}

TEST(Matrix4D, CarriesPlanesAlong) {
  const Float3 origin(1, 2, 5), x(0, 1, 0), y(0, 0, 1);
  const Matrix4D turn = Matrix4D::BuildTranslation(4, 5, 6) * Matrix4D::BuildRotation({1, 2, 3}, 0.7);
  const Matrix34 plane(origin, x, y);
  const Matrix43 projection(origin, x, y);
  EXPECT_EQ(plane.Transform({3, 4}), Float3(1, 5, 9));
  EXPECT_EQ(projection.Transform({7, 5, 9}), Float2(3, 4));
  // Products with a plane or projection apply the left one first, unlike those of two Matrix4D.
  ExpectSamePoint((plane * turn).Transform({3, 4}), turn.TransformPoint({1, 5, 9}));
  const Float2 seen = (turn * projection).Transform({7, 5, 9});
  EXPECT_TRUE(seen.EpsilonEquals(projection.Transform(turn.TransformPoint({7, 5, 9})), 1e-5f));
}

TEST(Matrix4D, TheLastColumnCanBeReadButNotWritten) {
  Matrix4D m(1, 2, 3);
  EXPECT_EQ(m(3, 2), 3);
  EXPECT_EQ(m(3, 3), 1);
  EXPECT_EQ(m(0, 3), 0);
  // Even writing the value that is already there raises.
  EXPECT_THROW(m.Set(3, 3, 1), IndexOutOfRangeError);
  EXPECT_THROW(m(4, 0), IndexOutOfRangeError);
  EXPECT_EQ(Matrix43({}, Float3::UnitX(), Float3::UnitY())(3, 2), 1);
  EXPECT_EQ(Matrix34({}, Float3::UnitX(), Float3::UnitY())(2, 3), 1);
}

}  // namespace
}  // namespace tessor
