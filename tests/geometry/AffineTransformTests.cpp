/*
 * Pins down how AffineTransform turns, combines, inverts, reads back a placement and classifies a
 * matrix. The six matrix numbers run column by column, so (0, 1, -1, 0, 0, 0) sends (x, y) to (-y,
 * x). Calls such as Rotate hand back a transform, which lets the tests chain them. Comparisons use
 * == where rounding must not show, and a tolerance where sines, products or divisions come in.
 */
#include "geometry/shapes/AffineTransform.h"

#include <gtest/gtest.h>

#include <numbers>
#include <random>

#include "geometry/GeometryErrors.h"

namespace tessor::Geom2D {
namespace {

constexpr double Pi = std::numbers::pi;

// Leaves each of the six matrix numbers room for rounding; a miss in one of them prints both
// transforms whole.
void ExpectNear(const AffineTransform& actual, const AffineTransform& expected, double tolerance) {
  for (int i = 0; i < 6; ++i)
    EXPECT_NEAR(actual.GetMatrix()[i], expected.GetMatrix()[i], tolerance)
        << actual.ToString() << " for " << expected.ToString();
}

// In doubles the cosine of Pi / 2 comes out near 6e-17 instead of 0. Such a residue in the matrix
// would spoil these comparisons and keep two half turns from ending in the identity.
TEST(AffineTransform, QuarterTurnsAreExact) {
  EXPECT_EQ(AffineTransform::GetRotateInstance(Pi / 2), AffineTransform(0, 1, -1, 0, 0, 0));
  EXPECT_EQ(AffineTransform::GetRotateInstance(Pi), AffineTransform(-1, 0, 0, -1, 0, 0));
  EXPECT_TRUE(AffineTransform::GetRotateInstance(0).IsIdentity());
  EXPECT_TRUE(AffineTransform().Rotate(Pi).Rotate(Pi).IsIdentity());
  // A turn about (10, 0) keeps that point. (20, 0) lies 10 to its right, the quarter turn makes
  // that offset (0, 10), and the result is (10, 10).
  AffineTransform aboutPoint = AffineTransform::GetRotateInstance(Pi / 2, 10, 0);
  EXPECT_EQ(aboutPoint.Transform(Point2D(10, 0)), Point2D(10, 0));
  EXPECT_EQ(aboutPoint.Transform(Point2D(20, 0)), Point2D(10, 10));
  EXPECT_EQ(AffineTransform().Rotate(Pi / 2, 10, 0), aboutPoint);
}

// Every kind of transform in turn, so that each pair of kinds is combined.
TEST(AffineTransform, CombinationsActOneAfterTheOther) {
  std::mt19937 random(3);
  std::uniform_real_distribution<double> any(-3, 3);
  // Kinds 3 to 5 fill only the diagonal or only the other two places, with or without an offset;
  // the last kind fills all six numbers.
  auto make = [&](int kind) {
    switch (kind) {
      case 0:
        return AffineTransform();
      case 1:
        return AffineTransform::GetTranslateInstance(any(random), any(random));
      case 2:
        return AffineTransform::GetScaleInstance(any(random), any(random));
      case 3:
        return AffineTransform(any(random), 0, 0, any(random), any(random), any(random));
      case 4:
        return AffineTransform(0, any(random), any(random), 0, 0, 0);
      case 5:
        return AffineTransform(0, any(random), any(random), 0, any(random), any(random));
      case 6:
        return AffineTransform::GetRotateInstance(any(random));
      default:
        return AffineTransform(any(random), any(random), any(random), any(random), any(random), any(random));
    }
  };
  // 640 rounds give each of the 64 ordered pairs ten times: i = 19 makes kind 3 the outer and kind
  // 2 the inner transform.
  for (int i = 0; i < 640; ++i) {
    AffineTransform outer = make(i % 8), inner = make(i / 8 % 8);
    Point2D p(any(random), any(random));
    Point2D expected = outer.Transform(inner.Transform(p));
    AffineTransform both = AffineTransform::Concatenate(outer, inner);
    EXPECT_TRUE(both.Transform(p).Equals(expected, 1e-12));
    // Concatenate applies its second argument first, PreConcatenate its first one, so swapping the
    // arguments must give the same transform.
    EXPECT_EQ(AffineTransform::PreConcatenate(inner, outer), both);
    // Dividing by a determinant near 0 magnifies rounding beyond the tolerances below, so such
    // pairs are tested for composition only.
    if (std::abs(both.GetDeterminant()) < 1e-3) continue;
    EXPECT_TRUE(both.InverseTransform(expected).Equals(p, 1e-9));
    ExpectNear(AffineTransform::Concatenate(both, both.CreateInverse()), AffineTransform(), 1e-9);
  }
}

// Both determinants are 0: 2 * 0, and 1 * 4 - 2 * 2. Reading the width of such a transform throws
// as well, just like inverting it.
TEST(AffineTransform, HasNoInverseWithoutAnArea) {
  EXPECT_THROW(AffineTransform::GetScaleInstance(2, 0).CreateInverse(), NoninvertibleTransformException);
  EXPECT_THROW(AffineTransform(1, 2, 2, 4, 0, 0).Width(), NoninvertibleTransformException);
}

TEST(AffineTransform, PlacementReadsBack) {
  struct {
    // ReadAngle differs from Angle where the turn goes past a half circle: 1.5 * Pi is read back
    // as -Pi / 2.
    double Width, Height, Angle, X, Y, ReadAngle;
  } cases[] = {
      {500, 250, Pi / 6, 100, -40, Pi / 6},
      {1, 2000, 1.5 * Pi, -3, 0, -Pi / 2},
      {600, 300, 0, 0, 0, 0},
      {1000, 1000, Pi / 2, 5, 7, Pi / 2},
  };
  for (auto& c : cases) {
    AffineTransform t = AffineTransform::CreateTransform(c.Width, c.Height, c.Angle, {c.X, c.Y});
    EXPECT_NEAR(t.Width(), c.Width, 1e-9);
    EXPECT_NEAR(t.Height(), c.Height, 1e-9);
    EXPECT_NEAR(t.Angle(), c.ReadAngle, 1e-12);
    EXPECT_TRUE(t.Offset().Equals({c.X, c.Y}, 1e-9));

    // The factors multiply the sizes, while the angle and the offset are simply added: the extra
    // (1, 2) is neither turned nor scaled by the placement already there.
    AffineTransform wider = AffineTransform::MultiplyTransform(t, 2, 1, 0.25, {1, 2});
    EXPECT_NEAR(wider.Width(), 2 * c.Width, 1e-9);
    EXPECT_NEAR(wider.Height(), c.Height, 1e-9);
    EXPECT_NEAR(wider.Angle(), c.ReadAngle + 0.25, 1e-12);
    EXPECT_TRUE(wider.Offset().Equals({c.X + 1, c.Y + 2}, 1e-9));
    ExpectNear(AffineTransform::MultiplyTransform(AffineTransform(), t), t, 1e-9);
  }
  // The offset comes first, then the turn, then the division by the sizes.
  AffineTransform t = AffineTransform::CreateTransform(2, 4, Pi / 2, {10, 0});
  // (-6, 8) moves to (4, 8), turns to (-8, 4), and divided by 2 and 4 becomes (-4, 1).
  EXPECT_TRUE(t.Transform(Point2D(-6, 8)).Equals({-4, 1}, 1e-12));
}

TEST(AffineTransform, MapsTextureCoordinates) {
  EXPECT_EQ(AffineTransform::BuildDefaultUVTransform().Transform(Point2D(1000, 500)), Point2D(-1, -0.5));
}

TEST(AffineTransform, TransformsOverlappingArrays) {
  AffineTransform move = AffineTransform::GetTranslateInstance(10, 20);
  // The target starts one point after the source. Working from the front would overwrite (3, 4)
  // with (11, 22) before it is read, and the last point would become (21, 42) instead of (13, 24).
  double forwards[] = {1, 2, 3, 4, 0, 0};
  move.Transform(forwards, forwards + 2, 2);
  EXPECT_EQ(std::vector(forwards, forwards + 6), (std::vector<double>{1, 2, 11, 22, 13, 24}));
  // Here the target lies before the source, so working from the back would spoil (1, 2) in the
  // same way.
  double backwards[] = {0, 0, 1, 2, 3, 4};
  move.InverseTransform(backwards + 2, backwards, 2);
  EXPECT_EQ(std::vector(backwards, backwards + 6), (std::vector<double>{-9, -18, -7, -16, 3, 4}));
}

// The type is a set of flags. Scaling by (-2, -3) counts as a half turn with positive factors,
// while a single negative factor is a flip. In (3, 4, -8, 6) the columns are perpendicular but 5
// and 10 long, hence a rotation with unequal scales; a shear has no such columns and gets the
// general type.
TEST(AffineTransform, TellsItsType) {
  using T = AffineTransform;
  struct {
    T Transform;
    int Type;
  } cases[] = {
      {T(), T::TypeIdentity},
      {T::GetTranslateInstance(1, 2), T::Translation},
      {T::GetScaleInstance(2, 2), T::UniformScale},
      {T::GetScaleInstance(-2, -3), T::QuadrantRotation | T::GeneralScale},
      {T::GetScaleInstance(1, -1), T::Flip},
      {T::GetScaleInstance(2, -2), T::Flip | T::UniformScale},
      {T::GetRotateInstance(Pi / 2), T::QuadrantRotation | T::UniformScale},
      {T(0, 1, 1, 0, 5, 0), T::Translation | T::Flip | T::QuadrantRotation | T::UniformScale},
      {T(0.6, 0.8, -0.8, 0.6, 0, 0), T::GeneralRotation},
      {T(3, 4, -8, 6, 0, 0), T::GeneralRotation | T::GeneralScale},
      {T::GetShearInstance(1, 0), T::GeneralTransform},
  };
  for (auto& c : cases) EXPECT_EQ(c.Transform.GetAffineTransformType(), c.Type) << c.Transform.ToString();
  EXPECT_EQ(T().ToString(), "AffineTransform[[1, 0, 0], [0, 1, 0]]");
}

// The numbers here are those of the identity, yet the type still tells of the offset and the scale
// the transform was built with. Code that branches on IsIdentity must expect false for such a
// matrix.
TEST(AffineTransform, ATurnByNothingKeepsTheKindOfTransform) {
  EXPECT_EQ(AffineTransform::CreateTransform(1, 1, 0, {0, 0}).GetAffineTransformType(),
            AffineTransform::Translation | AffineTransform::UniformScale);
  EXPECT_FALSE(AffineTransform::GetScaleInstance(1, 1).Rotate(0).IsIdentity());
}

}  // namespace
}  // namespace tessor::Geom2D
