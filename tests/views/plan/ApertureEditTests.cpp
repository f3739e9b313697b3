/*
 * Places a window with the creating tool, then drags it or its ends with the editing tool and
 * checks where it lands, how wide it is and which wall it is bound to. The first two tests share a
 * room and a window, and their helper undoes its own drag, so the next call starts from the same
 * window again. The two tests below a roof build their own stage, because there the height of the
 * window matters as well.
 */
#include "views/plan/floor/tools/ApertureMoveResizeBehavior.h"

#include <gtest/gtest.h>

#include "model/derived/RoofedRooms.h"
#include "model/elements/Aperture.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "views/plan/ExpectSoundRoom.h"
#include "views/plan/floor/tools/ApertureCreateBehavior.h"

namespace tessor {
namespace {

// A window of 900 mm in the middle of the upper wall of a room of 4 × 3 m.
struct EditingApertures : PlanStage<FloorView> {
  EditingApertures() {
    Walls = AddWalls(Room(), {{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}}, Outline::Closed);
    Redraw();
    // Without snapping the pointer alone decides the result, so the expected numbers can be exact.
    View->ToolManager().GlobalSnappingState = false;
    const auto data = New<ConstructiveAperture>();
    data->OpeningType = OpeningType::Window;
    data->BaseScale = Distance3::FromMM(900, 100, 1200);
    Use(New<FloorBehaviors::ApertureCreateBehavior>(data, data->BaseScale));
    // The window is centred on the click: it starts at 4000 - 450 = 3550 and ends at 4450. The
    // drags in the tests rely on these two numbers.
    Click({4000, 2100});
    Window = Room().Apertures.at(0);
    // The history is emptied after the placing, so that CanUndo speaks of the drags alone.
    Commands().Clear();
    Use(New<FloorBehaviors::ApertureMoveResizeBehavior>());
  }
  // `from` and `to` are places of the pointer. `start` is the end of the window from which its
  // width runs on along the host wall.
  void ExpectAfterDrag(Float2 from, Float2 to, Float2 start, float width, const Ref<Wall>& host) {
    SCOPED_TRACE(to.ToString());
    Drag(from, to);
    const Float3 origin = Window->FrontHalfCoordinateSpace().OriginNative;
    EXPECT_TRUE(origin.EpsilonEquals(Float3(start, 2200), 0.1f)) << origin.ToString();
    EXPECT_NEAR(Window->Scale.X.ToMM(), width, 0.1f);
    EXPECT_EQ(RoomExtensions::GetBoundParent(Room(), *Window), host);
    ExpectSoundRoom(*this);
    // A drag that leaves the window where it was makes no step, so there may be nothing to undo.
    // Otherwise one undo must be enough and must bring back the width of 900.
    if (Commands().CanUndo()) Commands().Undo();
    Frame();
    EXPECT_FALSE(Commands().CanUndo());
    EXPECT_NEAR(Window->Scale.X.ToMM(), 900, 0.1f);
  }

  std::vector<Ref<Wall>> Walls;
  Ref<Aperture> Window;
};

TEST(ApertureEdit, MovesAlongTheWallAndToAnother) {
  EditingApertures editing;
  // Taken in its middle, the window moves by 500, from 3550 to 4050. In the next drag 3550 - 1900
  // = 1650 would lie before the corner, so it stops at 2000. In the third the hand is in the
  // middle again, on the other wall: 3500 - 450 = 3050.
  editing.ExpectAfterDrag({4000, 1925}, {4500, 1950}, {4050, 2000}, 900, editing.Walls[0]);
  editing.ExpectAfterDrag({4000, 1925}, {2100, 1950}, {2000, 2000}, 900, editing.Walls[0]);
  editing.ExpectAfterDrag({4000, 1925}, {5950, 3500}, {6000, 3050}, 900, editing.Walls[1]);
  editing.Click({4100, 1925});
  EXPECT_FALSE(editing.Commands().CanUndo());
  // It goes as far as the hand, wherever it is taken.
  editing.ExpectAfterDrag({3700, 1925}, {3800, 1950}, {3650, 2000}, 900, editing.Walls[0]);
  // The hand is 4300 - 3550 = 750 from the start and keeps that distance on the other wall: 3500 -
  // 750 = 2750.
  editing.ExpectAfterDrag({4300, 1925}, {5950, 3500}, {6000, 2750}, 900, editing.Walls[1]);

  // A block that is lower than the window can't host it.
  RoomsMaker::AddBlock(editing.Room(), Distance3::FromMM(1000, 200, 300), Distance3::FromMM(4000, 3000, 150), {}, {});
  editing.Redraw();
  editing.ExpectAfterDrag({4000, 1925}, {4000, 3000}, {3550, 2000}, 900, editing.Walls[0]);
}

TEST(ApertureEdit, HandlesMoveOneEnd) {
  EditingApertures editing;
  // The end follows the hand by 110 while the start stays, so 900 becomes 1010. The other handle
  // moves the start by 100 and leaves the end at 4450.
  editing.ExpectAfterDrag({4450, 1925}, {4560, 1900}, {3550, 2000}, 1010, editing.Walls[0]);
  editing.ExpectAfterDrag({3550, 1925}, {3450, 1900}, {3450, 2000}, 1000, editing.Walls[0]);
  // A handle dragged beyond the wall ends at the corner, and beyond the window's other end at the smallest size.
  editing.ExpectAfterDrag({4450, 1925}, {6450, 1925}, {3550, 2000}, 2450, editing.Walls[0]);
  // The end stays at 4450, so the width is 4450 - 2000 = 2450.
  editing.ExpectAfterDrag({3550, 1925}, {1000, 1925}, {2000, 2000}, 2450, editing.Walls[0]);
  editing.ExpectAfterDrag({4450, 1925}, {3450, 1925}, {3550, 2000}, 10, editing.Walls[0]);
}

// Below a slope of 45° that starts at a height of 1 m. The window hangs at the wall across it, from 1.2 to 2.2 m.
TEST(ApertureEdit, KeepsAWindowBelowTheRoof) {
  PlanStage<FloorView> stage(MakeRoofedRoom({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{0, 1000}}));
  stage.View->ToolManager().GlobalSnappingState = false;
  const auto data = New<ConstructiveAperture>();
  data->OpeningType = OpeningType::Window;
  data->BaseScale = Distance3::FromMM(800, 100, 1000);
  stage.Use(New<FloorBehaviors::ApertureCreateBehavior>(data, data->BaseScale));
  stage.Click({4050, 100});
  const Ref<Aperture> window = stage.Room().Apertures.at(0);
  // At a distance Y from its wall the roof is 1000 + Y high. The start is the upper corner on the
  // low side, so this equation means that the corner touches the roof. With the top at 2200 that
  // is at Y = 1200.
  const auto expectStart = [&](const char* what) {
    const Float3 start = window->FrontHalfCoordinateSpace().OriginNative;
    EXPECT_NEAR(start.Y, start.Z - 1000, 2) << what;
  };
  expectStart("placed");
  stage.Use(New<FloorBehaviors::ApertureMoveResizeBehavior>());
  // The window is 800 wide, so this is the place of its middle. Dropped at 2500 it starts at 2500
  // - 400 = 2100, clear of the roof.
  const float middle = window->FrontHalfCoordinateSpace().OriginNative.Y + 400;
  stage.Drag({4050, middle}, {4050, 2500});
  EXPECT_NEAR(window->FrontHalfCoordinateSpace().OriginNative.Y, 2100, 2);
  stage.Drag({4050, 2500}, {4050, 100});
  expectStart("moved");
  // The window is back where it was placed, so this takes the handle at its start. The roof must
  // stop the handle where it stopped the whole window.
  stage.Drag({4050, middle - 400}, {4050, 100});
  expectStart("made wider");
}

TEST(ApertureEdit, HangsAWindowLowerWhereTheRoofLeavesNoOtherPlace) {
  PlanStage<FloorView> stage(MakeRoofedRoom({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{0, 1000}, {2, 1000}}));
  stage.View->ToolManager().GlobalSnappingState = false;
  const auto data = New<ConstructiveAperture>();
  data->OpeningType = OpeningType::Window;
  data->BaseScale = Distance3::FromMM(1400, 100, 1000);
  stage.Use(New<FloorBehaviors::ApertureCreateBehavior>(data, data->BaseScale));
  stage.Click({4050, 1500});
  const Float3 start = stage.Room().Apertures.at(0)->FrontHalfCoordinateSpace().OriginNative;
  // At a height of 2200 the two slopes leave free just 1200 to 1800, which is too narrow for 1400.
  // Centred at 1500 the window starts at 800, where the roof is 1800 high, so its top has to come
  // down to that.
  EXPECT_NEAR(start.Y, 800, 10);
  EXPECT_NEAR(start.Z, 1800, 10);
}

}  // namespace
}  // namespace tessor
