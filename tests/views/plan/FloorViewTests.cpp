/*
 * Tests how the floor view draws a room and reacts to edits, the mouse, events and zoom. Each test
 * builds its own PlanStage, changes the room or sends input, and then inspects the shapes that the
 * view shows. Changes made directly to the model are followed by Redraw, while those committed
 * through commands need only Frame, which tests that the view notices them itself. The helpers
 * find shapes by their type or by the model object in their tags, and return an empty or zero
 * value when nothing matches.
 */
#include "views/plan/floor/FloorView.h"

#include <gtest/gtest.h>

#include "commands/RandomEditor.h"
#include "model/RecordedRooms.h"
#include "model/UseTextsOf.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/base/Events.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/FloorViewDrawingLayer.h"
#include "views/plan/floor/tools/BasePointDrawingBehavior.h"

namespace tessor {
namespace {

TEST(FloorView, FollowsEveryEditOfTheRoom) {
  for (unsigned seed = 0; seed < 3; seed++) {
    PlanStage<FloorView> stage(LoadRoom("open-chain"));
    RandomEditor editor(seed, stage.Framework.Document->Room, stage.Commands());
    FloorViewDrawingLayer& shown = stage.View->ViewLayer();
    for (int i = 0; i < 20; i++) {
      // Bound objects are hidden during edits 0, 5, 10 and 15, so the view also has to catch up on
      // changes that happened while they were hidden. They are shown again before the comparison.
      shown.ShowBoundObjects(i % 5 != 0);
      editor.Edit();
      // Edits 0, 7 and 14 are undone at once if possible, so the view must follow undo as well.
      if (i % 7 == 0 && stage.Commands().CanUndo()) stage.Commands().Undo();
      stage.Frame();
      shown.ShowBoundObjects(true);

      // A view created just now has seen none of the edits, so its drawing serves as the reference
      // for the one that was updated step by step. It is deactivated before the assertion, which
      // would leave the test on failure.
      const auto fresh = MakeView<FloorView>(stage.Framework, nullptr);
      stage.Redraw();
      const auto expected = Describe(fresh->ViewLayer().Items());
      fresh->Deactivate();
      ASSERT_EQ(Describe(shown.Items()), expected) << "seed " << seed << ", edit " << i;
    }
  }
}

std::string AreaLabel(const FloorView& view) {
  // The first text among the visible shapes counts as the area, so this suits only scenes without
  // other labels.
  for (const auto& shape : view.VisibleShapes())
    if (const auto* label = dynamic_cast<const Text*>(shape->Shape())) return label->TheText;
  return "";
}

TEST(FloorView, WritesTheAreaIntoRoomsThatAreLargeEnough) {
  UseTextsOf("English");
  PlanStage<FloorView> stage;
  EXPECT_EQ(AreaLabel(*stage.View), "");
  const auto walls = AddWalls(stage.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  stage.Redraw();
  EXPECT_EQ(AreaLabel(*stage.View), "12 m²");
  const auto shrink = [&](float depth) {
    // Moves the wall opposite y = 0 so that it lies at y = depth, with its ends still at x = 4000
    // and x = 0. The room then measures 4000 mm by depth.
    stage.Commands().Do(New<WallMoveCommand>(walls[2], stage.Room().Floor, stage.Room().Ceiling,
                                             Distance2::FromMM(4000, depth), Distance2::FromMM(0, depth)));
    stage.Commands().Commit();
    stage.Frame();
  };
  // 4000 x 499 mm is 1.996 m² and gets no label, while 4000 x 500 mm is exactly 2 m² and gets one.
  // The pair pins the limit from both sides, and also checks that a label that vanished comes
  // back.
  shrink(499);
  EXPECT_EQ(AreaLabel(*stage.View), "");
  shrink(500);
  EXPECT_EQ(AreaLabel(*stage.View), "2 m²");
}

// The colour of the drawing that shows whether an element is hovered or selected.
Float4 FillOf(const FloorView& view, const ModelObject& element) {
  for (const auto& shape : view.VisibleShapes()) {
    const auto* filled = dynamic_cast<const IFilledShape*>(shape->Shape());
    // The first filled shape of the element decides. Without one, the result is a default Float4.
    if (filled && shape->Tags.GetDataModelObject() == &element) return filled->Brush.Color;
  }
  return {};
}

Ref<RoomObject> MakeObject(Distance3 location) {
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  const auto object = New<RoomObject>(data);
  *object->Position = {location, {}, Distance3::FromMM(800, 800, 600)};
  return object;
}

TEST(FloorView, HighlightsWhatAClickWouldSelect) {
  PlanStage<FloorView> stage;
  const auto walls = AddWalls(stage.Room(), {{1000, 1000}, {5000, 1000}, {5000, 4000}, {1000, 4000}}, Outline::Closed);
  const auto low = MakeObject(Distance3::FromMM(3000, 2000, 300)),
             high = MakeObject(Distance3::FromMM(3200, 2000, 1500));
  // The higher object comes first in the list, so its place there is not the same as its rank by
  // height.
  stage.Room().Objects = {high, low};
  stage.Redraw();
  const auto plain = Describe(stage.View->ViewLayer().Items());

  const Float4 wallHovered = Settings::ConstructionHighlightColor,
               wallSelected = Settings::RectangularObjectSelectionColor;
  const Float4 hovered = Settings::RoomObjectPolygonHighlightColor, selected = Settings::RoomObjectPolygonSelectedColor;
  // The objects are 800 mm wide around their locations: low spans x from 2600 to 3400 and high
  // from 2800 to 3600. So x = 3100 hits both, and 2700 only low. The wall point lies 75 mm outside
  // the line y = 1000.
  const Float2 onWall(3000, 925), onBoth(3100, 2000), onLow(2700, 2000), nowhere(2000, 3500);

  stage.MoveTo(onWall);
  EXPECT_EQ(FillOf(*stage.View, *walls[0]), wallHovered);
  stage.View->ToolManager().OnPointerLeft();
  stage.Redraw();
  EXPECT_EQ(FillOf(*stage.View, *walls[0]), Settings::ConstructionFillColor);
  stage.Click(onWall);
  EXPECT_EQ(stage.Framework.SelectionManager->Selection(), walls[0]);
  // The mouse leaves the wall first, so that its selection colour is seen without hovering. Over
  // both objects, only the higher one may light up.
  stage.MoveTo(onBoth);
  EXPECT_EQ(FillOf(*stage.View, *walls[0]), wallSelected);
  EXPECT_EQ(FillOf(*stage.View, *high), hovered);
  EXPECT_NE(FillOf(*stage.View, *low), hovered);

  stage.Click(onLow);
  // Moving away ends the hovering over low, which leaves its selection colour to be checked.
  stage.MoveTo(nowhere);
  EXPECT_EQ(stage.Framework.SelectionManager->Selection(), low);
  EXPECT_EQ(FillOf(*stage.View, *low), selected);
  EXPECT_EQ(FillOf(*stage.View, *walls[0]), Settings::ConstructionFillColor);
  // A right click on empty floor keeps the selection. Only the left click below clears it.
  stage.Click(nowhere, MouseButton::Right);
  EXPECT_EQ(stage.Framework.SelectionManager->Selection(), low);

  stage.Click(nowhere);
  EXPECT_EQ(stage.Framework.SelectionManager->Selection(), nullptr);
  // Describe covers z hints, model objects, labels and bounds but no colours, so this finds
  // leftover or missing shapes, not a wrong fill.
  EXPECT_EQ(Describe(stage.View->ViewLayer().Items()), plain);
}

TEST(FloorView, DrawsWhatStandsHigherAboveTheRest) {
  PlanStage<FloorView> stage;
  const auto basin = MakeObject(Distance3::FromMM(3000, 2000, 900)),
             unit = MakeObject(Distance3::FromMM(3000, 2000, 300));
  const auto isBasinAbove = [&] {
    int above = 0, below = 0;
    for (const auto& shape : stage.View->VisibleShapes()) {
      // A shape belongs to the unit if one of its tags carries it. Every other shape counts as the
      // basin's, which works because the room has no walls here. The last shape of each group sets
      // its z-index, and if nothing is drawn both stay 0 and the result is false.
      const bool isOfUnit = std::ranges::any_of(shape->Tags, [&](const auto& tag) {
        const auto carrier = As<IItemCarrierTag>(tag);
        return carrier && carrier->Item() == unit.get();
      });
      (isOfUnit ? below : above) = shape->ZIndex;
    }
    return above > below;
  };
  stage.Room().Objects = {basin, unit};
  stage.Redraw();
  EXPECT_TRUE(isBasinAbove());
  // The unit rises from 300 to 2000 mm and passes the basin at 900 mm. The order in the list stays
  // the same, so only the height can swap them.
  unit->Position->Location.Z = Distance::FromM(2);
  stage.Redraw();
  EXPECT_FALSE(isBasinAbove());
}

size_t DrawnJoints(const FloorView& view) { return CountJoints(view.VisibleShapes()); }

TEST(FloorView, ShowsTheFloorsTilesWhileTheyAreWanted) {
  PlanStage<FloorView> stage;
  const auto walls = AddWalls(stage.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  const TiledRegionFactory tiles(MakeSchema(500, 500, 0));
  stage.Room().Floor->Face->AddRegion(tiles.MakeRegion(Area(0, 0, 4000, 3000), {}));
  stage.Redraw();
  const auto show = [&](bool isWanted) {
    stage.View->ToolManager().EventBus.PushEvent(DrawTilesInFloorOrWallView(isWanted));
  };
  EXPECT_EQ(DrawnJoints(*stage.View), 0u);
  // The tiles are requested twice, and the count taken afterwards must equal the one after a full
  // redraw, so the repeated request may not leave extra joints.
  show(true);
  show(true);
  const size_t joints = DrawnJoints(*stage.View);
  EXPECT_GT(joints, 12u);
  stage.Redraw();
  EXPECT_EQ(DrawnJoints(*stage.View), joints);

  // Moving a wall halves the room.
  DoAndCommit(stage.Commands(), New<WallMoveCommand>(walls[2], stage.Room().Floor, stage.Room().Ceiling,
                                                     Distance2::FromMM(4000, 1500), Distance2::FromMM(0, 1500)));
  // There is no redraw here: the view has to refit the tiles to the smaller floor after the commit
  // by itself.
  stage.Frame();
  EXPECT_LT(DrawnJoints(*stage.View), joints);
  show(false);
  EXPECT_EQ(DrawnJoints(*stage.View), 0u);
}

// The axes have the same length on the screen at every zoom.
TEST(FloorView, ShowsTheAxesAtTheOrigin) {
  PlanStage<FloorView> stage;
  stage.Use(New<BasePointDrawingBehavior>());
  for (const float zoom : {0.5f, 2.0f}) {
    stage.View->SetZoom(zoom);
    std::vector<std::vector<Float2>> lines;
    for (const auto& shape : stage.View->VisibleShapes())
      if (const auto* line = dynamic_cast<const Path*>(shape->Shape())) lines.push_back(line->Points);
    // The lines are in model units, so their length is divided by the zoom: 20 at zoom 0.5 and 5
    // at zoom 2, both 10 on the screen. The comparison also fixes the order, x axis before y axis,
    // and allows no other paths.
    EXPECT_EQ(lines, (std::vector<std::vector<Float2>>{{{0, 0}, {10 / zoom, 0}}, {{0, 0}, {0, 10 / zoom}}}));
  }
}

}  // namespace
}  // namespace tessor
