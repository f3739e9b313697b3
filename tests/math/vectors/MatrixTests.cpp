/*
 * Checks Float4x4 and Quaternion against rules that hold whatever the input, such as a matrix
 * times its inverse, and against points whose images can be worked out by hand. Points are row
 * vectors, so the left factor of a product acts first, for matrices and quaternions alike. Many
 * tests send a point through TransformCoordinate, which includes the translation, or
 * TransformNormal, which leaves it out. The random rotations come from a fixed seed, so a failure
 * can be repeated.
 */
#include <gtest/gtest.h>

#include <random>

#include "math/numbers/MathF.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float3Extensions.h"
#include "math/vectors/Float4x4.h"
#include "math/vectors/Quaternion.h"

namespace tessor {
namespace {

void ExpectNear(const Float4x4& a, const Float4x4& b, float tolerance = 1e-5f) {
  for (int i = 0; i < 16; i++) EXPECT_NEAR(a.ToArray()[i], b.ToArray()[i], tolerance) << a.ToString();
}

void ExpectNear(const Float3& a, const Float3& b, float tolerance = 1e-5f) {
  EXPECT_TRUE(a.EpsilonEquals(b, tolerance)) << a.ToString() << " and " << b.ToString();
}

// Four normally distributed components, scaled to length 1, favour no rotation over another;
// evenly distributed ones would crowd towards the corners of their cube.
std::vector<Quaternion> RandomRotations(int count) {
  std::mt19937 random(1);
  std::normal_distribution<float> component;
  std::vector<Quaternion> rotations;
  for (int i = 0; i < count; i++)
    rotations.push_back(
        Quaternion(component(random), component(random), component(random), component(random)).Normalize());
  return rotations;
}

TEST(Matrix, TimesItsInverseIsTheIdentity) {
  for (const Quaternion& rotation : RandomRotations(50)) {
    Float4x4 m = Float4x4::Scaling(2, 0.5f, 3) * Float4x4::RotationQuaternion(rotation) *
                 Float4x4::Translation(1, -2, 3) * Float4x4::PerspectiveFovLH(1, 1.5f, 1, 10);
    ExpectNear(m * m.Invert(), Float4x4::Identity());
    EXPECT_NEAR(m.Determinant() * m.Invert().Determinant(), 1, 1e-4);
    EXPECT_NEAR(m.Determinant(), m.Transpose().Determinant(), 1e-4);
  }
  // A matrix without an inverse gives numbers that aren't finite rather than an error, so callers
  // have to check.
  EXPECT_FALSE(std::isfinite(Float4x4().Invert().M11));
}

TEST(Matrix, ElementsAreCheckedRowFirst) {
  Float4x4 m;
  m(2, 1) = 7;
  // Indices count from 0 but the field names from 1, so (2, 1) is M32.
  EXPECT_EQ(m.M32, 7);
  // In the first case both indices are out of range, and the error must name the row, which shows
  // that it is checked first.
  for (auto [row, column, parameter] : {std::tuple(4, 4, "row"), std::tuple(0, -1, "column")}) {
    try {
      m(row, column);
      ADD_FAILURE();
    } catch (const ArgumentOutOfRangeError& error) {
      EXPECT_EQ(error.Parameter, parameter);
    }
  }
}

TEST(Matrix, ProductsApplyTheLeftOneFirst) {
  Float4x4 m = Float4x4::Translation(1, 0, 0) * Float4x4::Scaling(2, 2, 2);
  // Moved to 1 and then doubled gives 2; the other order would leave it at 1.
  EXPECT_EQ(Float3::Zero().TransformCoordinate(m), Float3(2, 0, 0));
  EXPECT_EQ(Float3(1, 2, 3).TransformNormal(m), Float3(2, 4, 6));
  EXPECT_EQ(Float4x4::Multiply(std::vector{m, m}, m), (std::vector{m * m, m * m}));
  EXPECT_THROW(Float4x4::Multiply(std::vector{m, m}, std::vector{m}), ArgumentError);
}

TEST(Matrix, RotationsTurnTheRightWay) {
  float quarter = MathF::PI / 2;
  ExpectNear(Float3::UnitX().TransformNormal(Float4x4::RotationZ(quarter)), Float3::UnitY());
  ExpectNear(Float3::UnitY().TransformNormal(Float4x4::RotationX(quarter)), Float3::UnitZ());
  ExpectNear(Float3::UnitZ().TransformNormal(Float4x4::RotationY(quarter)), Float3::UnitX());
  // Turns against RotationZ: the same quarter takes x to -y here.
  ExpectNear(Float3::UnitX().TransformNormal(Float4x4::BuildOrvaneRotationMatrix({0, 0, 5}, quarter)),
             -Float3::UnitY());
  ExpectNear(Float4x4::RotationAxis({0, 0, 2}, 0.7f), Float4x4::RotationZ(0.7f));
  // The offset from the centre is (1, 0, 1); it turns to (0, 1, 1), and adding (4, 0, 0) gives the
  // result.
  ExpectNear(RotateAround(Float3(5, 0, 1), Float3(4, 0, 0), Float3::UnitZ(), Angle::FromDegrees(90)), {4, 1, 1});
}

TEST(Matrix, CamerasSeeDepthsFromNearToFar) {
  Float4x4 view = Float4x4::LookAtLH({0, 0, -10}, {0, 0, 0}, {0, 1, 0});
  ExpectNear(Float3(0, 0, -10).TransformCoordinate(view), Float3::Zero());
  ExpectNear(Float3(0, 0, 0).TransformCoordinate(view), {0, 0, 10});
  // The upper right corner of what is seen, near and far, goes to (1, 1) at the depths 0 and 1.
  float width = 4, height = 2, near = 1, far = 101, angle = 2 * std::atan(height / 2 / near);
  Float4x4 fromAngle = Float4x4::PerspectiveFovLH(angle, width / height, near, far);
  ExpectNear(fromAngle, Float4x4::PerspectiveLH(width, height, near, far));
  ExpectNear(fromAngle, Float4x4::PerspectiveOffCenterLH(-2, 2, -1, 1, near, far));
  ExpectNear(fromAngle, Float4x4::PerspectiveForHFovLH(2 * std::atan(width / 2 / near), width / height, near, far));
  ExpectNear(Float3(2, 1, near).TransformCoordinate(fromAngle), {1, 1, 0});
  // What is seen widens with depth: 101 times as far away, the corner (2, 1) has moved to (202,
  // 101).
  ExpectNear(Float3(202, 101, far).TransformCoordinate(fromAngle), {1, 1, 1});
  // Right-handed cameras look along -z, so the same corner lies at -far.
  ExpectNear(Float3(202, 101, -far).TransformCoordinate(Float4x4::PerspectiveRH(width, height, near, far)), {1, 1, 1});
  Float4x4 offCentre = Float4x4::OrthoOffCenterLH(10, 14, 20, 22, near, far);
  ExpectNear(Float3(14, 22, near).TransformCoordinate(offCentre), {1, 1, 0});
  ExpectNear(Float3(10, 20, far).TransformCoordinate(offCentre), {-1, -1, 1});
  ExpectNear(Float3(2, 1, -far).TransformCoordinate(Float4x4::OrthoRH(width, height, near, far)), {1, 1, 1});
  ExpectNear(Float3::Project({0, 0, 0.5f}, 0, 0, 200, 100, 0, 1, Float4x4::Identity()), {100, 50, 0.5f});
}

TEST(Matrix, BillboardsFaceTheCamera) {
  Float4x4 m = Float4x4::Billboard({0, 0, 10}, {0, 0, 0}, {0, 1, 0}, {0, 0, 1});
  ExpectNear(Float3::UnitZ().TransformNormal(m), {0, 0, 1});
  ExpectNear(Float3::Zero().TransformCoordinate(m), {0, 0, 10});
  // At a distance of 0.005 the direction to the camera is no longer used; the negated forward
  // vector takes its place.
  Float4x4 tooNear = Float4x4::Billboard({0, 0, 0.005f}, {0, 0, 0}, {0, 1, 0}, {1, 0, 0});
  ExpectNear(Float3::UnitZ().TransformNormal(tooNear), {-1, 0, 0});
}

TEST(Quaternion, AgreesWithItsMatrix) {
  auto rotations = RandomRotations(100);  // enough for each component to be the largest one
  // Starts with the last rotation so that the first one also has a partner for the product.
  Quaternion previous = rotations.back();
  for (const Quaternion& q : rotations) {
    Float4x4 m = Float4x4::RotationQuaternion(q);
    // The matrix can't tell q from -q, so either may come back, and only the size of the dot
    // product counts.
    EXPECT_NEAR(std::abs(Quaternion::Dot(Quaternion::RotationMatrix(m), q)), 1, 1e-5);
    ExpectNear(q * Float3(1, 2, 3), Float3(1, 2, 3).TransformNormal(m));
    ExpectNear(Float4x4::RotationQuaternion(previous * q), Float4x4::RotationQuaternion(previous) * m);
    EXPECT_NEAR(Quaternion::Dot(q * q.Invert(), Quaternion::Identity()), 1, 1e-5);
    previous = q;
  }
}

TEST(Quaternion, YawPitchAndRollComeBack) {
  // Roll comes first, then pitch, then yaw, although the parameters are listed the other way
  // round.
  Float4x4 expected = Float4x4::RotationZ(0.3f) * Float4x4::RotationX(0.2f) * Float4x4::RotationY(0.1f);
  ExpectNear(Float4x4::RotationYawPitchRoll(0.1f, 0.2f, 0.3f), expected);
  ExpectNear(Quaternion::RotationYawPitchRoll(-2, 0.2f, 0.3f).GetYawPitchRoll(), {-2, 0.2f, 0.3f});
  // With the pitch at a quarter turn, yaw and roll turn about the same axis and can't be told
  // apart; the whole turn must come back as yaw.
  ExpectNear(Quaternion::RotationYawPitchRoll(1, MathF::PI / 2, 0).GetYawPitchRoll(), {1, MathF::PI / 2, 0});
}

TEST(Quaternion, BlendsOnTheShorterWay) {
  Quaternion from = Quaternion::RotationYawPitchRoll(0, 0, 0), to = Quaternion::RotationYawPitchRoll(1, 0, 0);
  // -to is the same rotation on the far side, so blending has to flip a sign or it would go the
  // long way round.
  for (const Quaternion& target : {to, -to}) {
    ExpectNear(Quaternion::Slerp(from, target, 0.25f).GetYawPitchRoll(), {0.25f, 0, 0});
    // Lerp matches an even turn halfway by symmetry, but not at other fractions such as 0.25.
    ExpectNear(Quaternion::Lerp(from, target, 0.5f).GetYawPitchRoll(), {0.5f, 0, 0});
  }
  EXPECT_EQ(Quaternion::Slerp(from, from, 0.3f), from);
}

}  // namespace
}  // namespace tessor
