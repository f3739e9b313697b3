/*
 * Places a cupboard in a room by simulated clicks and checks where it ends up: turned to the
 * nearest wall, kept inside the room, flush with slanted walls, undisturbed by floor joints and
 * plugged into a socket that fits. Placing builds the closed room, sets the snapping switch and
 * puts an object into the hand. PlaceAt clicks, copies the resulting position and undoes the step,
 * so one stage can serve several trials. Where a stage is used again, TakeObject hands out a new
 * object first.
 */
#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoomObject.h"
#include "model/project/ISelectionManager.h"
#include "model/tiling/Tilings.h"
#include "views/base/Events.h"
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
    TakeObject();
  }
  void TakeObject(std::vector<Ref<Punkt>> points = {}) {
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromMM(800, 400, 900);
    data->Punkts = std::move(points);
    // With a height of 900 mm the centre lies at 100 + 900 / 2 = 550 mm, the Z that the tests
    // below expect.
    data->MountingHeight = Distance::FromMM(100);
    Tool = Use(New<FloorBehaviors::RoomObjectCreateBehavior>(data));
  }
  BoxObjectPositionInfo PlaceAt(Float2 pointer) {
    Click(pointer);
    // The position is copied, since Undo takes the object out of the room again.
    const BoxObjectPositionInfo position = *Room().Objects.back()->Position;
    EXPECT_EQ(Framework.SelectionManager->Selection(), Room().Objects.back());
    Commands().Undo();
    return position;
  }

  Ref<FloorBehaviors::RoomObjectCreateBehavior> Tool;
};

const std::vector<Float2> RoomCorners{{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}};

TEST(RoomObjectCreate, TurnsToTheNearestWallAndStaysInTheRoom) {
  const auto placeAt = [](Float2 pointer, bool isFree) {
    Placing placing(RoomCorners, false);
    placing.Tool->PushEvent(FreeMovementModeChangeEvent(isFree));
    return placing.PlaceAt(pointer);
  };
  const auto expectAt = [](const BoxObjectPositionInfo& position, Float3 location, float degrees) {
    EXPECT_TRUE(position.Location.ToMM().EpsilonEquals(location, 0.5f)) << position.Location.ToMM().ToString();
    // The remainder folds the difference into -180° to 180°, so that a full turn counts as none.
    EXPECT_NEAR(std::remainder(position.Rotation.ToDegrees() - degrees, 360.0f), 0, 0.1f);
  };
  expectAt(placeAt({4000, 2500}, false), {4000, 2500, 550}, 0);
  // Half the depth is 200 mm and the wall stands at Y = 2000, so this pointer and the next one,
  // which is outside the room, both end at 2200.
  expectAt(placeAt({4000, 2100}, false), {4000, 2200, 550}, 0);
  expectAt(placeAt({4000, 1200}, false), {4000, 2200, 550}, 0);
  // The right wall is nearest here, 50 mm away. Turned by 90°, the object needs half its depth
  // along X, 6000 - 200 = 5800, and half its width along Y, 2000 + 400 = 2400.
  expectAt(placeAt({5950, 2300}, false), {5800, 2400, 550}, 90);
  expectAt(placeAt({4000, 1200}, true), {4000, 1200, 550}, 0);
}

// Snapping must also work for walls that are slanted or off the grid.
TEST(RoomObjectCreate, SnapsFlushToWallsFromInside) {
  for (const float degrees : {0, 30, 90, 200}) {
    std::vector<Float2> corners = RoomCorners;
    for (Float2& corner : corners)
      corner =
          Distance2::FromMM(corner).RotateAround(Distance2::FromMM(4000, 3500), Angle::FromDegrees(degrees)).ToMM();
    // A clockwise quarter turn from the first wall's direction points into the room. The dot
    // product below thus gives the distance from the wall, whatever the angle of the room.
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

TEST(RoomObjectCreate, NoJointPullsItOffTheWallAgainstWhichItIsPressed) {
  Placing placing(RoomCorners, true);
  const auto schema = MakeSchema(260, 90);
  schema->SetBanding(2);
  const auto tiles = TiledRegionFactory(schema).MakeRegion(Area(2000, 2000, 4000, 3000), {});
  placing.Room().Floor->Face->AddRegion(tiles);
  for (const float start : {0, 40, 80}) {
    tiles->StartingPointOffset = Distance2::FromMM(start, 0);
    placing.Redraw();
    // Flush with the left wall means 2000 + 200 = 2200. The changing offsets shift the joints, so
    // that they offer other places to snap to near the object.
    EXPECT_NEAR(placing.PlaceAt({2100, 3500}).Location.X.ToMM(), 2200, 0.1f) << start;
    placing.TakeObject();
  }
}

TEST(RoomObjectCreate, PlugsAnObjectIntoASocketThatFits) {
  for (const bool snaps : {false, true}) {
    Placing placing(RoomCorners, snaps);
    const auto makeSocket = [](float x, Float3 axis) {
      return New<Punkt>(Punkt{{x, 30, 900}, axis, {}, Punkt::PunktType::Socket});
    };
    // The sockets differ in their axis: the first has none set, like the pin below, and the second
    // points along X, so the pin fits the first one.
    placing.TakeObject({makeSocket(133, {}), makeSocket(700, Float3::UnitX())});
    placing.Click({4000, 3000});
    const Ref<RoomObject> holder = placing.Room().Objects.at(0);
    const auto sockets = RoomObjectDataExtensions::GetSockets(*holder->Data);
    const Float3 fitting = PunktExtensions::GetWorldSocketPosition(*sockets[0], *holder);
    const Float3 other = PunktExtensions::GetWorldSocketPosition(*sockets[1], *holder);
    const auto pin = New<Punkt>(Punkt{{400, 100, 0}, {}, {}});

    placing.TakeObject({pin});
    // The pointer rests on the fitting socket before it goes to the other one, to show that the
    // height taken there doesn't stick.
    placing.MoveTo(fitting.XY());
    EXPECT_NEAR(placing.PlaceAt(other.XY()).Location.Z.ToMM(), 550, 0.1f) << "back at its own height";

    placing.TakeObject({pin});
    // The click misses the socket by 40 and 50 mm, and the pin still lands on it, even with global
    // snapping off.
    placing.Click(fitting.XY() + Float2(40, -50));
    const Float3 pinPlace = PunktExtensions::GetWorldSocketPosition(*pin, *placing.Room().Objects.at(1));
    EXPECT_TRUE(pinPlace.EpsilonEquals(fitting, 0.1f)) << pinPlace.ToString();
    EXPECT_EQ(placing.Room().Bindings.size(), 1u);
    ExpectSoundRoom(placing);
    // One step takes back both the object and its binding, and the holder stays.
    placing.Commands().Undo();
    EXPECT_EQ(placing.Room().Objects, std::vector{holder});
    EXPECT_TRUE(placing.Room().Bindings.empty());
  }
}

}  // namespace
}  // namespace tessor
