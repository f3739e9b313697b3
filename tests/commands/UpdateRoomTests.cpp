/*
 * Builds a rectangular room with a door, a window and a block against one wall, and compares the
 * uncovered area of its faces with fixed values. The check runs straight and turned by 30 degrees,
 * and again after another rebuild, so neither the direction nor a repeated rebuild may change a
 * result.
 */
#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "math/Float2Extensions.h"
#include "model/Indicators.h"

namespace tessor {
namespace {

std::vector<Float2> TurnAll(std::vector<Float2> points, float degrees) {
  for (Float2& point : points) point = Rotate(point, Angle::FromDegrees(degrees));
  return points;
}

TEST(UpdateRoom, CutsAndCoversTheFacesOfARoom) {
  for (const float degrees : {0.0f, 30.0f}) {
    SCOPED_TRACE(degrees);
    const auto turn = [&](Float2 point) { return TurnAll({point}, degrees).front(); };
    RoomStage stage;
    stage.AddWalls(TurnAll({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, degrees));
    const Ref<Wall> withDoor = stage.Room->Walls[0], withWindow = stage.Room->Walls[2];
    stage.AddAperture(withDoor, {900, 2000}, 500, 0);
    stage.AddAperture(withWindow, {1200, 1200}, 500, 1000);
    stage.AddBlock(turn({1000, 2900}), {800, 200, 1000}, degrees);

    const auto expectAreas = [&] {
      EXPECT_NEAR(BackgroundOf(*withDoor->FrontFace), 8.2, 0.001);
      EXPECT_NEAR(BackgroundOf(*withDoor->BackFace), 8.95, 0.001);
      // Inside, the wall has 4 * 2.5 = 10, less 1.44 for the window and 0.8 for the block that
      // touches it.
      EXPECT_NEAR(BackgroundOf(*withWindow->FrontFace), 7.76, 0.001);
      EXPECT_NEAR(BackgroundOf(*withWindow->BackFace), 9.31, 0.001);
      // 12, less 0.16 under the block, plus 0.9 * 0.15 in the doorway.
      EXPECT_NEAR(BackgroundOf(*stage.Room->Floor->Face), 11.975, 0.001);
      EXPECT_NEAR(BackgroundOf(*stage.Room->Ceiling->Face), 12, 0.001);
      EXPECT_EQ(std::ranges::count_if(stage.Room->Indicators, &IIndicator::IsIntrusive), 21);
    };
    expectAreas();
    stage.Rebuild();
    expectAreas();
  }
}

}  // namespace
}  // namespace tessor
