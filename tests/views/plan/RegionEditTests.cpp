/*
 * Edits a selected region with strokes on its body, handles and tile pins, and checks the
 * placement, the start of the tiles and the undo history. The fixture selects a tiled region and
 * activates RegionEditBehavior. The tests then press, move and release at points worked out from
 * the region's known corners. While a stroke runs, the view draws in simple mode and shows a
 * preview, and the model changes with a command at the end. Handles and pins have sizes on the
 * screen, so their places in the room are converted with the current zoom.
 */
#include "views/plan/region/tools/RegionEditBehavior.h"

#include <gtest/gtest.h>

#include <numbers>

#include "commands/coverings/RegionCommands.h"
#include "math/vectors/Float2Extensions.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/PlanStage.h"

namespace tessor {
namespace {

// A tiled region of 1000 × 600 mm in the middle of a floor, selected.
struct EditingRegions : PlanStage<RegionView> {
  // At angle 0 the region spans X from 2500 to 3500 and Y from 1700 to 2300, and the strokes in
  // the tests start from these numbers. The selection is queued, so the closing Frame is needed
  // before handles and pins can be used.
  explicit EditingRegions(float angle = 0) {
    AddWalls(Room(), {{0, 0}, {6000, 0}, {6000, 4000}, {0, 4000}}, Outline::Closed);
    const auto placement = AffineTransform::CreateTransform(1000, 600, angle, Geom2D::Vector2D(3000, 2000));
    Region =
        New<TiledSurfaceRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement, MakeSchema(200, 200), nullptr);
    Room().Floor->Face->AddRegion(Region);
    Redraw();
    View->ToolManager().GlobalSnappingState = false;
    View->SetFace(Room().Floor->Face, Room().Floor);
    Framework.SelectionManager->QueueForSelection(Region);
    Use(New<RegionEditBehavior>());
    Frame();
  }
  // Checks after every test that no stroke left the view in simple mode or the region hidden.
  // UnhideRegion throws for a region that is not hidden, so the exception is the good outcome.
  ~EditingRegions() {
    EXPECT_FALSE(View->SimpleDrawingMode());
    EXPECT_THROW(View->UnhideRegion(Region), InvalidOperationError);
  }

  // Compares the area besides the transform, because the two are stored separately and an edit
  // must change them together.
  void ExpectPlacement(Float2 center, Float2 size, float angle) {
    EXPECT_NEAR(Region->Transform.OffsetX(), center.X, 0.5);
    EXPECT_NEAR(Region->Transform.OffsetY(), center.Y, 0.5);
    EXPECT_NEAR(Region->Transform.Width(), size.X, 0.5);
    EXPECT_NEAR(Region->Transform.Height(), size.Y, 0.5);
    EXPECT_NEAR(Region->Transform.Angle(), angle, 0.001);
    EXPECT_NEAR(Region->OriginalArea.CalculateArea(), size.X * size.Y, 1000);
  }
  // Proves that a gesture made exactly one step: there is one to undo, and none after it.
  void UndoTheOnlyStep() {
    Commands().Undo();
    Frame();
    EXPECT_FALSE(Commands().CanUndo());
  }

  // The region that the helpers and the destructor look at. A test that edits another region puts
  // that one here.
  Ref<TiledSurfaceRegion> Region;
};

TEST(RegionEdit, MovesSizesAndTurnsByTheHandles) {
  EditingRegions editing;
  // Starts inside the region, away from handles and pins, so the whole region moves by (200, 100).
  editing.Drag({2800, 1850}, {3000, 1950});
  editing.ExpectPlacement({3200, 2100}, {1000, 600}, 0);
  editing.UndoTheOnlyStep();

  // The opposite corner (2500, 1700) stays fixed, so the region becomes 3700 - 2500 = 1200 wide
  // and 2200 - 1700 = 500 high.
  editing.Drag({3500, 2300}, {3700, 2200});  // a corner
  editing.ExpectPlacement({3100, 1950}, {1200, 500}, 0);
  editing.UndoTheOnlyStep();

  // A side moves along its own normal. The 100 mm that the pointer goes down have no effect.
  editing.Drag({2500, 2000}, {2400, 2100});  // a side
  editing.ExpectPlacement({2950, 2000}, {1100, 600}, 0);
  editing.UndoTheOnlyStep();

  // The width would be 20 mm and is refused, so it stays 1000, while the height grows to 2400 -
  // 1700 = 700. The two directions are judged separately.
  editing.Drag({3500, 2300}, {2520, 2400});  // too narrow, but higher
  editing.ExpectPlacement({3000, 2050}, {1000, 700}, 0);
  editing.UndoTheOnlyStep();

  const float above =
      CoordinateSpaceConverter::ScreenToWorld(Settings::RotationGizmoOffset, editing.View->Zoom()).ToMM();
  // The turning handle stands above the middle of the upper side. Taking it from above the centre
  // to the right of it is a quarter turn, positive because Y grows downwards.
  editing.Drag({3000, 1700 - above}, {4000, 2000});
  editing.ExpectPlacement({3000, 2000}, {1000, 600}, std::numbers::pi_v<float> / 2);
  editing.UndoTheOnlyStep();
  editing.ExpectPlacement({3000, 2000}, {1000, 600}, 0);
}

TEST(RegionEdit, TurnsToTheAngleOfASlantedWall) {
  EditingRegions editing;
  // Changes the model without a command, hence the redraw and the new tool before snapping is
  // tried.
  editing.Room().Walls[2]->EndKnot->Location.Y += Distance::FromMM(700);  // the walls lean by 6.65° now
  editing.Redraw();
  editing.Use(New<RegionEditBehavior>());
  ToolExtensions::EnableAllSnappings(editing.View->ToolManager());
  editing.Frame();
  const float above =
      CoordinateSpaceConverter::ScreenToWorld(Settings::RotationGizmoOffset, editing.View->Zoom()).ToMM();
  const float slant = -std::atan2(700.f, 6000.f);
  // Aims at 1.1 times the slant, about 7.32°, which is 0.67° too far. The check allows 0.001
  // radians, or 0.06°, so it passes only if the angle snaps to the wall.
  editing.Drag({3000, 1700 - above}, Float2(3000, 2000) + Rotate(Float2(0, -1500), slant * 1.1f));
  editing.ExpectPlacement({3000, 2000}, {1000, 600}, slant);
}

TEST(RegionEdit, ThePreviewStopsAtItsLastSizeWhenASideGetsTooShort) {
  EditingRegions editing;
  editing.Press({3500, 2000});
  editing.MoveTo({2700, 2000});
  // This would leave a width of 10 mm. The preview keeps the 200 mm of the move before, from 2500
  // to 2700.
  editing.MoveTo({2510, 2000});
  EXPECT_EQ(GetBoundsOfTagged<RegionCreationPreviewTag>(editing.View->VisibleShapes()), Texts{"2500 1700 2700 2300"});
  editing.Release({2510, 2000});
  // Letting go there changes nothing: the region has its first width of 1000, not the 200 of the
  // preview.
  editing.ExpectPlacement({3000, 2000}, {1000, 600}, 0);
}

TEST(RegionEdit, SizesATurnedRegionAlongItsOwnAxes) {
  EditingRegions editing(std::numbers::pi_v<float> / 2);
  // After a quarter turn the region's own right side faces down, at Y = 2000 + 500. Of the
  // pointer's way, 200 mm count along the region's X axis and 50 mm across it are dropped.
  editing.Drag({3000, 2500}, {3050, 2700});  // the side at its own right
  editing.ExpectPlacement({3000, 2100}, {1200, 600}, std::numbers::pi_v<float> / 2);
}

TEST(RegionEdit, MovesTheStartOfTheTiles) {
  EditingRegions editing(std::numbers::pi_v<float> / 2);
  editing.Drag({3000, 2000}, {3050, 2020});
  // The offset is kept in the region's own axes. With the quarter turn its X points down and its Y
  // points left, so a stroke of (50, 20) becomes (20, -50).
  EXPECT_TRUE(editing.Region->StartingPointOffset.ToMM().EpsilonEquals({20, -50}, 0.5f))
      << editing.Region->StartingPointOffset.ToMM().ToString();
  editing.UndoTheOnlyStep();
  EXPECT_EQ(editing.Region->StartingPointOffset, Distance2::Zero);

  const auto points = editing.Region->TilingSchema->GetTilingKeyPointParameters();
  // Takes a pin more than 150 mm from the centre, where the tiles start now, so that choosing it
  // must change the offset.
  const auto away = std::ranges::find_if(points, [](const auto& point) {
    return Float2::Distance(point.WorldSpaceStartingPoint.ToMM(), {3000, 2000}) > 150;
  });
  ASSERT_NE(away, points.end());
  editing.MoveTo(away->WorldSpaceStartingPoint.ToMM());
  // The pin under the pointer is recognised by its highlight colour and a pen of width 2, and
  // there may be just one.
  const auto isLitPin = [](const auto& shape) {
    const auto* circle = dynamic_cast<const Pie*>(shape->Shape());
    return circle && circle->Pen.Color == Settings::RegionPinOffsetGizmoHighlightColor && circle->Pen.Width == 2;
  };
  EXPECT_EQ(std::ranges::count_if(editing.View->VisibleShapes(), isLitPin), 1);
  editing.Click(away->WorldSpaceStartingPoint.ToMM());
  const Float2 expected = away->WorldSpaceStartingPoint.ToMM() - Float2(3000, 2000);
  EXPECT_TRUE(editing.Region->StartingPointOffset.ToMM().EpsilonEquals({expected.Y, -expected.X}, 0.5f));
  editing.UndoTheOnlyStep();
}

TEST(RegionEdit, ANumberIsClickedLikeItsPin) {
  EditingRegions editing;
  const auto shapes = editing.View->VisibleShapes();
  const auto number = std::ranges::find_if(
      shapes, [](const auto& shape) { return shape->Tags.template FindTagOfType<TileKeyPointTextTag>() != nullptr; });
  ASSERT_NE(number, shapes.end());
  const Float2 corner = dynamic_cast<const Text&>(*(*number)->Shape()).BasePoint;
  const auto toWorld = [&](Distance length) {
    return CoordinateSpaceConverter::ScreenToWorld(length, editing.View->Zoom()).ToMM();
  };
  const float pixel = toWorld(Settings::ScreenPixelSize), radius = toWorld(Settings::RegionOffsetKeyPointRadius);
  // The number's base point lies one radius right of and below its pin. The click is 4 and 8
  // pixels further, beyond the pin's circle, and still has to choose that pin.
  editing.Click(corner + Float2(4, 8) * pixel);
  const Float2 pin = corner - Float2(radius, radius) - Float2(3000, 2000);
  EXPECT_TRUE(editing.Region->StartingPointOffset.ToMM().EpsilonEquals(pin, 0.5f));
  editing.UndoTheOnlyStep();
}

// The pins appear with the selection, and so below the pointer that has just selected the region.
TEST(RegionEdit, ASecondClickLaysNoTiles) {
  EditingRegions editing;
  constexpr Float2 pin(3100, 2100);  // the corner of a tile
  // Selects the region afresh with a click on the pin's place. Deselection is queued, so a frame
  // must pass before the click.
  const auto select = [&] {
    editing.Framework.SelectionManager->QueueForDeselect();
    editing.Frame();
    editing.Click(pin);
    EXPECT_EQ(editing.Framework.SelectionManager->Selection(), editing.Region);
  };
  select();
  // The pointer has not really left the place where it selected the region, and slips of 20 mm do
  // not change that. These clicks must not move the start of the tiles.
  for (const Float2 slip : {Float2(), Float2(20, 20), Float2(-20, 0)}) editing.Click(pin + slip);
  EXPECT_FALSE(editing.Commands().CanUndo());
  // A drag from the same place moves the whole region, not the start of its tiles.
  editing.Drag(pin, pin + Float2(200, 0));
  editing.ExpectPlacement({3200, 2000}, {1000, 600}, 0);
  editing.UndoTheOnlyStep();

  select();
  // Once the pointer has gone 100 mm away and come back, the pin answers to a click: (3100, 2100)
  // less the centre gives (100, 100).
  editing.MoveTo({3000, 2100});
  editing.Click(pin);
  EXPECT_TRUE(editing.Region->StartingPointOffset.ToMM().EpsilonEquals({100, 100}, 0.5f));
  editing.UndoTheOnlyStep();

  select();
  editing.Framework.SelectionManager->QueueForDeselect();
  editing.Frame();
  // By touch, the first tap meets a deselected region, and a second one 50 mm beside it must not
  // lay tiles either.
  editing.Tap(pin);
  editing.Tap(pin + Float2(50, 0));
  EXPECT_FALSE(editing.Commands().CanUndo());
}

TEST(RegionEdit, AClickOnAHandleSelectsWhatLiesBelowIt) {
  EditingRegions editing;
  const float above =
      CoordinateSpaceConverter::ScreenToWorld(Settings::RotationGizmoOffset, editing.View->Zoom()).ToMM();
  // Centred on the turning handle and twice as high as its distance, so the lower side of this
  // region touches the upper side of the edited one.
  const auto placement = AffineTransform::CreateTransform(1000, 2 * above, 0, Geom2D::Vector2D(3000, 1700 - above));
  const auto border =
      New<TiledSurfaceRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement, MakeSchema(200, 200), nullptr);
  editing.View->Face()->AddRegion(border);
  editing.Redraw();
  const ISelectionManager& selection = *editing.Framework.SelectionManager;
  editing.Click({3520, 2300});  // on the handle at a corner, 2 pixels beside the region
  EXPECT_EQ(selection.Selection(), editing.Region);
  editing.Click({3000, 1700 - above});
  EXPECT_EQ(selection.Selection(), border);
  EXPECT_FALSE(editing.Commands().CanUndo());
}

// The pins of small tiles are closer to each other than the pointer must be to hit them.
TEST(RegionEdit, TakesTheNearestPin) {
  EditingRegions editing;
  editing.Region->TilingSchema->ReplaceTiles({MakeTile(40, 40)});
  for (const Float2 pin : {Float2(0, 0), Float2(20, 0), Float2(20, 20)}) {
    // Sets the start 300 mm away before each tap. Without this, the pin at the centre would pass
    // even if the tap did nothing.
    const auto moveStart =
        New<SetRegionOffsetPointCommand>(editing.View->Face(), editing.Region, Distance2::FromMM(-300, 0));
    DoAndCommit(editing.Commands(), moveStart);
    editing.Redraw();
    editing.Frame();
    editing.Tap(Float2(3000, 2000) + pin);
    EXPECT_TRUE(editing.Region->StartingPointOffset.ToMM().EpsilonEquals(pin, 0.5f));
  }
}

TEST(RegionEdit, LeavesNoStepForAClickAndNothingHiddenWhenTheToolGoes) {
  EditingRegions editing;
  editing.View->ToolManager().GlobalSnappingState = true;
  editing.Use(New<RegionEditBehavior>());
  editing.Frame();
  // Snapping is on and the point lies on no round number, so a click that was taken for a drag
  // could shift the region and leave a step.
  editing.Click({2803, 1853});
  EXPECT_FALSE(editing.Commands().CanUndo());

  editing.Press({2800, 1850});
  editing.MoveTo({2900, 1900});
  // Takes the tool away in the middle of a stroke. The region must keep its place, and the
  // destructor checks that it is visible again.
  editing.View->ReplaceBehaviors({});
  editing.Frame();
  editing.ExpectPlacement({3000, 2000}, {1000, 600}, 0);
}

TEST(RegionEdit, EndsADragWhoseRegionIsUndone) {
  EditingRegions editing;
  const auto placement = AffineTransform::CreateTransform(600, 600, 0, Geom2D::Vector2D(1000, 1000));
  editing.Region = New<TiledSurfaceRegion>(Area(700, 700, 600, 600), placement, MakeSchema(200, 200), nullptr);
  // Created by a command, unlike the fixture's region, so that Undo can take it away during the
  // drag.
  DoAndCommit(editing.Commands(), New<CreateRegionCommand>(*editing.Framework.SelectionManager, editing.Region,
                                                           editing.View->Face(), false));
  editing.Framework.SelectionManager->QueueForSelection(editing.Region);
  editing.Frame();
  editing.Frame();
  editing.Press({1300, 1300});
  editing.MoveTo({1500, 1500});
  EXPECT_TRUE(editing.View->SimpleDrawingMode());
  // The region disappears while its corner is held. The moves and the release that follow must
  // neither commit a step nor drop the one that can be redone.
  editing.Commands().Undo();
  editing.Frame();
  editing.MoveTo({1600, 1600});
  editing.Release({1600, 1600});
  EXPECT_FALSE(editing.Commands().CanUndo());
  EXPECT_TRUE(editing.Commands().CanRedo());
}

TEST(RegionEdit, LeavesTheBackgroundWhereItIs) {
  EditingRegions editing;
  editing.Framework.SelectionManager->QueueForSelection(editing.View->Face()->BackgroundRegion);
  editing.Frame();
  // Starts on the floor outside the tiled region. The background fills its face and cannot be
  // moved, even when selected.
  editing.Drag({1000, 1000}, {1500, 1500});
  EXPECT_FALSE(editing.Commands().CanUndo());
}

}  // namespace
}  // namespace tessor
