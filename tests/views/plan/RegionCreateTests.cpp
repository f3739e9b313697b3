/*
 * Draws new regions on a floor or wall with simulated mouse and finger strokes and checks the area
 * and placement that result. Each test builds a room, points a RegionView at one face, hands the
 * view a create tool, plays a stroke and reads the regions back from the model. Some tests switch
 * snapping off to check the plain numbers of a stroke, while others enable all snappings to see
 * which edges catch a corner. Where one stroke must not influence the next, it is undone in
 * between.
 */
#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/plan/PlanStage.h"
#include "views/plan/region/RegionView.h"
#include "views/plan/region/tools/RegionCreateTools.h"

namespace tessor {
namespace {

// An empty floor of 4000 × 3000 mm, shown with snapping off, so that a corner lands exactly where
// the pointer is. A test that wants snapping turns it on again after taking its tool.
struct DrawingRegions : PlanStage<RegionView> {
  DrawingRegions() {
    AddWalls(Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
    Redraw();
    View->ToolManager().GlobalSnappingState = false;
    View->SetFace(Room().Floor->Face, Room().Floor);
  }
  template <class TTool>
  void Take() {
    // Every call makes a new tool and a new factory, so no state of an earlier stroke is carried
    // into the next one.
    Use(New<TTool>(New<EmptyRegionFactory>()));
  }
  std::vector<Ref<SurfaceRegion>> Regions() { return View->Face()->Regions(); }
};

TEST(RegionCreate, DrawsRectanglesAndEllipsesFromCornerToCorner) {
  DrawingRegions drawing;
  // Expects a single region, selected, 800 × 500 mm, and undoes it so that the next tool starts on
  // an empty floor. The offset of the transform is the centre: (1000 + 1800) / 2 = 1400 and (1500
  // + 1000) / 2 = 1250. A failing ASSERT_EQ leaves the lambda alone, not the test, and then the
  // undo is skipped.
  const auto expectRegion = [&](double area) {
    ASSERT_EQ(drawing.Regions().size(), 1);
    const SurfaceRegion& region = *drawing.Regions()[0];
    EXPECT_EQ(drawing.Framework.SelectionManager->Selection().get(), &region);
    EXPECT_NEAR(region.OriginalArea.CalculateArea(), area, area * 0.002);
    EXPECT_NEAR(region.OriginalArea.GetBounds().X, 1000, 0.1);
    EXPECT_NEAR(region.Transform.Width(), 800, 0.1);
    EXPECT_NEAR(region.Transform.Height(), 500, 0.1);
    EXPECT_NEAR(region.Transform.OffsetX(), 1400, 0.1);
    EXPECT_NEAR(region.Transform.OffsetY(), 1250, 0.1);
    drawing.Commands().Undo();
    drawing.Frame();
  };
  drawing.Take<RectangularRegionCreateBehavior>();
  drawing.Drag({1000, 1500}, {1800, 1000});
  expectRegion(800 * 500);
  drawing.Take<EllipseRegionCreateBehavior>();
  // The same two corners in reverse order. Bounds and size must come out equal and positive
  // whichever corner the stroke starts from.
  drawing.DragFinger({1800, 1000}, {1000, 1500});
  expectRegion(800 * 500 * 3.14159 / 4);
}

// The measures lie beside the grid and beside the joints, and the walls differ in thickness.
TEST(RegionCreate, WhatIsLetGoAtAnEdgeTouchesIt) {
  RoomStage stage;
  AddWalls(*stage.Room, {{0, 0}, {3937, 0}, {3937, 3041}, {0, 3041}}, Outline::Closed);
  stage.Room->Walls[0]->Thickness = Distance::FromMM(365);
  stage.Rebuild();
  // The block is given by its centre, so it covers X from 2737 to 3937 and Y from 0 to 526,
  // filling one corner of the room.
  stage.AddBlock({3337, 263}, {1200, 526, 900});
  const Ref<ConstructionFace> floor = stage.Room->Floor->Face;
  for (const bool isTiled : {false, true}) {
    // The bare background is still in place when the second round reads it, because the first
    // round replaces nothing. The tiled region then takes over its area and transform, so the two
    // rounds differ in the covering alone.
    const Ref<SurfaceRegion> bare = floor->BackgroundRegion;
    if (isTiled)
      floor->BackgroundRegion =
          New<TiledSurfaceRegion>(bare->OriginalArea, bare->Transform, MakeSchema(300, 200), nullptr);
    // Made anew in each round and after the background is exchanged, so the view starts out with
    // the covering under test.
    PlanStage<RegionView> drawing(stage.Room);
    drawing.View->SetFace(floor, stage.Room->Floor);
    // Draws one rectangle and returns its bounds. They are copied before the undo takes the region
    // off the floor again, and the undo keeps its edges from catching the next stroke.
    const auto draw = [&](Float2 from, Float2 to) {
      drawing.Use(New<RectangularRegionCreateBehavior>(New<EmptyRegionFactory>()));
      ToolExtensions::EnableAllSnappings(drawing.View->ToolManager());
      drawing.Drag(from, to);
      const Geom2D::Rectangle2D bounds = floor->Regions().back()->OriginalArea.GetBounds();
      drawing.Commands().Undo();
      drawing.Frame();
      return bounds;
    };
    // Both ends stop short of the walls, by 10 mm at the start and by 7 and 11 mm at the end, and
    // must be pulled the rest of the way.
    const auto whole = draw({10, 10}, {3930, 3030});
    EXPECT_NEAR(whole.X, 0, 0.1);
    EXPECT_NEAR(whole.Y, 0, 0.1);
    EXPECT_NEAR(whole.MaxX(), 3937, 0.1);
    EXPECT_NEAR(whole.MaxY(), 3041, 0.1);
    // Ends 7 mm from the block's side at 3337 - 600 = 2737 and 4 mm from its front at 263 + 263 =
    // 526.
    const auto besideBlock = draw({10, 3030}, {2730, 530});
    EXPECT_NEAR(besideBlock.MaxX(), 2737, 0.1);
    EXPECT_NEAR(besideBlock.Y, 526, 0.1);
  }
}

// A bath from wall to wall hides where the floor and the wall behind it end.
TEST(RegionCreate, WhatIsDrawnToAHiddenEdgeIsThereOnceTheBlockBeforeItGoes) {
  RoomStage stage(New<Room>(Distance::FromMM(2463)));
  stage.AddWalls({{0, 0}, {3937, 0}, {3937, 3041}, {0, 3041}});
  // Covers Y from 2341 to 3041 on the floor and the lowest 560 mm of the wall behind it. Both
  // strokes below therefore end on a place that the block hides.
  stage.AddBlock({1968.5f, 2691}, {3937, 700, 560});
  const Ref<Wall> wall = stage.Room->Walls[2];
  const struct {
    Ref<ConstructionFace> Face;
    Ref<Construction> Owner;
    // The largest Y of the face in millimetres: the foot of the wall, as Y grows downwards there,
    // or the far side of the floor.
    float Edge;
  } cases[] = {{wall->FrontFace, wall, 2463}, {stage.Room->Floor->Face, stage.Room->Floor, 3041}};
  // Nothing is undone here, because each case draws on a face of its own.
  for (const auto& [face, owner, edge] : cases) {
    PlanStage<RegionView> drawing(stage.Room);
    drawing.View->SetFace(face, owner);
    drawing.Use(New<RectangularRegionCreateBehavior>(New<EmptyRegionFactory>()));
    ToolExtensions::EnableAllSnappings(drawing.View->ToolManager());
    drawing.Drag({5, 1200}, {3929, edge - 8});
    const Geom2D::Rectangle2D bounds = face->Regions().back()->OriginalArea.GetBounds();
    EXPECT_NEAR(bounds.X, 0, 0.1);
    EXPECT_NEAR(bounds.MaxX(), 3937, 0.1);
    EXPECT_NEAR(bounds.MaxY(), edge, 0.1);
  }
}

// Tiles end 50 mm from the line of a block's side, which is near the place where the border begins.
TEST(RegionCreate, DrawsABorderThoughItBeginsNearAnEdgeThatLeavesNoRoomForIt) {
  RoomStage stage;
  AddWalls(*stage.Room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  stage.Rebuild();
  stage.AddBlock({3500, 263}, {1000, 526, 900});
  const Ref<ConstructionFace> floor = stage.Room->Floor->Face;
  const auto placement = AffineTransform::CreateTransform(3000, 400, 0, {1500, 776});
  // Its upper side lies at 576, which is 50 mm from the block's front at 263 + 263 = 526.
  floor->AddRegion(New<EmptyRegion>(Area(0, 576, 3000, 400), placement));
  PlanStage<RegionView> drawing(stage.Room);
  drawing.View->SetFace(floor, stage.Room->Floor);
  for (const bool isUpwards : {false, true}) {
    drawing.Use(New<RectangularRegionCreateBehavior>(New<EmptyRegionFactory>()));
    ToolExtensions::EnableAllSnappings(drawing.View->ToolManager());
    // The border runs from 490 to 574. The end at 574 must move to the tiles at 576, while the one
    // at 490 must stay: moved to the block's line at 526, it would leave a strip of just 50 mm.
    const Float2 beside(2940, 490), across(1000, 574);
    // Drawn both ways, since the end near the block's line is the first corner in one round and
    // the last in the other.
    drawing.Drag(isUpwards ? across : beside, isUpwards ? beside : across);
    ASSERT_EQ(floor->Regions().size(), 2) << isUpwards;
    const Geom2D::Rectangle2D bounds = floor->Regions().back()->OriginalArea.GetBounds();
    EXPECT_NEAR(bounds.Y, 490, 0.1);
    EXPECT_NEAR(bounds.MaxY(), 576, 0.1);
    drawing.Commands().Undo();
    drawing.Frame();
  }
}

// The ledge's top draws both ends of the border to itself.
TEST(RegionCreate, DrawsABorderAcrossTheTopOfALedge) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  stage.AddBlock({2000, 100}, {2000, 200, 1250});
  const Ref<Wall> wall = stage.Room->Walls[0];
  PlanStage<RegionView> drawing(stage.Room);
  drawing.View->SetFace(wall->FrontFace, wall);
  drawing.Use(New<RectangularRegionCreateBehavior>(New<EmptyRegionFactory>()));
  ToolExtensions::EnableAllSnappings(drawing.View->ToolManager());
  // The stroke is 100 mm high with the ledge's top between its ends. If both ends went to that one
  // line, no height would be left, so each may move by 5 mm at most.
  drawing.Drag({500, 1200}, {3500, 1300});
  ASSERT_EQ(wall->FrontFace->Regions().size(), 1);
  const Geom2D::Rectangle2D bounds = wall->FrontFace->Regions()[0]->OriginalArea.GetBounds();
  EXPECT_NEAR(bounds.Y, 1200, 5);
  EXPECT_NEAR(bounds.MaxY(), 1300, 5);
}

// A hand slips, and whoever draws across a wall means the wall.
TEST(RegionCreate, DrawsNarrowRectanglesAtAWallAndNoneBeyondIt) {
  DrawingRegions drawing;
  // Makes a screen pixel stand for 5 mm of the room, taking zoom as screen length over real
  // length. Snapping distances depend on the zoom, so it is fixed before the cases are drawn.
  drawing.View->SetZoom(Settings::ScreenPixelSize.ToMM() / 5);
  drawing.Frame();
  // In the first case 10 goes to the wall at 0 and 60 stays. In the second, 3946 stays although
  // the wall is 54 mm away, and 4018 comes back to 4000. In the third, the pointer is 700 mm
  // beyond the wall and the rectangle still ends at it.
  const struct {
    Float2 From, To;
    float Left, Right;
  } cases[] = {
      {{60, 1320}, {10, 430}, 0, 60}, {{3946, 400}, {4018, 1200}, 3946, 4000}, {{2000, 400}, {4700, 1200}, 2000, 4000}};
  for (const auto& [from, to, left, right] : cases)
    for (const bool isFinger : {false, true}) {
      drawing.Take<RectangularRegionCreateBehavior>();
      ToolExtensions::EnableAllSnappings(drawing.View->ToolManager());
      isFinger ? drawing.DragFinger(from, to) : drawing.Drag(from, to);
      ASSERT_EQ(drawing.Regions().size(), 1) << from.X << " to " << to.X;
      const Geom2D::Rectangle2D bounds = drawing.Regions()[0]->OriginalArea.GetBounds();
      EXPECT_NEAR(bounds.X, left, 0.1);
      EXPECT_NEAR(bounds.MaxX(), right, 0.1);
      drawing.Commands().Undo();
      drawing.Frame();
    }
  // Half a circle is drawn as one that the wall cuts off.
  drawing.Take<EllipseRegionCreateBehavior>();
  // The circle is 2000 mm wide with its centre on the wall at X = 4000. Unlike a rectangle, it
  // keeps its full OriginalArea up to 5000, because ending it at the wall would squeeze its shape.
  drawing.Drag({3000, 400}, {5000, 2400});
  ASSERT_EQ(drawing.Regions().size(), 1);
  EXPECT_NEAR(drawing.Regions()[0]->OriginalArea.GetBounds().MaxX(), 5000, 0.1);
}

// In line with a place, there is nearly always some joint of a herringbone pattern.
TEST(RegionCreate, FindsTheCornersOfASingleTileInAnyPattern) {
  DrawingRegions drawing;
  const Ref<ConstructionFace> floor = drawing.View->Face();
  const Ref<SurfaceRegion> bare = floor->BackgroundRegion;
  constexpr float joint = 3;
  const auto schema =
      New<ModuleTilingSchema>(MakeHerringboneModule(joint), MakeTile(300, 100), Distance::FromMM(joint), Distance());
  const auto tiles = New<TiledSurfaceRegion>(bare->OriginalArea, bare->Transform, schema, nullptr);
  // Set directly on the model and not by a command, so the stage is redrawn before the tool looks
  // for joints.
  floor->BackgroundRegion = tiles;
  drawing.Redraw();
  const Float2 middle = Float2(float(tiles->Transform.OffsetX()), float(tiles->Transform.OffsetY()));
  // Gives (151.5, 51.5), so the corners that must be found span 303 × 103 mm around the middle.
  const Float2 half = Float2(300 + joint, 100 + joint) / 2;  // of the first tile, with its joints
  drawing.Take<RectangularRegionCreateBehavior>();
  ToolExtensions::EnableAllSnappings(drawing.View->ToolManager());
  drawing.Drag(middle - half + Float2(9, 7), middle + half - Float2(8, 9));
  const Geom2D::Rectangle2D bounds = drawing.Regions().back()->OriginalArea.GetBounds();
  EXPECT_NEAR(bounds.X, middle.X - half.X, 0.2);
  EXPECT_NEAR(bounds.Y, middle.Y - half.Y, 0.2);
  EXPECT_NEAR(bounds.MaxX(), middle.X + half.X, 0.2);
  EXPECT_NEAR(bounds.MaxY(), middle.Y + half.Y, 0.2);
}

TEST(RegionCreate, CreatesNothingTinyAndNothingWithoutAPress) {
  DrawingRegions drawing;
  drawing.Take<RectangularRegionCreateBehavior>();
  // 100 mm wide but 30 mm high: one short side is enough to refuse the region. The later stroke of
  // 60 × 60 mm is accepted.
  drawing.Drag({1000, 1000}, {1100, 1030});
  drawing.Click({1000, 1000});
  drawing.Release({2000, 2000});
  // Goes straight to the view's handler, with no press before it.
  drawing.View->OnMouseUp(drawing.MouseAt({500, 500}, MouseButton::Left));
  drawing.Press({1000, 1000}, MouseButton::Right);
  drawing.Release({2000, 2000});
  EXPECT_TRUE(drawing.Regions().empty());
  drawing.Drag({1000, 1000}, {1060, 1060});
  EXPECT_EQ(drawing.Regions().size(), 1);

  // The walls are near enough to draw the pointer to them.
  ToolExtensions::EnableAllSnappings(drawing.View->ToolManager());
  // Press and release fall on the same point, 55 mm from both walls. If one of them were drawn to
  // the corner and the other were not, a click would leave a small region behind.
  drawing.Click({3945, 2945});
  drawing.DragFinger({3945, 2945}, {3945, 2945});
  EXPECT_EQ(drawing.Regions().size(), 1);
}

// One side is two walls, and areas of the first one lie above those of the second.
TEST(RegionCreate, LaysANewAreaOnTopOfTheWholeSide) {
  PlanStage<RegionView> drawing;
  AddWalls(drawing.Room(), {{0, 0}, {2500, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  drawing.Redraw();
  const Ref<Wall> first = drawing.Room().Walls[0], second = drawing.Room().Walls[1];
  drawing.View->ToolManager().GlobalSnappingState = false;
  drawing.View->SetFace(first->FrontFace, first);
  // Returns the new region by way of the selection, which works because a created region is
  // selected. Nothing is undone, as each stroke builds on those before it.
  const auto draw = [&](Float2 from, Float2 to) {
    drawing.Use(New<RectangularRegionCreateBehavior>(New<EmptyRegionFactory>()));
    drawing.Drag(from, to);
    return drawing.Framework.SelectionManager->GetSelection<SurfaceRegion>();
  };
  draw({0, 1300}, {4000, 2500});
  // Lies past X = 2500, thus on the second wall, but inside the large area that belongs to the
  // first. Its full 400 × 400 = 160000 mm² must remain visible, which fails if the large area
  // covers it.
  EXPECT_NEAR(draw({2800, 1800}, {3200, 2200})->FinalArea.CalculateArea(), 160000, 1);
  // Above the large area, which begins at Y = 1300, so this one goes to the second wall and is the
  // single region counted there.
  draw({2800, 500}, {3200, 900});
  EXPECT_EQ(second->FrontFace->Regions().size(), 1) << "what lies on no other area stays with its wall";
}

TEST(RegionCreate, PlacesACopyWhereThePointerIs) {
  DrawingRegions drawing;
  const auto placement = AffineTransform::CreateTransform(400, 200, 0.5, Geom2D::Vector2D(1000, 1000));
  // A unit square around the origin, which the placement scales, turns and moves. Area and
  // transform thus describe the same rectangle, as the tool's two arguments must.
  const Area copied = Area(-0.5, -0.5, 1, 1).Transform(placement);
  drawing.Use(New<PredefinedRegionCreateBehavior>(New<EmptyRegionFactory>(), copied, placement));
  drawing.Click({2500, 1500});
  ASSERT_EQ(drawing.Regions().size(), 1);
  const SurfaceRegion& region = *drawing.Regions()[0];
  // The click at (2500, 1500) becomes the new centre, so the copy is shifted by (1500, 500) from
  // (1000, 1000) and keeps its angle.
  EXPECT_LT(Area::Compare(region.OriginalArea, copied.Translate(1500, 500)), 10);
  EXPECT_NEAR(region.Transform.OffsetX(), 2500, 0.1);
  EXPECT_NEAR(region.Transform.Angle(), 0.5, 1e-5);
}

}  // namespace
}  // namespace tessor
