/*
 * Converts one point between room, screen and pixels in both directions and compares it with
 * values worked out by hand. The point lies 100 mm from the top left corner on both axes, which
 * zoom 0.5 turns into 50 mm on the screen, or about 189 pixels.
 */
#include "views/drawing/CoordinateSpaceConverter.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

using namespace CoordinateSpaceConverter;

TEST(CoordinateSpaceConverter, ConvertsBetweenWorldScreenAndPixels) {
  constexpr float pixelsPerMm = 96 / 25.4f;  // of the default screen
  const Distance2 topLeft = Distance2::FromMM(1000, 2000), point = Distance2::FromMM(1100, 2100);
  const Float2 pixel(50 * pixelsPerMm);

  EXPECT_TRUE(WorldToScreen(point, 0.5f, topLeft).EpsilonEquals(Distance2::FromMM(50), Distance::FromMM(1e-4f)));
  EXPECT_TRUE(WorldToPixel(point, 0.5f, topLeft).EpsilonEquals(pixel, 1e-3f));
  EXPECT_TRUE(WorldMmToPixel(std::vector{point.ToMM()}, 0.5f, topLeft)[0].EpsilonEquals(pixel, 1e-3f));
  EXPECT_TRUE(PixelToWorld(pixel, 0.5f, topLeft).EpsilonEquals(point, Distance::FromMM(1e-3f)));
  EXPECT_NEAR(WorldDistanceMmToPixelDistance(1000, 0.5f), 500 * pixelsPerMm, 1e-2f);
  // At this scale 10 mm in the room become one pixel: 10 × 0.1 / pixelsPerMm × pixelsPerMm = 1.
  EXPECT_NEAR(GetScaleForOneCmPerPixel(), 0.1f / pixelsPerMm, 1e-6f);

  // Offsets change their sign on the way: 100 pixels to the right give about -52.9 mm, and
  // converting back restores +100.
  const Distance2 offset = PixelOffsetToWorldOffset({100, 0}, 0.5f);
  EXPECT_NEAR(offset.X.ToMM(), -200 / pixelsPerMm, 1e-3f);
  EXPECT_TRUE(WorldOffsetToPixelOffset(offset, 0.5f).EpsilonEquals({100, 0}, 1e-3f));
}

}  // namespace
}  // namespace tessor
