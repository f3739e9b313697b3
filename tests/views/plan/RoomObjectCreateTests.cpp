#include <gtest/gtest.h>

#include "model/BoxObjectPositionInfo.h"
#include "model/ISelectionManager.h"
#include "model/RoomObject.h"
#include "model/Settings.h"
#include "views/Events.h"
#include "views/plan/ExpectSoundRoom.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/floor/tools/RoomObjectCreateBehavior.h"

namespace tessor {
namespace {

// A user with a cupboard of 800 × 400 mm in hand.
struct Placing : PlanStage<FloorView> {
  explicit Placing(const std::vector<Float2>& corners, bool snaps) {
    AddWalls(Room(), corners, Outline::Closed);
    Redraw();
    View->ToolManager().GlobalSnappingState = snaps;
    View->ToolManager().SnappingStates[Settings::GridSnappingName] = false;
    TakeObject();
  }
  void TakeObject() {
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromMM(800, 400, 900);
    data->MountingHeight = Distance::FromMM(100);
    Tool = Use(New<FloorBehaviors::RoomObjectCreateBehavior>(data));
  }
  BoxObjectPositionInfo PlaceAt(Float2 pointer) {
    Click(pointer);
    const BoxObjectPositionInfo position = *Room().Objects.back()->Position;
    EXPECT_EQ(Framework.SelectionManager->Selection(), Room().Objects.back());
    Commands().Undo();
    return position;
  }

  Ref<FloorBehaviors::RoomObjectCreateBehavior> Tool;
};

const std::vector<Float2> Rectangle{{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}};

TEST(RoomObjectCreate, TurnsToTheNearestWallAndStaysInTheRoom) {
  const auto placeAt = [](Float2 pointer, bool isFree) {
    Placing placing(Rectangle, false);
    placing.Tool->PushEvent(FreeMovementModeChangeEvent(isFree));
    return placing.PlaceAt(pointer);
  };
  const auto expectAt = [](const BoxObjectPositionInfo& position, Float3 location, float degrees) {
    EXPECT_TRUE(position.Location.ToMM().EpsilonEquals(location, 0.5f)) << position.Location.ToMM().ToString();
    EXPECT_NEAR(std::remainder(position.Rotation.ToDegrees() - degrees, 360.0f), 0, 0.1f);
  };
  expectAt(placeAt({4000, 2500}, false), {4000, 2500, 550}, 0);
  expectAt(placeAt({4000, 2100}, false), {4000, 2200, 550}, 0);
  expectAt(placeAt({4000, 1200}, false), {4000, 2200, 550}, 0);
  expectAt(placeAt({5950, 2300}, false), {5800, 2400, 550}, 90);
  expectAt(placeAt({4000, 1200}, true), {4000, 1200, 550}, 0);
}

// Also to walls that run aslant.
TEST(RoomObjectCreate, SnapsFlushToWallsFromInside) {
  for (const float degrees : {0, 30, 90, 200}) {
    std::vector<Float2> corners = Rectangle;
    for (Float2& corner : corners)
      corner =
          Distance2::FromMM(corner).RotateAround(Distance2::FromMM(4000, 3500), Angle::FromDegrees(degrees)).ToMM();
    const Float2 along = (corners[1] - corners[0]).Normalize(), inwards = along.CwOrt();
    const Float2 middle = Float2::Lerp(corners[0], corners[1], 0.5f);
    Placing placing(corners, true);
    // 30 mm away from the wall, or as far in it.
    for (const float distance : {230, 170}) {
      const BoxObjectPositionInfo position = placing.PlaceAt(middle + inwards * distance + along * 13);
      placing.TakeObject();
      EXPECT_NEAR(Float2::Dot(position.Location.XY().ToMM() - middle, inwards), 200, 0.1f)
          << degrees << "°, " << distance;
    }
  }
}

}  // namespace
}  // namespace tessor
