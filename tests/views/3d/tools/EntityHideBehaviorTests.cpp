/*
 * Checks what the 3D view hides so that the camera can see into the room. Each step sets the
 * camera or the selection, runs a frame and then asks the view about walls, ceiling and other
 * elements. The first test covers the walls and the ceiling from many viewpoints, the second the
 * things that stand at a wall or are set into it, and how a selection brings them back.
 */
#include <gtest/gtest.h>

#include "commands/elements/BoxCommands.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "model/project/ISelectionManager.h"
#include "viewmodel/EquippedRoom.h"
#include "views/3d/View3DStage.h"
#include "views/3d/ViewpointHelper.h"

namespace tessor {
namespace {

// Names the hidden walls by their side in the plan, where y runs down.
std::string HiddenOf(const View3DStage& stage) {
  // The names fit only a room of 4000 x 3000 mm with a corner at the origin. They are joined in
  // the order of the room's walls, which the expected texts have to follow.
  static constexpr const char* Names[] = {"top ", "right ", "bottom ", "left "};
  std::string hidden;
  for (const Ref<Wall>& wall : stage.Room().Walls) {
    if (!stage.View->IsCurrentlyHidden(wall)) continue;
    const Float2 middle = (wall->StartKnot->Location.ToMM() + wall->EndKnot->Location.ToMM()) / 2;
    hidden += Names[middle.Y == 0 ? 0 : middle.X == 4000 ? 1 : middle.Y == 3000 ? 2 : 3];
  }
  return hidden + (stage.View->IsCurrentlyHidden(stage.Room().Ceiling) ? "ceiling" : "");
}

// Tilt is positive downwards, and a pan of 0 looks towards negative y, 90° along x. For a way of
// (-5000, 4000, -3750) the tilt is about 30° and the pan about -129°.
Viewpoint LookAt(const Float3& from, const Float3& to) {
  const Float3 way = to - from;
  return {Angle::FromDegrees(45), from, Angle::FromRadians(std::atan2(-way.Z, way.XY().Length())),
          Angle::FromRadians(std::atan2(way.X, -way.Y))};
}

TEST(EntityHide, HidesTheWallsBeforeTheCameraAndTheCeilingBelowIt) {
  View3DStage stage;
  const Room& room = stage.Room();
  using namespace ViewpointHelper;
  // The last two viewpoints differ only in height: from 5000 the ceiling is hidden as well, from
  // 2400 it is not.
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

TEST(EntityHide, HidesWhatStandsAtAHiddenWallWithItsOpeningsUnlessItIsSelected) {
  EquippedRoom room(0);
  BoxObjectPositionInfo atTheWall = *room.Pillar->Position;
  // The pillar is moved close to the wall, so that it counts as standing at it.
  atTheWall.Location.Y = Distance::FromMM(200);
  DoAndCommit(room.Commands, New<MuralMoveResizeCommand>(*room.Room, room.Pillar, atTheWall));
  room.Frame();
  View3DStage stage(room.Room);
  const auto lookFrom = [&](float y) {
    stage.Camera().AssignFrom(LookAt({2000, y, 2400}, {2000, 1500, 1250}));
    stage.Frame();
  };
  // Goes through all six elements, so whatever is not in the list must be visible.
  const auto expectHidden = [&](const View3D::Items& expected) {
    for (const Ref<ModelObject>& item :
         View3D::Items{room.Door, room.Pillar, room.Niche, room.Cabinet, room.Slope, room.Skylight})
      EXPECT_EQ(stage.View->IsCurrentlyHidden(item), std::ranges::count(expected, item) == 1) << typeid(*item).name();
  };
  lookFrom(9000);
  expectHidden({room.Slope, room.Skylight});
  lookFrom(-6000);
  expectHidden({room.Door, room.Pillar, room.Niche});

  stage.Framework.SelectionManager->QueueForSelection(room.FrontWall);
  stage.Frame();
  // The selected wall is shown again and its door with it, but not what stands before it.
  expectHidden({room.Pillar, room.Niche});
  stage.Framework.SelectionManager->QueueForSelection(room.Pillar);
  stage.Frame();
  // Now the door is hidden again, while the niche appears together with the pillar.
  expectHidden({room.Door});
  stage.Framework.SelectionManager->QueueForDeselect();
  stage.Frame();
  expectHidden({room.Door});  // until the wall has been in sight again
  // Seen from the other side the wall is not in the way, which ends the effect of the earlier
  // selection. Back at the first place, all three are hidden again.
  lookFrom(9000);
  lookFrom(-6000);
  expectHidden({room.Door, room.Pillar, room.Niche});
}

}  // namespace
}  // namespace tessor
