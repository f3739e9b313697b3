/*
 * Places murals and a roof bevel by simulated clicks in a floor view and checks the model that
 * results. The fixture builds the walls and turns global snapping off; each test then hands the
 * view a creation tool, clicks and reads the room's lists. Expected places follow by hand from the
 * wall corners and the box sizes.
 */
#include "views/plan/floor/tools/MuralCreateTools.h"

#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "model/derived/MuralHelper.h"
#include "model/elements/Mural.h"
#include "model/project/ISelectionManager.h"
#include "views/plan/ExpectSoundRoom.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/floor/tools/RoofBevelCreateBehavior.h"

namespace tessor {
namespace {

struct PlacingMurals : PlanStage<FloorView> {
  explicit PlacingMurals(const std::vector<Float2>& corners, Outline outline = Outline::Closed) {
    Walls = AddWalls(Room(), corners, outline);
    Redraw();
    View->ToolManager().GlobalSnappingState = false;
  }
  // Expects one mural with this placement, then undoes it, which must take one step.
  void ExpectPlaced(Float2 center, Float3 size, float degrees) {
    // A failed ASSERT leaves only this helper, and the calling test goes on. The undo below
    // empties the room, so a test can call this again on the same stage.
    ASSERT_EQ(Room().Murals.size(), 1u);
    const Ref<Mural> mural = Room().Murals[0];
    EXPECT_EQ(Framework.SelectionManager->Selection(), mural);
    const BoxObjectPositionInfo& box = *mural->Position;
    EXPECT_TRUE(box.Location.ToMM().EpsilonEquals(Float3(center, size.Z / 2), 0.5f)) << box.Location.ToMM().ToString();
    EXPECT_TRUE(box.Scale.ToMM().EpsilonEquals(size, 0.5f)) << box.Scale.ToMM().ToString();
    // Compared modulo a full turn: 359.95 against 0 gives -0.05 and passes, while half a turn off
    // gives 180 and fails.
    EXPECT_NEAR(std::remainder(box.Rotation.ToDegrees() - degrees, 360.0f), 0, 0.1f);
    ExpectSoundRoom(*this);
    Click(center);  // before the view model has taken the tool away
    EXPECT_EQ(Room().Murals.size(), 1u);
    Commands().Undo();
    Frame();
    EXPECT_TRUE(Room().Murals.empty());
    EXPECT_FALSE(Commands().CanUndo());
  }

  std::vector<Ref<Wall>> Walls;
};

const std::vector<Float2> Rectangle{{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}};

TEST(MuralCreate, BlocksStandAlongTheNearestWall) {
  PlacingMurals placing(Rectangle);
  const auto factory = New<DefaultBlockFactory>(Ref<const MuralMetadata>(), Distance3::FromMM(1000, 200, 1200));
  placing.Use(New<FloorBehaviors::BlockCreateBehavior>(factory));
  // Half the depth of 200 puts the middle at 2000 + 100 = 2100; x stays the pointer's.
  placing.Click({4000, 2050});
  placing.ExpectPlaced({4000, 2100}, {1000, 200, 1200}, 0);
  placing.Use(New<FloorBehaviors::BlockCreateBehavior>(factory));
  // The wall at x = 6000 is nearest, 500 away, but the block only turns parallel to it; touching
  // it would mean x = 5900.
  placing.Click({5500, 3500});
  placing.ExpectPlaced({5500, 3500}, {1000, 200, 1200}, 90);
}

TEST(MuralCreate, CornerMuralsFillTheNearestInnerCorner) {
  const auto size = Distance3::FromMM(450, 450, 1000);
  PlacingMurals placing({{2000, 2000}, {6000, 2000}, {6000, 4000}, {4000, 4000}, {4000, 6000}, {2000, 6000}});
  placing.Use(New<FloorBehaviors::CornerMuralCreateBehavior>(Ref<const MuralMetadata>(), size));
  // The corner at (4000, 4000) is closest but juts in. Of the others, (6000, 4000) is about 1901
  // away and (4000, 6000) about 2052, so the end of the second wall wins.
  placing.Click({4100, 3950});  // next to a corner that juts into the room
  ASSERT_EQ(placing.Room().Bindings.size(), 1u);
  EXPECT_EQ(placing.Room().Bindings[0]->Parent->DataModelParent(), placing.Walls[1]->EndKnot);
  EXPECT_TRUE(As<CornerMural>(placing.Room().Murals.at(0)));
  ExpectSoundRoom(placing);

  // A corner whose walls are shorter than the mural.
  PlacingMurals inNiche({{2000, 2000}, {6000, 2000}, {6000, 5000}, {2300, 5000}, {2300, 5200}, {2000, 5200}});
  inNiche.Use(New<FloorBehaviors::CornerMuralCreateBehavior>(Ref<const MuralMetadata>(), size));
  inNiche.Click({2100, 5150});
  // The nearest corner, (2000, 5200), joins a wall of 300 and one of 3200, so the mural is cut to
  // 300 along the first and keeps its 450 along the second.
  const auto bounds = MuralHelper::GetFloorViewDrawableArea(*inNiche.Room().Murals.at(0)).GetBounds();
  EXPECT_NEAR(bounds.Width, 300, 0.5);
  EXPECT_NEAR(bounds.Height, 450, 0.5);

  PlacingMurals atOneWall({{2000, 2000}, {6000, 2000}}, Outline::Open);
  atOneWall.Use(New<FloorBehaviors::CornerMuralCreateBehavior>(Ref<const MuralMetadata>(), size));
  atOneWall.Click({5900, 2100});
  EXPECT_TRUE(atOneWall.Room().Murals.empty());
}

TEST(MuralCreate, ARightClickClosesAFreeOutline) {
  PlacingMurals placing(Rectangle);
  placing.Use(New<FloorBehaviors::FreeMuralCreateBehavior>(Ref<const MuralMetadata>()));
  placing.Click({3000, 3000});
  placing.Click({4000, 3000});
  placing.Click({4500, 3500}, MouseButton::Right);  // two corners enclose nothing
  EXPECT_TRUE(placing.Room().Murals.empty());
  placing.Click({4000, 3800});
  placing.Click({4500, 3500}, MouseButton::Right);
  // The refused close kept both corners, and the right click adds none: the triangle's bounds are
  // 1000 × 800, whereas a corner at x = 4500 would widen them to 1500.
  placing.ExpectPlaced({3500, 3400}, {1000, 800, 200}, 0);
}

TEST(RoofBevelCreate, PutsOneSlopeAboveAWall) {
  PlacingMurals placing(Rectangle);
  placing.Use(New<RoofBevelCreateBehavior>());
  placing.Click({4000, 2100});
  ASSERT_EQ(placing.Room().RoofBevels.size(), 1u);
  const Ref<RoofBevel> slope = placing.Room().RoofBevels[0];
  EXPECT_EQ(RoomExtensions::GetBoundParent(placing.Room(), *slope), placing.Walls[0]);
  EXPECT_NEAR(slope->DistanceFromWallTop.ToMM(), 1250, 0.1f);
  EXPECT_NEAR(slope->Angle.ToDegrees(), 45, 0.1f);
  ExpectSoundRoom(placing);

  // The wall already has its slope, so this click may neither add another nor leave a command; the
  // single undo below has to empty the history.
  placing.Use(New<RoofBevelCreateBehavior>());
  placing.Click({4000, 2100});
  EXPECT_EQ(placing.Room().RoofBevels.size(), 1u);

  placing.Commands().Undo();
  placing.Frame();
  EXPECT_TRUE(placing.Room().RoofBevels.empty());
  EXPECT_TRUE(placing.Room().Bindings.empty());
  EXPECT_FALSE(placing.Commands().CanUndo());
}

}  // namespace
}  // namespace tessor
