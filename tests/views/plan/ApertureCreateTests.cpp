/*
 * Plays a user who places doors and windows in a floor plan with the pointer. The stage draws a
 * closed room, listens for the event with which the placing tool ends, and takes the tool in hand;
 * the tests then click, delete walls or drag them, and check the room, the selection and what can
 * be undone. The event carries the placed opening, or null if the tool ends without one.
 */
#include <gtest/gtest.h>

#include "commands/walls/WallCommands.h"
#include "model/elements/Aperture.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/plan/ExpectSoundRoom.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/floor/tools/ApertureCreateBehavior.h"
#include "views/plan/floor/tools/WallEditBehavior.h"

namespace tessor {
namespace {

using CrossBehaviorInteractionEvents::AperturePlacedBehaviorDeactivateEvent;

// A user with a door or window in hand, in a room of 4 × 3 m.
struct PlacingApertures : PlanStage<FloorView> {
  explicit PlacingApertures(OpeningType type, Float3 size) {
    Walls = AddWalls(Room(), {{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}}, Outline::Closed);
    Redraw();
    // Listening starts before the tool is taken, so no end of it can be missed.
    View->ToolManager().EventBus.EventPushed.Add(this, [this](const IEvent& e) {
      if (const auto* placed = dynamic_cast<const AperturePlacedBehaviorDeactivateEvent*>(&e))
        Ends.push_back(placed->Item);
    });
    Take(type, size);
  }
  void Take(OpeningType type, Float3 size) {
    const auto data = New<ConstructiveAperture>();
    data->OpeningType = type;
    data->BaseScale = Distance3::FromMM(size);
    Use(New<FloorBehaviors::ApertureCreateBehavior>(data, data->BaseScale));
  }

  std::vector<Ref<Wall>> Walls;
  std::vector<Ref<Aperture>> Ends;
};

TEST(ApertureCreate, PlacesOpeningsWhereTheyFit) {
  struct Case {
    const char* What;
    OpeningType Type;
    Float3 Size;
    Float2 Pointer;
    Float3 ExpectedSize, TopLeft;  // as one sees it from the room
    float MountingHeight;
  };
  const auto window = OpeningType::Window, door = OpeningType::Door;
  // Openings are centred on the pointer (4000 - 450 = 3550) and take the wall's depth of 150.
  // Windows start 1000 above the floor, but their top stays at 2400 or below: one of 1500 sinks to
  // 900, and one of 2450 is shortened to 2400. Near a corner an opening is pushed back: around
  // 4900 the door would end at 5350, so it covers 4100 to 5000. One wider than the wall gets the
  // wall's 3000.
  const std::vector<Case> cases{
      {"window", window, {900, 100, 1200}, {4000, 2100}, {900, 150, 1200}, {3550, 2000, 2200}, 1000},
      {"high window", window, {900, 100, 1500}, {4000, 2100}, {900, 150, 1500}, {3550, 2000, 2400}, 900},
      {"too high window", window, {900, 100, 2450}, {4000, 2100}, {900, 150, 2400}, {3550, 2000, 2400}, 0},
      {"door", door, {900, 100, 2000}, {5900, 3500}, {900, 150, 2000}, {6000, 3050, 2000}, 0},
      {"at the end", door, {900, 100, 2000}, {5990, 4900}, {900, 150, 2000}, {6000, 4100, 2000}, 0},
      {"too wide", door, {5000, 100, 2000}, {5900, 3500}, {3000, 150, 2000}, {6000, 2000, 2000}, 0}};
  for (const Case& opening : cases) {
    SCOPED_TRACE(opening.What);
    // A new stage for each case, so the room and the undo stack start empty of openings.
    PlacingApertures placing(opening.Type, opening.Size);
    placing.Click(opening.Pointer);
    ASSERT_EQ(placing.Room().Apertures.size(), 1u);
    const Ref<Aperture> placed = placing.Room().Apertures[0];
    EXPECT_EQ(placing.Framework.SelectionManager->Selection(), placed);
    EXPECT_EQ(placing.Ends, std::vector{placed});
    EXPECT_TRUE(placed->Scale.ToMM().EpsilonEquals(opening.ExpectedSize, 0.1f));
    EXPECT_TRUE(placed->FrontHalfCoordinateSpace().OriginNative.EpsilonEquals(opening.TopLeft, 0.1f))
        << placed->FrontHalfCoordinateSpace().OriginNative.ToString();
    EXPECT_NEAR(placed->MountingHeight.ToMM(), opening.MountingHeight, 0.1f);
    ExpectSoundRoom(placing);

    placing.Click(opening.Pointer);  // before the view model has taken the tool away
    EXPECT_EQ(placing.Room().Apertures.size(), 1u);
    placing.Commands().Undo();
    EXPECT_TRUE(placing.Room().Apertures.empty());
    // One undo must take back the whole placement. It also shows that the second click has left no
    // command behind.
    EXPECT_FALSE(placing.Commands().CanUndo());
  }
}

TEST(ApertureCreate, EndsWithTheLastWall) {
  PlacingApertures placing(OpeningType::Window, {900, 100, 1200});
  // Puts the tool onto a wall first, so that it has to let go of a wall that is then deleted.
  placing.MoveTo({4000, 2100});
  for (const Ref<Wall>& wall : placing.Walls)
    DoAndCommit(placing.Commands(), New<DeleteWallCommand>(placing.Room(), wall));
  // The tool ends with the next frame, once, and reports null. The click after it must find no
  // tool that places something.
  placing.Frame();
  EXPECT_EQ(placing.Ends, std::vector{Ref<Aperture>()});
  placing.Click({4000, 2100});
  EXPECT_TRUE(placing.Room().Apertures.empty());
}

int DrawnOpenings(const FloorView& view) {
  int count = 0;
  // Openings are recognised by their tag, so the result is the number of shapes tagged as an
  // aperture, whatever they look like.
  for (const auto& shape : view.VisibleShapes())
    count += shape->Tags.FindTagOfType<InteractiveItemTag<Aperture>>() != nullptr;
  return count;
}

// The openings follow their wall when the drag is over. If another tool ends it, it is taken back.
TEST(ApertureCreate, OpeningsHideWhileTheirWallIsDragged) {
  PlacingApertures placing(OpeningType::Window, {900, 100, 1200});
  placing.Click({4000, 2100});
  placing.Framework.SelectionManager->QueueForSelection(placing.Walls[0]);
  placing.Use(New<WallEditBehavior>());
  for (const bool isInterrupted : {false, true}) {
    EXPECT_EQ(DrawnOpenings(*placing.View), 1);
    // Read anew in each round, because the first drag really moves the wall, from 2000 to 1700.
    const float y = placing.Walls[0]->StartKnot->Location.Y.ToMM();
    // The point is inside the wall's thickness and left of the window, which begins at 3550, so
    // the wall is grabbed and not the opening.
    placing.Press({2500, y - 50});
    placing.MoveTo({2500, y - 350});
    EXPECT_EQ(DrawnOpenings(*placing.View), 0);
    // Taking another tool in the middle of the drag must put the wall back. The release that
    // follows belongs to no drag and must not move it.
    if (isInterrupted) placing.Use(New<WallEditBehavior>());
    placing.Release({2500, y - 350});
    EXPECT_EQ(DrawnOpenings(*placing.View), 1);
    const float moved = isInterrupted ? 0 : 300;
    EXPECT_NEAR(placing.Walls[0]->StartKnot->Location.Y.ToMM(), y - moved, 0.1f);
    EXPECT_NEAR(placing.Room().Apertures[0]->FrontHalfCoordinateSpace().OriginNative.Y, y - moved, 0.1f);
    ExpectSoundRoom(placing);
  }
}

}  // namespace
}  // namespace tessor
