#include <gtest/gtest.h>

#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "views/3d/View3DStage.h"
#include "views/3d/ViewpointHelper.h"

namespace tessor {
namespace {

// What is hidden, by the sides of the plan: y runs down there.
std::string HiddenOf(const View3DStage& stage) {
  static constexpr const char* Names[] = {"top ", "right ", "bottom ", "left "};
  std::string hidden;
  for (const Ref<Wall>& wall : stage.Room().Walls) {
    if (!stage.View->IsCurrentlyHidden(wall)) continue;
    const Float2 middle = (wall->StartKnot->Location.ToMM() + wall->EndKnot->Location.ToMM()) / 2;
    hidden += Names[middle.Y == 0 ? 0 : middle.X == 4000 ? 1 : middle.Y == 3000 ? 2 : 3];
  }
  return hidden + (stage.View->IsCurrentlyHidden(stage.Room().Ceiling) ? "ceiling" : "");
}

Viewpoint LookAt(const Float3& from, const Float3& to) {
  const Float3 way = to - from;
  return {Angle::FromDegrees(45), from, Angle::FromRadians(std::atan2(-way.Z, way.XY().Length())),
          Angle::FromRadians(std::atan2(way.X, -way.Y))};
}

TEST(EntityHide, HidesTheWallsBeforeTheCameraAndTheCeilingBelowIt) {
  View3DStage stage;
  const Room& room = stage.Room();
  using namespace ViewpointHelper;
  const struct {
    Viewpoint From;
    const char* Hidden;
  } Cases[] = {{GetTopViewpoint(room), "ceiling"},
               {GetLeftViewPoint(room), "left "},
               {GetRightViewPoint(room), "right "},
               {GetFrontViewPoint(room), "bottom "},
               {GetBackViewPoint(room), "top "},
               {GetCenterViewPoint(room), ""},
               {LookAt({7000, -2500, 5000}, {2000, 1500, 1250}), "top right ceiling"},
               {LookAt({7000, -2500, 2400}, {2000, 1500, 1250}), "top right "}};
  for (const auto& [from, hidden] : Cases) {
    stage.Camera().AssignFrom(from);
    stage.Frame();
    EXPECT_EQ(HiddenOf(stage), hidden) << from.Location.ToString();
  }
}

}  // namespace
}  // namespace tessor
