/*
 * Drags and taps a ruler across a floor plan, a region view and a wall's elevation, and reads the
 * result from the lengths among the visible shapes. RulerStage builds a closed room, takes the
 * ruler and turns global snapping off, so a test that wants snapping turns it on after
 * construction. Coordinates are in millimetres and the texts in centimetres, so 1000 mm read as
 * "100". Where snapping is tested, the pointer stops a little beside the expected edge, so that
 * the text tells a snapped end from one that was left where it fell.
 */
#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/RoofedRooms.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/base/Events.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/region/RegionView.h"
#include "views/plan/tools/RulerBehavior.h"
#include "views/plan/wall/WallView.h"

namespace tessor {
namespace {

// In a room of 4 × 3 m, with a ruler in the hand.
template <class TView>
struct RulerStage : PlanStage<TView> {
  explicit RulerStage(float length = 4000) : RulerStage({{0, 0}, {length, 0}, {length, 3000}, {0, 3000}}) {}
  // The base is built first, so Room() is ready when Walls is initialised. The base depends on
  // TView, which is why its members need "this->".
  explicit RulerStage(const std::vector<Float2>& corners) : Walls(AddWalls(this->Room(), corners, Outline::Closed)) {
    this->Redraw();
    this->Use(New<RulerBehavior>());
    this->View->ToolManager().GlobalSnappingState = false;
  }
  // The setting is static and would otherwise carry over into the next test.
  ~RulerStage() { Settings::IsHandHeldDevice = false; }

  Texts ShownLengths() const { return GetLengths(this->View->VisibleShapes()); }

  const std::vector<Ref<Wall>> Walls;
};

TEST(Ruler, MeasuresWhatIsDragged) {
  RulerStage<FloorView> stage;
  // Sides of 3000 and 4000 mm give 5000. The end lies outside the room, which doesn't shorten the
  // ruler.
  stage.Drag({500, 500}, {3500, 4500});
  EXPECT_EQ(stage.ShownLengths(), Texts{"500"});
  stage.MoveTo({100, 100});
  stage.View->SetZoom(stage.View->Zoom() * 2);
  EXPECT_EQ(stage.ShownLengths(), Texts{"500"});
  stage.Drag({500, 500}, {1500, 500});
  EXPECT_EQ(stage.ShownLengths(), Texts{"100"});
  stage.Click({1000, 1000});
  EXPECT_EQ(stage.ShownLengths(), Texts());
}

TEST(Ruler, MeasuresFromTapToTap) {
  for (const bool isHandHeld : {false, true}) {
    RulerStage<RegionView> stage;
    Settings::IsHandHeldDevice = isHandHeld;
    for (const float length : {1000.0f, 2000.0f}) {
      // In the second round this tap meets a finished measurement. It clears that one and starts
      // anew.
      stage.Tap({500, 500});
      EXPECT_EQ(stage.ShownLengths(), Texts());
      stage.Tap({500 + length, 500});
      EXPECT_EQ(stage.ShownLengths(), Texts{length == 1000 ? "100" : "200"});
    }
  }
}

TEST(Ruler, IsCorrectedByItsHandles) {
  RulerStage<FloorView> stage;
  Settings::IsHandHeldDevice = true;
  stage.Tap({1000, 1000});
  stage.Tap({2000, 1000});
  // The way to a handle has a fixed length on the screen, so dividing by the zoom gives it in the
  // plan. The end moves as far as its handle: 1000 mm to the right make 2000, and then 500 to the
  // left at the start make 2500.
  const float toHandle = Settings::RulerConnectionPathLength.ToMM() / stage.View->Zoom();
  stage.DragFinger({2000, 1000 + toHandle}, {3000, 1000 + toHandle});
  EXPECT_EQ(stage.ShownLengths(), Texts{"200"});
  stage.DragFinger({1000, 1000 + toHandle}, {500, 1000 + toHandle});
  EXPECT_EQ(stage.ShownLengths(), Texts{"250"});
}

TEST(Ruler, SnapsInTheElevation) {
  RulerStage<WallView> stage;
  stage.View->ChangeWall(stage.Walls[0]);
  stage.Frame();
  ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
  // Unsnapped, the ruler would read 96. Both ends are pulled outwards by 20 mm and onto one
  // height.
  stage.Drag({20, 1205}, {980, 1195});
  EXPECT_EQ(stage.ShownLengths(), (Texts{"400", "100"}));  // the wall's length, and the ruler's
}

TEST(Ruler, MeasuresToTheEndOfARoofSlopeInTheElevation) {
  RulerStage<WallView> stage(3973);
  AddSlope(stage.Room(), stage.Walls[0], 1000, 45);
  stage.Redraw();
  stage.View->ChangeWall(stage.Walls[0]);
  stage.Frame();
  ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
  // The wall's length of 3973 mm is no round number, so a grid can't give this result by chance.
  // Unsnapped, the ruler would read 396.3.
  stage.Drag({5, 500}, {3968, 500});
  EXPECT_EQ(stage.ShownLengths(), (Texts{"397.3", "397.3"}));
}

TEST(Ruler, MeasuresToTheEdgesOfWhatIsDrawn) {
  RulerStage<FloorView> stage;
  const auto addBlock = [&](Float2 place, float degrees) {
    const auto block = New<Block>(nullptr);
    *block->Position = {Distance3::FromMM(place.X, place.Y, 500), Angle::FromDegrees(degrees),
                        Distance3::FromMM(1000, 437, 1000)};
    stage.Room().Murals.push_back(block);
  };
  // The left edge lies at 1337 - 1000 / 2 = 837 mm, which is the 83.7 expected below.
  addBlock({1337, 1500}, 0);
  addBlock({3000, 1300}, 30);
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  const auto cupboard = stage.Room().Objects.emplace_back(New<RoomObject>(data));
  *cupboard->Position = {Distance3::FromMM(3000, 2800, 500), Angle(), Distance3::FromMM(1000, 363, 1000)};
  stage.Redraw();
  ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
  stage.Drag({840, 1400}, {5, 1400});
  EXPECT_EQ(stage.ShownLengths(), Texts{"83.7"});
  stage.Drag({2505, 2800}, {5, 2800});
  EXPECT_EQ(stage.ShownLengths(), Texts{"250"});
  // The front lies at 2800 - 363 / 2 = 2618.5, and the 381.5 mm to the wall read as 38.2. Snapping
  // to the cupboard's back at 2981.5 would give 36.3 instead.
  stage.Drag({3000, 2620}, {3000, 2995});
  EXPECT_EQ(stage.ShownLengths(), Texts{"38.2"}) << "from the front of the cupboard to the wall";
  stage.View->SetZoom(0.05f);
  // Left aslant by 35 mm, the ruler would be 383.1 mm long and read 38.3.
  stage.Drag({3000, 2620}, {3035, 2995});
  EXPECT_EQ(stage.ShownLengths(), Texts{"38.2"}) << "though it isn't pulled quite straight";

  // Half the block's depth is 218.5 mm, so these ends lie half a millimetre inside its edges.
  // Without snapping the text would be 43.6.
  const Float2 across = Rotate(Float2(0, 218), Angle::FromDegrees(30));
  stage.Drag(Float2(3000, 1300) - across, Float2(3000, 1300) + across);
  EXPECT_EQ(stage.ShownLengths(), Texts{"43.7"}) << "the grid doesn't pull the ends along the block";
}

// Nothing is drawn where two walls are cut at their corner.
TEST(Ruler, MeasuresToAWallBesideACornerThatJutsIn) {
  RulerStage<FloorView> stage({{0, 0}, {4000, 0}, {4000, 1500}, {2500, 1500}, {2500, 3000}, {1200, 3000}, {0, 3000}});
  ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
  // The ruler passes 60 mm beside the corner at {2500, 1500} and is let go 20 mm beyond the wall
  // at X = 2500.
  stage.Drag({5, 1560}, {2520, 1560});
  EXPECT_EQ(stage.ShownLengths(), Texts{"250"});
  stage.Drag({5, 2995}, {1205, 2995});
  EXPECT_EQ(stage.ShownLengths(), Texts{"120"}) << "to the joint of two walls in line";
}

TEST(Ruler, MeasuresFromCornerToCornerThoughJointsCrossBesideThem) {
  for (const float joint : {10, 27, 40}) {
    RulerStage<FloorView> stage(2400);
    // The offset shifts the joints from round to round, while the pointer stays 20 mm off the
    // walls at both ends. From corner to corner it is 2400 mm; unsnapped, the ruler would read
    // 236.
    const TiledRegionFactory tiles(MakeSchema(300, 300), Distance2::FromMM(150 + joint, 150 + joint));
    stage.Room().Floor->Face->AddRegion(tiles.MakeRegion(Area(0, 0, 2400, 3000), {}));
    stage.Redraw();
    stage.View->ToolManager().EventBus.PushEvent(DrawTilesInFloorOrWallView(true));
    ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
    stage.Drag({20, 20}, {2380, 20});
    EXPECT_EQ(stage.ShownLengths(), Texts{"240"}) << joint;
  }
}

TEST(Ruler, HidesTheDimensionsOfTheSelectionUntilItIsPutAway) {
  RulerStage<FloorView> stage;
  stage.Framework.SelectionManager->QueueForSelection(stage.Walls[0]);
  // The selection is queued, so a frame has to run before its dimensions show.
  stage.Frame();
  const Texts ofWall = stage.ShownLengths();
  // If nothing were shown here, the comparison at the end would hold even with the dimensions lost
  // for good.
  ASSERT_FALSE(ofWall.empty());
  stage.Drag({500, 500}, {1500, 500});
  EXPECT_EQ(stage.ShownLengths(), Texts{"100"});
  stage.View->ReplaceBehaviors({});
  stage.Frame();
  stage.Frame();
  EXPECT_EQ(stage.ShownLengths(), ofWall);
}

}  // namespace
}  // namespace tessor
