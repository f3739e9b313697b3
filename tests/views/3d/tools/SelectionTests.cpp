/*
 * These tests cover what a click in the 3D view selects, and what the view draws around or on the
 * selection. Most of them drive a ToolStage3D and read the result from its selection or from the
 * scene objects after a frame. The shapes of highlight bodies are also checked without a view, by
 * asking SelectionBodies about the elements of an EquippedRoom.
 */
#include <gtest/gtest.h>

#include "commands/elements/MuralCommands.h"
#include "geometry/Material.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "viewmodel/EquippedRoom.h"
#include "views/3d/tools/PlacingTools3D.h"
#include "views/3d/tools/RegionEditBehavior3D.h"
#include "views/3d/tools/SelectionBodies.h"
#include "views/3d/tools/ToolStage3D.h"
#include "views/base/Events.h"

namespace tessor {
namespace {

constexpr Float3 MiddleOfFarWall(4000, 1500, 1250);

// A new list replaces the one before: once only walls are let through, a click no longer yields
// the block that the earlier list had allowed.
void Filter(const ToolStage3D& stage, std::vector<std::type_index> types) {
  stage.View->ToolManager().EventBus.PushEvent(ThreeDViewPickFilterChangeEvent(std::move(types)));
}

// The bounds of the highlight body around the selection; nullopt if there is none.
std::optional<BoundingBoxN<Float3>> FindHighlight(const ToolStage3D& stage) {
  // The highlight is known by the preset of its material, and objects without a material are
  // passed over. The first match counts, and its bounds are those of the mesh, without the
  // object's transform.
  for (const Ref<SceneObject>& object : stage.View->AllSceneObjects()) {
    const auto material = GetComponentOfType<MaterialComponent>(*object);
    if (material && material->Material()->String["preset"] == "SELECTION")
      return GetComponentOfType<GeometryFilterComponent>(*object)->Mesh().Bounds();
  }
  return std::nullopt;
}

void ExpectHighlight(const ToolStage3D& stage, const Float3& minimum, const Float3& maximum) {
  const auto bounds = FindHighlight(stage);
  // A failed ASSERT leaves only this function, so the calling test goes on.
  ASSERT_TRUE(bounds);
  EXPECT_TRUE(bounds->Minimum.EpsilonEquals(minimum, 0.5f)) << bounds->Minimum.ToString();
  EXPECT_TRUE(bounds->Maximum.EpsilonEquals(maximum, 0.5f)) << bounds->Maximum.ToString();
}

TEST(Selection3D, TakesTheNearestElementThatTheTabIsAbout) {
  ToolStage3D stage;
  // The block covers x from 2300 to 2700 and y from 1300 to 1700 and is 2000 high. It thus stands
  // between the camera and the middle of the far wall.
  RoomsMaker::AddBlock(stage.Room(), Distance3::FromMM(400, 400, 2000), Distance3::FromMM(2500, 1500, 1000), {}, {});
  // The block was added without a command, so the view is told about it and draws a frame before
  // anything is clicked.
  stage.Updates->InvalidateRoom();
  stage.Frame();
  const Ref<Wall> wall = stage.Room().Walls[2];
  const Ref<Mural> block = stage.Room().Murals[0];
  const struct {
    std::vector<std::type_index> Types;
    Ref<IPickableItem> Expected;
  } Cases[] = {{{typeid(Wall), typeid(Block)}, block}, {{typeid(Wall)}, wall}, {{typeid(Aperture)}, {}}};
  // The order matters for the last case: the wall is still selected then, so the null result shows
  // that a click which finds nothing clears the selection.
  for (const auto& [types, expected] : Cases) {
    Filter(stage, types);
    stage.Click(MiddleOfFarWall);
    EXPECT_EQ(stage.Selection(), expected);
  }
  Filter(stage, {typeid(EmptyRegion)});
  // The line of sight to y = 2500 passes the block at about y = 2050, well beside its edge at
  // 1700.
  stage.Click({4000, 2500, 1250});
  EXPECT_EQ(stage.Selection(), wall->FrontFace->BackgroundRegion);
}

TEST(Selection3D, LeavesDragsToTheCamera) {
  ToolStage3D stage;
  Filter(stage, {typeid(Wall)});
  constexpr Float2 Middle(500, 400);
  const Angle pan = stage.Camera().Pan();
  // Four pixels are a drag, which turns the camera and selects nothing; three pixels below still
  // count as a click.
  stage.DragPixels(Middle, {4, 0});
  EXPECT_FALSE(stage.Selection());
  EXPECT_NE(stage.Camera().Pan(), pan);
  // Sets the pan back to its first value, without which the last comparison would fail.
  stage.LookFrom({200, 1500, 1250});
  stage.DragPixels(Middle, {3, 0});  // a hand that slips
  EXPECT_EQ(stage.Selection(), stage.Room().Walls[2]);
  EXPECT_EQ(stage.Camera().Pan(), pan);
}

TEST(Selection3D, EnclosesWhatIsSelectedUntilItIsGone) {
  ToolStage3D stage;
  stage.Select(stage.Room().Walls[2]);
  // The wall fills x from 4000 to 4150, y from 0 to 3000 and z from 0 to 2500. The body is 25 mm
  // larger on each side, so it starts at x = 3975 and ends at 4175.
  ExpectHighlight(stage, {3975, -25, -25}, {4175, 3025, 2525});

  RoomsMaker::AddBlock(stage.Room(), Distance3::FromMM(400, 600, 800), Distance3::FromMM(2000, 1500, 400), {}, {});
  stage.Updates->InvalidateRoom();
  stage.Frame();
  const Ref<Mural> block = stage.Room().Murals[0];
  stage.Select(block);
  ExpectHighlight(stage, {1775, 1175, -25}, {2225, 1825, 825});

  // Nothing is deselected here by hand; the highlight has to go because its element does.
  stage.Do(New<DeleteMuralCommand>(stage.Room(), block));
  stage.Frame();
  EXPECT_FALSE(FindHighlight(stage));
}

TEST(Selection3D, EnclosesCornerBlocksAndSlopes) {
  ToolStage3D stage;
  stage.Use(New<CornerMuralCreateBehavior3D>(Ref<const MuralMetadata>(), Distance3::FromMM(500, 500, 2000)));
  // The triangle has its corners at (4000, 3000), (3500, 3000) and (4000, 2500). The second one
  // moves by 50 along the wall and by 50 along the slanted edge, which is 35.4 in x: 3500 - 50 -
  // 35.4 = 3414.6.
  stage.Click({4000, 2500, 1250});
  // Each corner of the triangle moves by 50 mm along both of its edges.
  ExpectHighlight(stage, {3414.6f, 2414.6f, -50}, {4050, 3050, 2050});

  const EquippedRoom attic(0);  // its slope rises by 45° from a height of 1500 at y = 3000
  // The slope runs from y = 3000, z = 1500 to y = 2000, z = 2500. Its body reaches 30 mm inwards
  // and 180 mm outwards at right angles to it, which at 45° is 21.2 and 127.3 along both axes:
  // 2000 - 21.2 = 1978.8 and 3000 + 127.3 = 3127.3.
  const BoundingBoxN<Float3> slope = SelectionBodies::Around(*attic.Slope).Bounds();
  EXPECT_TRUE(slope.Minimum.EpsilonEquals({0, 1978.8f, 1478.8f}, 0.5f)) << slope.Minimum.ToString();
  EXPECT_TRUE(slope.Maximum.EpsilonEquals({4000, 3127.3f, 2627.3f}, 0.5f)) << slope.Maximum.ToString();
}

TEST(Selection3D, EndsAtTheRoofWhereABlockDoes) {
  EquippedRoom attic(0);  // its slope rises by 45° from a height of 1500 at y = 3000
  // Takes the highest point within 60 mm of the place, since the body's corners lie outside those
  // of the block: 25 mm in x and y are 35 mm across. Without such a point the result is 0.
  const auto getHeightOver = [&](const Mural& block, Float2 place) {
    float highest = 0;
    for (const Float3 point : SelectionBodies::Around(block, *attic.Room).Points)
      if (point.XY().DistanceTo(place) < 60) highest = std::max(highest, point.Z);
    return highest;
  };
  RoomsMaker::AddBlock(*attic.Room, Distance3::FromMM(400, 2000, 2500), Distance3::FromMM(2000, 2000, 1250), {}, {});
  const Mural& partition = *attic.Room->Murals.back();
  // The block is 2500 high, but at y = 3000 the roof is at 1500, so the body ends at 1500 + 25.
  // From y = 2000 on the roof no longer cuts it, and it reaches 2500 + 25.
  EXPECT_NEAR(getHeightOver(partition, {2200, 3000}), 1525, 1);
  EXPECT_NEAR(getHeightOver(partition, {2200, 2000}), 2525, 1);
  EXPECT_NEAR(getHeightOver(partition, {2200, 1000}), 2525, 1);

  // This block starts at a height of 2200, while the roof above its y from 2700 to 2900 is at 1800
  // at most.
  RoomsMaker::AddBlock(*attic.Room, Distance3::FromMM(400, 200, 200), Distance3::FromMM(2000, 2800, 2300), {}, {});
  EXPECT_TRUE(SelectionBodies::Around(*attic.Room->Murals.back(), *attic.Room).Points.empty()) << "above the roof";
}

// From outside, the near wall is hidden, since it would hide the room.
TEST(Selection3D, ShowsNothingOfARegionWhoseWallIsHidden) {
  ToolStage3D stage;
  const auto tool = New<RegionEditBehavior3D>();
  stage.Use(tool);
  const Ref<Wall> wall = stage.Room().Walls[2];
  stage.Select(wall->FrontFace->BackgroundRegion);
  // Counted from inside with the region selected, as the number to which the view must return. The
  // region stays selected throughout.
  const size_t shown = stage.View->AllSceneObjects().size();
  stage.LookFrom({9000, 1500, 1250}, 270);
  ASSERT_TRUE(stage.View->IsCurrentlyHidden(wall));
  EXPECT_EQ(stage.View->AllSceneObjects().size(), shown - 2);  // its outline, and the mark of the tiles' start
  stage.LookFrom({200, 1500, 1250});
  EXPECT_EQ(stage.View->AllSceneObjects().size(), shown);
}

TEST(Selection3D, MarksTheStartPointOfARegionThatHasAnElevation) {
  ToolStage3D stage;
  const auto tool = New<RegionEditBehavior3D>();
  stage.Use(tool);
  const Ref<Wall> wall = stage.Room().Walls[2];
  const Ref<SurfaceRegion> region = wall->FrontFace->BackgroundRegion;
  region->StartingPointOffset = Distance2::FromMM(300, -200);
  stage.Select(region);
  const auto markers = tool->GetToolOverlay()->Items();
  ASSERT_EQ(markers.size(), 1u);
  const Float3 place = markers.front()->Transform().Position;
  // The offset is measured from the middle of the face. Its first part runs along y, and its
  // second one points downwards, so -200 raises the mark by 200.
  EXPECT_TRUE(place.EpsilonEquals(MiddleOfFarWall + Float3(0, 300, 200), 0.5f)) << place.ToString();
  stage.Select(wall->BackFace->BackgroundRegion);
  EXPECT_TRUE(tool->GetToolOverlay()->Items().empty());
}

}  // namespace
}  // namespace tessor
