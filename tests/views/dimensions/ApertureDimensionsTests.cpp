/*
 * Builds a room with two opposite roof slopes, puts a skylight into one of them and compares the
 * texts of its height lines, which must end at the ridge.
 */
#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "model/UseTextsOf.h"
#include "model/derived/WallExtensions.h"
#include "views/dimensions/ApertureDimensionsHelper.h"
#include "views/drawers/WallDrawer.h"

namespace tessor {
namespace {

TEST(ApertureDimensions, EndAtTheRidgeWhereSlopesMeetBelowTheWallHeight) {
  UseTextsOf("English");
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<Wall> wall = stage.Room->Walls[0];
  const auto slope = stage.AddSlope(wall, 1500, 30);
  stage.AddSlope(stage.Room->Walls[2], 1500, 30);
  const auto skylight = stage.AddAperture(*slope->FrontFace, {600, 500}, 1000, 200);
  const std::vector<DimensionParameters> lines = ApertureDimensionsHelper::GetWallViewDimensionParameters(
      WallExtensions::GetWallFrontFaceCoordinateSpace(*wall, *stage.Room),
      WallDrawer::GetWallViewTopWallSegment(*wall, *stage.Room),
      WallDrawer::GetWallViewLeftWallSegment(*wall, *stage.Room), *skylight, *stage.Room);
  std::vector<std::string> heights;
  // The height lines start at index 3. Their sum is the length of the slope: 1500 / cos 30° is
  // 1732 mm, and less 200 and 500 it leaves 1032, shown as 103.2.
  for (size_t i = 3; i < lines.size(); i++) heights.push_back(lines[i].Text);
  EXPECT_EQ(heights, (std::vector<std::string>{"20", "50", "103.2"}));  // of 1500 mm / cos 30°
}

}  // namespace
}  // namespace tessor
