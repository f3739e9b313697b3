/*
 * Checks the position of a box that is stored as its center, its size and a turn about the
 * vertical axis. Since the center is what is stored, a change of size must also move it to keep an
 * edge in place. The key points, sides and side frame are derived from these values, with top
 * towards smaller y.
 */
#include "model/elements/BoxObjectPositionInfo.h"

#include <gtest/gtest.h>

#include "math/vectors/Float4x4.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

using namespace BoxObjectPositionInfoExtensions;

constexpr Distance Tolerance = Distance::FromMM(0.001f);

// The center is at half the height, 800 / 2 = 400, so the box stands on the floor.
BoxObjectPositionInfo Washstand(float degrees) {
  return {Distance3::FromMM(100, 200, 400), Angle::FromDegrees(degrees), Distance3::FromMM(1000, 600, 800)};
}

TEST(BoxObjectPositionInfo, ResizingKeepsLeftTopAndBottomInPlace) {
  for (const float degrees : {0.0f, 90.0f, 33.0f, -120.0f}) {
    const BoxObjectPositionInfo before = Washstand(degrees);
    BoxObjectPositionInfo after = before;
    after.SetScale(Distance3::FromMM(1200, 500, 1000));
    EXPECT_EQ(after.Scale, Distance3::FromMM(1200, 500, 1000));
    EXPECT_EQ(after.Location.Z, Distance::FromMM(500));
    // Without a turn, the corner stays at (-400, -100) while the center moves from (100, 200) to
    // (200, 150), by half of each change in size.
    EXPECT_TRUE(Get2DKeyPointLocation(after, KeyPoint::TopLeft)
                    .EpsilonEquals(Get2DKeyPointLocation(before, KeyPoint::TopLeft), Tolerance))
        << degrees;
  }
  BoxObjectPositionInfo turned = {Distance3::FromMM(225, 1000, 400), Angle::FromDegrees(90), Washstand(90).Scale};
  turned.SetScale(Distance3::FromMM(3000, 600, 800));
  // The width runs along y here, so the center moves (3000 - 1000) / 2 = 1000 mm in y and not at
  // all in x. A cosine of 90° that is only nearly 0 would leave a trace in x, and the exact
  // comparison would catch it.
  EXPECT_EQ(turned.Location.X, Distance::FromMM(225)) << "exactly, as files show it";
  BoxObjectPositionInfo stored = {Distance3::FromMM(0, 0, 995.0004f), {}, Distance3::FromMM(600, 600, 1990.001f)};
  stored.SetScaleZ(Distance::FromMM(810));
  // The stored bottom, 995.0004 - 1990.001 / 2, is a hair below 0 through rounding. The new center
  // is expected at exactly 810 / 2, without that remainder.
  EXPECT_EQ(stored.Location.Z, Distance::FromMM(405));
}

TEST(BoxObjectPositionInfo, NamesItsPointsAndSides) {
  EXPECT_EQ(Get2DKeyPointLocation(Washstand(0), KeyPoint::TopLeft), Distance2::FromMM(-400, -100));
  EXPECT_TRUE(Get2DKeyPointLocation(Washstand(90), KeyPoint::MiddleRight)
                  .EpsilonEquals(Distance2::FromMM(100, 700), Tolerance));

  for (const Side side : {Side::Top, Side::Right, Side::Bottom, Side::Left}) {
    EXPECT_EQ(GetPreviousClockwiseSide(GetNextClockwiseSide(side)), side);
    EXPECT_EQ(GetOppositeSide(GetOppositeSide(side)), side);
    // Each side ends at the point where the next one starts, so the four sides form a closed ring.
    EXPECT_EQ(GetKeyPoints(side).second, GetKeyPoints(GetNextClockwiseSide(side)).first);
  }
  EXPECT_EQ(GetOppositeSide(Side::Left), Side::Right);
  EXPECT_EQ(GetNextClockwiseSide(Side::Top), Side::Right);
  EXPECT_THROW(GetKeyPoints(Side::None), ArgumentOutOfRangeError);

  const Angle epsilon = Angle::FromDegrees(1);
  EXPECT_EQ(GetSideFromAngle(Angle::FromDegrees(89.5f), epsilon), Side::Right);
  EXPECT_EQ(GetSideFromAngle(Angle::FromDegrees(271), epsilon), Side::Left);
  // Half a degree short of a full turn still gives no side, so callers must be ready for None.
  EXPECT_EQ(GetSideFromAngle(Angle::FromDegrees(359.5f), epsilon), Side::None);
}

TEST(BoxObjectPositionInfo, HasAFrameOnTheSideOfPositiveY) {
  for (const float degrees : {0.0f, 90.0f, 33.0f}) {
    const BoxObjectPositionInfo box = Washstand(degrees);
    const CoordinateSpace2d side = GetCoordinateSpace2D(box, {});
    const Distance3 lowerEnd(Get2DKeyPointLocation(box, KeyPoint::BottomLeft), {});
    const Distance3 upperEnd(Get2DKeyPointLocation(box, KeyPoint::BottomRight), Distance::FromMM(800));
    EXPECT_TRUE(side.Origin.EpsilonEquals(lowerEnd, Tolerance)) << degrees;
    EXPECT_TRUE(side.ToGlobalSpace(Distance2::FromMM(1000, 800)).EpsilonEquals(upperEnd, Tolerance)) << degrees;
  }
  // The side lies at y = 200 + 300 = 500, and a positive offset moves the frame back into the box,
  // to 450.
  EXPECT_EQ(GetCoordinateSpace2D(Washstand(0), Distance::FromMM(50)).Origin, Distance3::FromMM(-400, 450, 0));
}

TEST(BoxObjectPositionInfo, TakesOnlyTheTranslationOfATransform) {
  BoxObjectPositionInfo box = Washstand(45);
  EXPECT_EQ(GetTransformFromPosition(box), Float4x4::Translation(100, 200, 400));
  // The product turns first and moves afterwards, so its translation is still (1, 2, 3). The box
  // takes that as its center and keeps its own 45°.
  SetPositionFromTransform(box, Float4x4::RotationZ(1) * Float4x4::Translation(1, 2, 3));
  EXPECT_EQ(box.Location, Distance3::FromMM(1, 2, 3));
  EXPECT_EQ(box.Rotation, Angle::FromDegrees(45));
}

}  // namespace
}  // namespace tessor
