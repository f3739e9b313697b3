// Compares cameras and rotations with those of glm, and inverses and determinants with those of Eigen.
#include <gtest/gtest.h>

#include <Eigen/LU>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <random>

#include "math/vectors/Float4x4.h"
#include "math/vectors/Matrix4D.h"
#include "math/vectors/Quaternion.h"

namespace tessor {
namespace {

// Draws the random input for the comparisons. Googletest builds a new fixture for each test, so
// the generator starts from the same seed every time and no test depends on which others ran
// before it.
class MatrixJudges : public testing::Test {
 protected:
  float Number(float min, float max) { return std::uniform_real_distribution<float>(min, max)(_random); }
  // Braces evaluate their elements from left to right, so the draws reach X, Y and Z in a fixed
  // order; the arguments of an ordinary call have no such order.
  Float3 Point(float size) { return {Number(-size, size), Number(-size, size), Number(-size, size)}; }
  Quaternion Rotation() { return Quaternion{Point(1), Number(-1, 1)}.Normalize(); }

 private:
  std::mt19937 _random{6};
};

glm::vec3 ToGlm(const Float3& v) { return {v.X, v.Y, v.Z}; }
// The glm constructor takes W first, while the fields here end with it.
glm::quat ToGlm(const Quaternion& q) { return {q.W, q.X, q.Y, q.Z}; }

// glm multiplies column vectors and counts columns first: its column i is our row i.
testing::AssertionResult Agree(const Float4x4& ours, const glm::mat4& judge) {
  // The allowed error grows with the length of the row but never falls below 1e-5: a row of length
  // 5000 may be off by 0.05. The comparison is negated so that NaN counts as a difference.
  for (int i = 0; i < 4; i++)
    for (int k = 0; k < 4; k++)
      if (!(std::abs(ours(i, k) - judge[i][k]) <= 1e-5f * std::max(1.0f, glm::length(judge[i]))))
        return testing::AssertionFailure() << ours.ToString() << " should have " << judge[i][k] << " at " << i << k;
  return testing::AssertionSuccess();
}

Eigen::Matrix4d ToEigen(const Float4x4& m) {
  Eigen::Matrix4d result;
  for (int i = 0; i < 4; i++)
    for (int k = 0; k < 4; k++) result(i, k) = m(i, k);
  return result;
}

Eigen::Matrix4d ToEigen(const Matrix4D& m) {
  Eigen::Matrix4d result;
  for (int i = 0; i < 4; i++) {
    for (int k = 0; k < 3; k++) result(i, k) = m(i, k);
    // The fourth column of an affine matrix is fixed at 0, 0, 0, 1; the comparison yields the 1 in
    // the last row.
    result(i, 3) = i == 3;
  }
  return result;
}

TEST_F(MatrixJudges, CamerasAreThoseOfGlm) {
  for (int i = 0; i < 200; i++) {
    const Float3 eye = Point(5000), target = Point(5000), up = Point(1);
    ASSERT_TRUE(Agree(Float4x4::LookAtLH(eye, target, up), glm::lookAtLH(ToGlm(eye), ToGlm(target), ToGlm(up))));
    const float fov = Number(0.2f, 2.5f), aspect = Number(0.4f, 3), near = Number(1, 100), far = Number(500, 1e5f);
    // The ZO variant maps depths to 0 through 1, as PerspectiveFovLH does; the ranges of near and
    // far keep near the smaller.
    ASSERT_TRUE(Agree(Float4x4::PerspectiveFovLH(fov, aspect, near, far),  //
                      glm::perspectiveLH_ZO(fov, aspect, near, far)));
  }
}

TEST_F(MatrixJudges, RotationsAreThoseOfGlm) {
  for (int i = 0; i < 200; i++) {
    const Float3 axis = Point(10);
    // Reaches beyond a full turn of 6.28 both ways, and the axis is left at a random length to
    // show that only its direction counts.
    const float angle = Number(-7, 7);
    auto about = [&](const Float3& v) { return glm::rotate(glm::mat4(1), angle, ToGlm(v)); };
    ASSERT_TRUE(Agree(Float4x4::RotationX(angle), about(Float3::UnitX())));
    ASSERT_TRUE(Agree(Float4x4::RotationY(angle), about(Float3::UnitY())));
    ASSERT_TRUE(Agree(Float4x4::RotationZ(angle), about(Float3::UnitZ())));
    ASSERT_TRUE(Agree(Float4x4::RotationAxis(axis, angle), about(axis)));
    // This rotation turns the opposite way, hence the negated axis.
    ASSERT_TRUE(Agree(Float4x4::BuildOrvaneRotationMatrix(axis, angle), about(-axis)));
  }
}

TEST_F(MatrixJudges, SlerpIsThatOfGlm) {
  for (int i = 0; i < 200; i++) {
    // Every other pair is so close that Slerp can't divide by the sine of the angle between them.
    const Quaternion from = Rotation(), to = i % 2 ? Rotation() : (from + Rotation() * 1e-4f).Normalize();
    const float t = Number(0, 1);
    // Compared as matrices because q and -q are the same rotation but differ in every component.
    ASSERT_TRUE(Agree(Float4x4::RotationQuaternion(Quaternion::Slerp(from, to, t)),
                      glm::mat4_cast(glm::slerp(ToGlm(from), ToGlm(to), t))));
  }
}

TEST_F(MatrixJudges, InversesAndDeterminantsAreThoseOfEigen) {
  for (int i = 0; i < 200; i++) {
    Float4x4 m;
    for (int k = 0; k < 16; k++) m(k / 4, k % 4) = Number(-1, 1);
    const Eigen::Matrix4d judge = ToEigen(m), inverse = judge.inverse();
    ASSERT_NEAR(m.Determinant(), judge.determinant(), 1e-6);
    // The nearer a matrix is to having no inverse, the more its rounding errors grow.
    ASSERT_TRUE(ToEigen(m.Invert()).isApprox(inverse, 1e-6 * judge.norm() * inverse.norm())) << m.ToString();
  }
}

TEST_F(MatrixJudges, AffineInversesAndDeterminantsAreThoseOfEigen) {
  for (int i = 0; i < 200; i++) {
    Matrix4D m;
    // Indices 0 to 8 fill the three rows that turn and stretch, 9 to 11 the translation, which
    // gets far larger numbers.
    for (int k = 0; k < 12; k++) m.Set(k / 3, k % 3, k < 9 ? Number(-2, 2) : Number(-5000, 5000));
    const Eigen::Matrix4d judge = ToEigen(m);
    ASSERT_NEAR(m.Determinant(), judge.determinant(), 1e-12);
    // If there is no inverse, value() throws and the test fails instead of reading an empty
    // optional.
    ASSERT_TRUE(ToEigen(m.Inverse().value()).isApprox(judge.inverse(), 1e-10)) << judge;
  }
}

}  // namespace
}  // namespace tessor
