/*
 * Drives the region tab as a user would: an area is put on a wall or floor, selected, and then
 * resized, centred or brought to the front through the panel's actions. The fixture joins a
 * planner with a room built by hand; Add and Type each end with the frames that bring the model
 * and the shown values up to date. Results are read from the area's outline before clipping, from
 * the visible area, or from the values in the panel. Some tests show a room of their own in place
 * of the fixture's.
 */
#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "math/vectors/Float2Extensions.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/SampleServices.h"
#include "viewmodel/interactions/coverings/CoveringInteractions.h"
#include "views/base/View2DBase.h"

namespace tessor {
namespace {

// A room of 4 × 3 m, 2.5 m high, whose first wall has a window. The area that was added last is selected.
struct AreaInteractionTest : testing::Test, PlannerStage {
  AreaInteractionTest() : PlannerStage(New<SampleResources>()) {
    // Assigns only the services part of the state; the other fields keep their values.
    static_cast<PlannerServices&>(Proxy.Actions.Context.UiState) = MakeSampleServices();
    Stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    // The window reaches from 1500 to 2500 mm along the wall and begins 1000 mm above the floor.
    // Two of the size cases below touch these edges.
    Stage.AddAperture(Stage.Room->Walls[0], {1000, 1000}, 1500, 1000);
    Show(Stage.Room);
  }
  void Show(const Ref<Room>& room) {
    Proxy.Framework.Document->Room = room;
    Rebuild();
  }
  void Rebuild() {
    // Marks the room as changed; the frame that follows does the actual work, so the order
    // matters.
    Proxy.Framework.UpdatesManager->InvalidateRoom();
    Frame();
  }
  void Add(const Ref<ConstructionFace>& face, Float2 corner, Float2 size, float angle = 0) {
    // The area is a unit square around the origin that gets scaled, turned and moved. Its middle
    // therefore has to go to corner plus half the size, and a turn leaves that middle in place.
    const auto placement = AffineTransform::CreateTransform(size.X, size.Y, angle, Geom2D::Vector2D(corner + size / 2));
    Added = New<EmptyRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement);
    face->AddRegion(Added);
    Rebuild();
    Select(Added);
  }
  void Type(Float2 size) {
    Panel.OnRegionWidthHeightChanged(Distance2::FromMM(size));
    Frame();
  }
  // Taken from the outline before clipping, so it can reach beyond the wall or floor.
  Geom2D::Rectangle2D Bounds() const { return Added->OriginalArea.GetBounds(); }

  RoomStage Stage;
  RegionTabActions& Panel = Proxy.Actions.RightPanel.RegionTab;
  Ref<SurfaceRegion> Added;
};

// An edge that touches a wall, floor, ceiling or window stays where it is. A free area keeps its
// lower edge and its middle across, and is pushed back inside if it would pass a border. If both
// sides touch, the middle is kept across and the floor upright.
TEST_F(AreaInteractionTest, ATypedSizeGrowsAwayFromTheEdge) {
  // For "free", 200 more in width are split evenly, so 200 becomes 100. For "near a wall", 100 −
  // 200 would be −100, so the area stops at 0. For "near the ceiling", 1700 + 1200 exceeds 2500,
  // so it starts at 1300. For "from wall to wall", the middle stays at 2000 and the left edge
  // comes to 500.
  const struct {
    const char* Place;
    Float2 Corner, Size, Typed, NewCorner;  // the corners are the lower left ones, above the floor
  } cases[] = {{"on the floor", {1000, 0}, {800, 600}, {800, 1200}, {1000, 0}},
               {"in a corner", {0, 0}, {800, 600}, {1000, 1200}, {0, 0}},
               {"at the ceiling", {2800, 1900}, {800, 600}, {800, 1000}, {2800, 1500}},
               {"free", {200, 700}, {800, 600}, {1000, 900}, {100, 700}},
               {"near a wall", {100, 700}, {800, 600}, {1200, 600}, {0, 700}},
               {"near the ceiling", {200, 1700}, {800, 600}, {800, 1200}, {200, 1300}},
               {"from wall to wall", {0, 0}, {4000, 600}, {3000, 1200}, {500, 0}},
               {"from the floor to the ceiling", {200, 0}, {800, 2500}, {800, 1200}, {200, 0}},
               {"below the floor, too", {1000, -500}, {800, 900}, {800, 1200}, {1000, 0}},
               {"beyond both walls", {-50, 700}, {4100, 600}, {3000, 600}, {500, 700}},
               {"below the window", {1500, 400}, {1000, 600}, {1000, 300}, {1500, 700}},
               {"beside the window", {2500, 1200}, {400, 400}, {600, 400}, {2500, 1200}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.Place);
    // Wall coordinates run down from the ceiling while the table counts up from the floor: a
    // corner at 0 with a height of 600 becomes 2500 − 0 − 600 = 1900.
    Add(Stage.Room->Walls[0]->FrontFace, {c.Corner.X, 2500 - c.Corner.Y - c.Size.Y}, c.Size);
    Type(c.Typed);
    EXPECT_NEAR(Bounds().X, c.NewCorner.X, 0.1);
    EXPECT_NEAR(2500 - Bounds().MaxY(), c.NewCorner.Y, 0.1);
    EXPECT_NEAR(Bounds().Width, c.Typed.X, 1e-6);
    EXPECT_NEAR(Bounds().Height, c.Typed.Y, 1e-6);
  }
}

// 600 is typed for 60 cm, and then the right size.
TEST_F(AreaInteractionTest, AWrongSizeLeavesNothingBehindOnceTheRightOneIsTyped) {
  const Ref<ConstructionFace> wall = Stage.Room->Walls[0]->FrontFace;
  const auto expectBounds = [&](float x, float y, float width, float height) {
    const Geom2D::Rectangle2D bounds = Bounds();
    EXPECT_NEAR(bounds.X, x, 0.1);
    EXPECT_NEAR(2500 - bounds.MaxY(), y, 0.1);
    EXPECT_NEAR(bounds.Width, width, 0.1);
    EXPECT_NEAR(bounds.Height, height, 0.1);
  };
  // Each wrong size pushes the area against some border. With 3900 the left edge would be at 700 −
  // 1950, so it stops at 0; if the next size started from there, the area would stick to that wall
  // and not return to 300.
  for (const Float2 wrong : {Float2(800, 6000), {800, 1800}, {8000, 600}, {3500, 600}, {3900, 2400}}) {
    SCOPED_TRACE(wrong.ToString());
    Add(wall, {300, 1000}, {800, 600});
    Type(wrong);
    Type({800, 600});
    expectBounds(300, 900, 800, 600);
    Proxy.Actions.TopStrip.OnButtonUndoClick();
    Frame();
    Select(Added);
    Type({700, 500});
    // After the undo the first place still counts: its middle at 700 less half of 700 gives 350.
    expectBounds(350, 900, 700, 500);
  }

  const RegionTabStates& shown = Proxy.Actions.Context.UiState.RightPanel.RegionTab;
  // The wall is 4000 wide, so the excess is cut off, and the panel has to show the width that was
  // really given.
  Type({9000, 500});
  expectBounds(0, 900, 4000, 500);
  EXPECT_NEAR(shown.WidthValue().ToMM(), 4000, 0.1);

  // What was typed before the wall has changed is no longer corrected.
  Add(wall, {0, 1000}, {4000, 600});
  Type({1000, 600});
  expectBounds(1500, 900, 1000, 600);
  // With this wall moved, the area of 4000 would touch the left wall only and would stay at 0.
  // Expecting 1500 thus proves that the next size starts from the present area.
  Stage.Room->Walls[1]->StartKnot->Location = Mm(4100, 0);
  Stage.Rebuild();
  Type({1000, 500});
  expectBounds(1500, 900, 1000, 500);
}

TEST_F(AreaInteractionTest, AnAreaThatSticksOutShowsTheSizeThatIsSeenAndGrowsFromThat) {
  // Only the strip from 0 to 100 lies on the wall, and that is the width the panel shows.
  Add(Stage.Room->Walls[0]->FrontFace, {-900, 1000}, {1000, 600});
  const RegionTabStates& shown = Proxy.Actions.Context.UiState.RightPanel.RegionTab;
  EXPECT_NEAR(shown.WidthValue().ToMM(), 100, 0.1);
  const auto expectBounds = [&](float x, float width, float height) {
    EXPECT_NEAR(Bounds().X, x, 0.1);
    EXPECT_NEAR(Bounds().Width, width, 0.1);
    EXPECT_NEAR(Bounds().Height, height, 0.1);
  };
  // The width goes back just as it was shown, so only the height is an edit and the hidden 900 mm
  // must survive.
  Type({shown.WidthValue().ToMM(), 700});
  expectBounds(-900, 1000, 700);
  // A width that differs from the shown one replaces the visible strip, which starts at 0, and the
  // hidden part is dropped.
  Type({110, 700});
  expectBounds(0, 110, 700);

  // Turned by 90 degrees, the width runs upright from −300 to 500, of which 500 mm are below the
  // ceiling.
  Add(Stage.Room->Walls[0]->FrontFace, {1000, -300}, {800, 800}, Angle::FromDegrees(90).ToRadians());
  EXPECT_NEAR(shown.WidthValue().ToMM(), 500, 0.1) << "it lies on its side, and ends at the ceiling";
}

TEST_F(AreaInteractionTest, ATypedSizeKeepsTheMiddleOnTheFloorAndTheUndersideOfATurnedArea) {
  Add(Stage.Room->Floor->Face, {1000, 1000}, {800, 600});
  // The floor has no underside, so both middles stay: 1400 − 500 = 900 and 1300 − 100 = 1200.
  Type({1000, 200});
  EXPECT_NEAR(Bounds().X, 900, 0.1);
  EXPECT_NEAR(Bounds().Y, 1200, 0.1);

  Add(Stage.Room->Walls[0]->FrontFace, {200, 1300}, {600, 600}, Angle::FromDegrees(90).ToRadians());
  Type({900, 600});  // it lies on its side, so this width is its height
  // The lower edge was at 1300 + 600 = 1900 and stays there while the area grows upwards.
  EXPECT_NEAR(Bounds().MaxY(), 1900, 0.1);
  EXPECT_NEAR(Bounds().Height, 900, 0.1);
}

TEST_F(AreaInteractionTest, ATypedSizeGrowsAwayFromASlantedWallThatACornerTouches) {
  // The wall now leans from 4000 at its start to 3900 at its end, so at y = 1500, halfway, it
  // stands at 3950.
  Stage.Room->Walls[1]->EndKnot->Location = Mm(3900, 3000);
  Stage.Rebuild();
  Add(Stage.Room->Floor->Face, {3100, 900}, {850, 600});  // the wall stands at 3950 beside its lower corner
  Type({1200, 600});
  EXPECT_NEAR(Bounds().MaxX(), 3950, 0.1);
  EXPECT_NEAR(Bounds().Width, 1200, 0.1);
}

TEST_F(AreaInteractionTest, ATypedSizeIsThatOfWhatIsSeenAlsoBesideADoorAndBelowASlope) {
  Stage.AddAperture(Stage.Room->Walls[2], {900, 2010}, 2000, 0);  // the floor goes on below it
  // The area reaches to 3400, but beside the door the floor ends at 3000. That edge is kept, so
  // the new one is at 3000 − 1200 = 1800.
  Add(Stage.Room->Floor->Face, {3000, 2000}, {800, 1400});
  Type({800, 1200});
  EXPECT_NEAR(Bounds().Y, 1800, 0.1);
  EXPECT_NEAR(Bounds().MaxY(), 3000, 0.1);

  Stage.AddSlope(Stage.Room->Walls[1], 1000, 45);
  // The left edge is 800 mm from the sloped wall. At 45 degrees the slope meets the ceiling at
  // 1000 mm, so it is 200 mm below it here.
  Add(Stage.Room->Walls[0]->FrontFace, {3200, 0}, {600, 1500});  // the slope rises to 2300 mm there
  Type({600, 800});
  EXPECT_NEAR(2500 - Bounds().Y, 2300, 0.1);
  EXPECT_NEAR(Bounds().Height, 800, 0.1);
}

TEST_F(AreaInteractionTest, TheMiddleOfTheFloorIsThatOfTheRoom) {
  // Only two adjoining walls are made thick. If walls counted towards the floor, its middle would
  // move away from 2000 and 1500.
  for (const size_t wall : {0, 1}) Stage.Room->Walls[wall]->Thickness = Distance::FromMM(365);
  Stage.Rebuild();
  Add(Stage.Room->Floor->Face, {300, 400}, {800, 600});
  Panel.OnCenterHorizontallyButtonClick();
  Panel.OnCenterVerticallyButtonClick();
  EXPECT_NEAR(Bounds().CenterX(), 2000, 0.1);
  EXPECT_NEAR(Bounds().CenterY(), 1500, 0.1);
}

TEST_F(AreaInteractionTest, AnEditThatChangesNothingLeavesExactlyWhatWasThere) {
  const Ref<ConstructionFace> wall = Stage.Room->Walls[0]->FrontFace;
  // Uneven numbers and a turn make rounding likely, so recomputing the area instead of leaving it
  // alone would show up in the exact comparisons below.
  Add(wall, {333.3f, 1234.5f}, {777.7f, 555.5f}, 0.3f);
  // The first click really moves the area; what it leaves is the reference, and the second click
  // then has nothing to do.
  Panel.OnCenterHorizontallyButtonClick();
  const AffineTransform placement = Added->Transform;
  const std::string outline = Added->OriginalArea.ToString();
  const int64_t height = wall->GetRegionZIndex(*Added);
  Panel.OnCenterHorizontallyButtonClick();
  Panel.OnBringToFrontClick();
  Type({777.7f, 555.5f});
  EXPECT_EQ(Added->Transform, placement);
  EXPECT_EQ(Added->OriginalArea.ToString(), outline);
  EXPECT_EQ(wall->GetRegionZIndex(*Added), height);
}

// One side is two walls, and areas of the first one lie above those of the second.
TEST_F(AreaInteractionTest, ComesToTheFrontOfTheWholeSide) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {2500, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  Show(stage.Room);
  const Ref<ConstructionFace> first = stage.Room->Walls[0]->FrontFace, second = stage.Room->Walls[1]->FrontFace;
  Proxy.Actions.Context.UiState.LeftPanel.ActiveTab.Set(UiTab::Region);
  // The area belongs to the first wall, which is 2500 long, but reaches across the second one as
  // well.
  Add(first, {0, 1300}, {4000, 1200});
  Add(second, {300, 1800}, {400, 400});
  const Ref<SurfaceRegion> decor = Added;
  // The wide area covers it completely, so nothing of it can be seen yet.
  EXPECT_TRUE(decor->FinalArea.IsEmpty());

  const auto selected = [&] { return Proxy.Framework.SelectionManager->GetSelection<SurfaceRegion>(); };
  Panel.OnBringToFrontClick();
  Frame();
  // All of its 400 × 400 mm are visible now. For that it had to move to the first wall's face,
  // since areas there lie above those of the second.
  EXPECT_NEAR(selected()->FinalArea.CalculateArea(), 160000, 1);
  EXPECT_EQ(selected(), first->Regions().back());
  EXPECT_TRUE(second->Regions().empty());
  Proxy.Actions.TopStrip.OnButtonUndoClick();
  Frame();
  EXPECT_EQ(selected(), decor);
  EXPECT_EQ(second->Regions().back(), decor);
}

// One side is two walls, and an area over both belongs to the first one.
TEST_F(AreaInteractionTest, StaysSelectedInAnotherTabWhicheverWallOfTheSideIsShown) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {2500, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  Show(stage.Room);
  Add(stage.Room->Walls[0]->FrontFace, {0, 1300}, {4000, 1200});
  // The side is opened through the second wall, although the area belongs to the first.
  Select(stage.Room->Walls[1]);
  Proxy.Actions.TopStrip.OnButtonWallViewClick();
  // Starts in another tab, so that the click on the region tab is a real change.
  Proxy.Actions.LeftPanel.OnTileTabClick();
  Select(Added);
  for (const auto& click : {&LeftPanelActions::OnRegionTabClick, &LeftPanelActions::OnJointTabClick}) {
    (Proxy.Actions.LeftPanel.*click)();
    Frame();
    EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), Added);
  }
}

// In the other tabs, a click on a wall would lay its tiles anew.
TEST_F(AreaInteractionTest, StartPointsAreOfferedWithTheTilesOnly) {
  LeftPanelActions& tabs = Proxy.Actions.LeftPanel;
  Select(Stage.Room->Walls[1]);
  Proxy.Actions.TopStrip.OnButtonWallViewClick();
  tabs.OnTileTabClick();
  Select(Stage.Room->Walls[1]->FrontFace->BackgroundRegion);
  CoveringInteractions::AssignTilingToSelectedRegion(Proxy.Actions.Context, MakeTileItem("tile"));
  // The tile tab stands between others, so the points have to appear on entering it and vanish on
  // leaving.
  for (const auto& click : {&LeftPanelActions::OnJointTabClick, &LeftPanelActions::OnTileTabClick,
                            &LeftPanelActions::OnMaterialTabClick, &LeftPanelActions::OnRegionTabClick}) {
    (tabs.*click)();
    Frame();
    Frame();
    // Without a tiled selection, missing start points would prove nothing.
    EXPECT_TRUE(Proxy.Framework.SelectionManager->GetSelection<TiledSurfaceRegion>());
    const bool areOffered = std::ranges::any_of(Proxy.CurrentView2D()->VisibleShapes(), [](const auto& shape) {
      return shape->Tags.template FindTagOfType<TileKeyPointTextTag>() != nullptr;
    });
    EXPECT_EQ(areOffered, click == &LeftPanelActions::OnTileTabClick);
  }
}

TEST_F(AreaInteractionTest, ATurnedFloorHasTheSizeOfItsWalls) {
  std::vector<Float2> corners{{0, 0}, {3900, 0}, {3900, 3030}, {0, 3030}};
  // Along the axes the turned floor would measure 3900 · cos 30° + 3030 · sin 30°, about 4893 mm.
  // The panel must measure along the walls instead.
  for (Float2& corner : corners) corner = Rotate(corner, Angle::FromDegrees(30));
  RoomStage turned;
  turned.AddWalls(corners);
  Show(turned.Room);
  Select(turned.Room->Floor->Face->BackgroundRegion);
  const RegionTabStates& shown = Proxy.Actions.Context.UiState.RightPanel.RegionTab;
  EXPECT_NEAR(shown.WidthValue().ToMM(), 3900, 0.5);
  EXPECT_NEAR(shown.HeightValue().ToMM(), 3030, 0.5);
}

}  // namespace
}  // namespace tessor
