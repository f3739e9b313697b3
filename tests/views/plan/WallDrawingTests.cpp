/*
 * Draws walls with simulated clicks, drags, taps and typed lengths, and compares the resulting
 * room, the messages and the undo steps with what is expected. DrawingWalls holds the tool and the
 * room and records what the tool reports, such as HasEnded, RefusedLengths and Adjustment. The
 * wall that follows the pointer already counts among the room's walls, so a count taken before a
 * click includes it. CornersOf compares rooms whatever their direction and first corner, while
 * OutlineOf is compared with corners in order. Places and TypeLength are in millimetres, but a
 * plain number typed as text means centimetres.
 */
#include <gtest/gtest.h>

#include "math/vectors/Float2Extensions.h"
#include "model/RandomOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/plan/DrawingWalls.h"
#include "views/plan/ExpectSoundRoom.h"

namespace tessor {
namespace {

using Corners = std::vector<Float2>;

// The two typed methods have to stay last, since DrawOutline tells them from the others by ">=
// TypedLengths".
enum class Method { Click, Drag, Tap, DragFinger, TypedLengths, TypedAndClicked };

// Draws from corner to corner and back to the first one. A drag brings its own start along, so the
// other methods place the first corner beforehand. The miss turns by a quarter from one corner to
// the next, so that the errors don't all point the same way.
void DrawOutline(DrawingWalls& drawing, const Corners& corners, Method method, Float2 miss) {
  const size_t count = corners.size();
  if (method == Method::Click || method >= Method::TypedLengths) drawing.Click(corners[0] + miss);
  if (method == Method::Tap) drawing.Tap(corners[0] + miss);
  for (size_t i = 1; i <= count; i++) {
    // The modulo leads the last wall back: with four corners, i = 4 runs from corner 3 to corner
    // 0.
    const Float2 from = corners[i - 1], to = corners[i % count];
    miss = miss.CwOrt();
    if (i == count) miss = miss * 1.8f;  // the outline's open end snaps from farther away
    switch (method) {
      case Method::Click:
        drawing.Click(to + miss);
        break;
      case Method::Drag:
        drawing.Drag(from, to + miss);
        break;
      case Method::Tap:
        drawing.Tap(to + miss);
        break;
      case Method::DragFinger:
        drawing.DragFinger(from, to + miss);
        break;
      case Method::TypedLengths:
        // The pointer just gives the direction here, and the typed length decides where the wall
        // ends.
        drawing.MoveTo(Float2::Lerp(from, to, 0.6f));
        drawing.TypeLength((to - from).Length());
        break;
      case Method::TypedAndClicked:
        drawing.MoveTo(Float2::Lerp(from, to, 0.6f));
        // Without Return, the click has to enter the text. It falls short of the corner, at 3200
        // of 4000 mm for example, so a wall that ended at the pointer would show up as wrong. The
        // last click goes to the first corner instead.
        drawing.TypeWithoutReturn(std::to_string((to - from).Length() / 10));
        drawing.Click(i == count ? to + miss : Float2::Lerp(from, to, 0.8f));
        break;
    }
  }
}

std::string CornersOf(const Room& room) {
  // The set sorts the rounded corners by X, then Y, and merges equal ones, so the text doesn't
  // depend on how the room was drawn. It doesn't tell which corners are joined.
  std::set<std::pair<int, int>> corners;
  for (const auto& knot : RoomExtensions::EnumerateKnots(room))
    corners.emplace(std::lround(knot->Location.X.ToMM()), std::lround(knot->Location.Y.ToMM()));
  std::string text;
  for (const auto& [x, y] : corners) text += std::to_string(x) + "," + std::to_string(y) + " ";
  return text;
}

TEST(WallDrawing, ClosesEveryOutlineHoweverItIsDrawn) {
  const std::vector<Corners> outlines{
      {{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}},
      {{2000, 2000}, {6000, 2000}, {6000, 4000}, {4000, 4000}, {4000, 6000}, {2000, 6000}},
      {{2000, 2000}, {3500, 2000}, {3500, 4000}, {5500, 4000}, {5500, 2000}, {7000, 2000}, {7000, 6000}, {2000, 6000}},
      {{2000, 2000}, {7000, 2000}, {7000, 3500}, {5500, 3500}, {5500, 6000}, {3500, 6000}, {3500, 3500}, {2000, 3500}},
      {{2000, 2000}, {4000, 2000}, {4000, 4000}, {7000, 4000}, {7000, 6000}, {3000, 6000}, {3000, 5000}, {2000, 5000}}};
  for (size_t shape = 0; shape < outlines.size(); shape++) {
    Room room(Distance::FromMM(2500));
    AddWalls(room, outlines[shape], Outline::Closed);
    const std::string expected = CornersOf(room);
    for (const bool isReversed : {false, true}) {
      for (size_t first = 0; first < outlines[shape].size(); first++) {
        Corners corners = outlines[shape];
        if (isReversed) std::ranges::reverse(corners);
        std::rotate(corners.begin(), corners.begin() + first, corners.end());
        // Each corner by clicks, and the first ones by another method too.
        std::vector methods{Method::Click};
        // The first corner picks the second method, which spreads the methods over the outlines
        // without trying every combination. The outline with four corners doesn't get as far as
        // the fifth, DragFinger.
        constexpr Method others[] = {Method::TypedAndClicked, Method::TypedLengths, Method::Drag, Method::Tap,
                                     Method::DragFinger};
        if (first < std::size(others)) methods.push_back(others[first]);
        for (const Method method : methods) {
          // The two methods tried from the same corner get opposite settings. For shape 0 and
          // corner 0 the sum is even, so the clicks go without snapping and the other method with
          // it.
          const bool snaps = (shape + first) % 2 == (method == Method::Click);
          SCOPED_TRACE("outline " + std::to_string(shape) + (isReversed ? " reversed" : "") + " from corner " +
                       std::to_string(first) + ", method " + std::to_string(int(method)) + (snaps ? ", snapping" : ""));
          DrawingWalls drawing(snaps);
          // Without snapping nothing pulls the pointer onto a corner, so there it has to hit
          // exactly.
          DrawOutline(drawing, corners, method, snaps ? Float2(22, 17) : Float2());
          EXPECT_TRUE(drawing.HasEnded);
          ASSERT_TRUE(RoomExtensions::IsClosed(drawing.Room())) << CornersOf(drawing.Room());
          ASSERT_EQ(CornersOf(drawing.Room()), expected);
          ExpectSoundRoom(drawing);
        }
      }
    }
  }
}

// The first wall runs aslant or has an odd length, and the hand misses each of the other corners by some pixels.
TEST(WallDrawing, StandsWallsSquareToEachOtherWhereverTheGridIs) {
  RandomOutlines random(4);
  for (int round = 0; round < 24; round++) {
    SCOPED_TRACE(round);
    DrawingWalls drawing(true);
    const Float2 start(5000, 4000);
    drawing.Click(start);
    drawing.MoveTo(start + Rotate(Float2(1500, 0), Angle::FromDegrees(round % 3 ? random.Between(0, 360) : 0)));
    // The typed length settles the first wall, and with it the direction for the others, before
    // the misses begin. In rounds divisible by 3 that wall runs along X.
    drawing.TypeLength(random.Between(2000, 2500));
    const auto getEnd = [&] { return drawing.Room().Walls.back()->EndKnot->Location.ToMM(); };
    // The room lies on one side of the first wall in odd rounds and on the other in even ones. The
    // next two targets start from where the last wall really ends, so an earlier miss doesn't add
    // to a later one.
    const Float2 along = getEnd() - start, across = along.Normalize().CwOrt() * (round % 2 ? 1930.0f : -1930.0f);
    drawing.Click(getEnd() + across + random.Within(35));
    drawing.Click(getEnd() - along + random.Within(35));
    drawing.Click(start + random.Within(35));

    ASSERT_TRUE(RoomExtensions::IsClosed(drawing.Room()));
    for (const Ref<WallKnot>& corner : RoomExtensions::EnumerateKnots(drawing.Room()))
      EXPECT_NEAR(WallTools::GetAngleBetweenWalls(*As<WallKnot2>(corner)).ToDegrees(), 90, 0.01);
  }
}

// A gap as small as errors in measuring are is closed.
TEST(WallDrawing, ClosesWhatMissesByAHair) {
  for (const bool snaps : {false, true})
    for (const bool isOrthogonal : {false, true})
      for (const float side : {1, -1})
        for (const float miss : {-45, 40}) {
          DrawingWalls drawing(snaps);
          drawing.Tool->OrthogonalMode = isOrthogonal;
          for (const Float2 corner : Corners{{2000, 4000}, {6000, 4000}, {6000, 4000 + side * 2000}})
            drawing.Click(corner);
          drawing.MoveTo({4000, 4000 + side * 2000});
          // The wall runs from X = 6000 to the left, so 3955 mm end it at 2045 and 4040 mm at
          // 1960. The next click keeps that X, which leaves a gap of 45 or 40 mm to the first
          // corner at X = 2000.
          drawing.TypeLength(4000 + miss);
          drawing.Click({2000 - miss, 4010});
          EXPECT_TRUE(RoomExtensions::IsClosed(drawing.Room())) << snaps << isOrthogonal << ' ' << side << ' ' << miss;
        }
}

TEST(WallDrawing, EachWallIsOneStepOfUndo) {
  for (const bool isInsideOut : {false, true}) {
    DrawingWalls drawing(true);
    Corners corners{{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}};
    if (isInsideOut) std::ranges::reverse(corners);
    DrawOutline(drawing, corners, Method::Click, {});
    const std::string closed = OutlineOf(drawing.Room());
    // Four walls take four undos, the closing one included. The count is checked before each undo,
    // so a wall that needed two steps would be noticed.
    for (size_t walls = corners.size(); walls > 0; walls--) {
      EXPECT_EQ(drawing.Room().Walls.size(), walls);
      drawing.Commands().Undo();
      ExpectSoundRoom(drawing);
    }
    EXPECT_FALSE(drawing.Commands().CanUndo());
    while (drawing.Commands().CanRedo()) drawing.Commands().Redo();
    EXPECT_EQ(OutlineOf(drawing.Room()), closed);
  }
}

TEST(WallDrawing, StartsWallsAtTheirSmallestLengthAndOnlyAtOpenEnds) {
  DrawingWalls drawing(false);
  drawing.Click({2000, 2000});
  // 90 mm are too short for a wall and 100 are enough. The wall appears while the pointer moves,
  // before a click accepts it.
  drawing.MoveTo({2090, 2000});
  EXPECT_TRUE(drawing.Room().Walls.empty());
  drawing.MoveTo({2100, 2000});
  EXPECT_EQ(drawing.Room().Walls.size(), 1u);
  drawing.Click({5000, 2000});
  drawing.Click({5000, 4000});

  DrawingWalls next(false, drawing.Framework.Document->Room);
  // This place is in the middle of the first wall, where no outline can go on, so neither this
  // click nor the next adds a wall.
  next.Click({3500, 2000});
  next.Click({3500, 4000});
  EXPECT_EQ(next.Room().Walls.size(), 2u);
  // From the first knot on, the outline grows at its start.
  next.Click({2000, 2000});
  next.Click({2000, 4000});
  EXPECT_EQ(OutlineOf(next.Room()), TextOf({{2000, 4000}, {2000, 2000}, {5000, 2000}, {5000, 4000}}));
}

TEST(WallDrawing, LeavesOnlyAcceptedWalls) {
  DrawingWalls drawing(false);
  drawing.Click({2000, 2000});
  drawing.Click({6000, 2000});
  drawing.MoveTo({6000, 4000});
  EXPECT_EQ(drawing.Room().Walls.size(), 2u);
  // This drops the wall in hand but keeps the accepted end, so the next click draws on from {6000,
  // 2000}.
  drawing.Tool->OnPreDeactivate();
  drawing.Click({6000, 5000});
  drawing.MoveTo({4000, 5000});
  drawing.Type({Key::Escape});
  EXPECT_TRUE(drawing.HasEnded);
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {6000, 2000}, {6000, 5000}}));

  drawing.Use(New<WallDrawingBehavior>());
  drawing.Click({6000, 5000});
  drawing.MoveTo({4000, 5000});
  // Taking another tool drops the wall that the first one had in hand, as Escape did above.
  drawing.Use(New<WallDrawingBehavior>());
  EXPECT_EQ(drawing.Room().Walls.size(), 2u);
  drawing.Commands().Undo();
}

TEST(WallDrawing, TakesTypedLengthsForTheWallInHandOrTheLastOne) {
  DrawingWalls drawing(false);
  drawing.Click({2000, 2000});
  drawing.MoveTo({4000, 2000});
  drawing.TypeLength(2500);
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {4500, 2000}}));
  // The pointer hasn't moved since the last length, so this one corrects the same wall.
  drawing.TypeLength(4000);
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {6000, 2000}}));
  EXPECT_EQ(drawing.RefusedLengths, 0);
  drawing.TypeLength(50);
  EXPECT_EQ(drawing.RefusedLengths, 1);
  // The pointer has moved on, back over the wall. So the length is not meant for that wall, nor is there another one.
  drawing.MoveTo({5000, 2000});
  drawing.TypeLength(3000);
  EXPECT_EQ(drawing.RefusedLengths, 2);
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {6000, 2000}}));
  drawing.Click({6000, 5000});
  drawing.Click({4000, 5000});

  // A wall of the typed length would cross the first wall, so it is refused and goes on following the pointer.
  drawing.MoveTo({4000, 3000});
  drawing.TypeLength(5000);
  EXPECT_EQ(drawing.RefusedLengths, 3);
  drawing.MoveTo({4000, 3500});
  // From {4000, 5000} it is 3000 mm to the first wall. The 5000 were too many, while 1000 end at Y
  // = 4000.
  drawing.TypeLength(1000);
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {6000, 2000}, {6000, 5000}, {4000, 5000}, {4000, 4000}}));
}

TEST(WallDrawing, RunsAlongTheAxesWhileShiftIsHeld) {
  DrawingWalls drawing(false);
  drawing.Click({2000, 2000});
  drawing.MoveTo({5000, 3000});
  drawing.KeyDown(Key::LeftShift);
  drawing.KeyDown(Key::LeftShift);  // keys repeat
  // The wall turns as soon as the key goes down, without waiting for the pointer. It takes the
  // axis along which the pointer is farther away: here 3000 mm along X against 1000 along Y, and
  // at {3000, 6000} 4000 along Y against 1000.
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5000, 2000}}));
  drawing.MoveTo({3000, 6000});
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {2000, 6000}}));
  // One release is enough, however often the key was repeated.
  drawing.KeyUp(Key::LeftShift);
  drawing.MoveTo({5000, 3000});
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5000, 3000}}));
}

TEST(WallDrawing, RightAnglesComeBackWhenTheDrawingEndsUnderShift) {
  for (const bool closesRoom : {false, true}) {
    DrawingWalls drawing(false);
    drawing.Tool->PushEvent(OrthogonalModeChangeEvent(true));
    for (const Float2 corner : Corners{{2000, 2000}, {5000, 2000}, {5000, 5000}}) drawing.Click(corner);
    // The key stays down until the drawing has ended, so no release can bring the right angles
    // back. The end of the drawing has to do it, whether by closing the room or by Escape.
    drawing.KeyDown(Key::LeftShift);
    if (closesRoom)
      drawing.Click({2000, 2000});
    else
      drawing.Type({Key::Escape});
    EXPECT_TRUE(drawing.HasEnded);
    EXPECT_TRUE(drawing.Tool->OrthogonalMode);
  }
}

TEST(WallDrawing, TakesTheShortestLengthInEveryDirection) {
  for (float degrees = 5; degrees < 360; degrees += 20) {
    DrawingWalls drawing(false);
    const Float2 start(4000, 4000);
    drawing.Click(start);
    drawing.MoveTo(start + Rotate(Float2(1000, 0), Angle::FromDegrees(degrees)));
    // At a slanting angle the end's coordinates are rounded, and the measured length may come out
    // a trace below the limit. Escape removes a wall that isn't accepted, so the one that remains
    // shows that the length was taken.
    drawing.TypeLength(Settings::MinimumWallLength.ToMM());
    drawing.Type({Key::Escape});
    ASSERT_EQ(drawing.Room().Walls.size(), 1u) << degrees;
  }
}

// Rests at a place, as somebody does who points out a direction.
void PointTo(DrawingWalls& drawing, Float2 place) {
  drawing.MoveTo(place);
  // The time is in milliseconds.
  drawing.Frame(500);
}

TEST(WallDrawing, ALengthFromThePanelIsForTheWallThatWasPointedOut) {
  const auto enter = [](DrawingWalls& drawing, float length) {
    drawing.Tool->PushEvent(WallLengthInputChangeEvent(Distance::FromMM(length)));
  };
  for (const bool jumps : {false, true}) {
    DrawingWalls drawing(false);
    drawing.Tool->OrthogonalMode = true;
    drawing.Click({2000, 2000});
    drawing.Click({5000, 2000});
    drawing.Frame(500);
    // With right angles the wall ends level with the pointer, at {5000, 4000}. The pointer doesn't
    // rest on its way to the panel, so once it has left, the wall is back where it was pointed
    // out. The length of 2500 then ends it at Y = 2000 + 2500 = 4500.
    PointTo(drawing, {5010, 4000});
    if (!jumps)
      for (const float x : {5500, 6500, 7500}) drawing.MoveTo({x, 3000});
    drawing.View->ToolManager().OnPointerLeft();
    EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5000, 2000}, {5000, 4000}}));
    enter(drawing, 2500);
    EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5000, 2000}, {5000, 4500}}));

    // Straight from the end of the wall to the panel: the length corrects that wall.
    drawing.Click({3000, 4500});
    drawing.Frame(500);
    drawing.MoveTo({6000, 4000});
    drawing.LeaveAt({9000, 4000});
    // Nothing was pointed out after the last click, so the length goes to the accepted wall: 5000
    // - 2200 = 2800.
    enter(drawing, 2200);
    EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5000, 2000}, {5000, 4500}, {2800, 4500}}));
    EXPECT_EQ(drawing.RefusedLengths, 0);
  }
  DrawingWalls drawing(false);
  drawing.Click({2000, 2000});
  drawing.LeaveAt({9000, 2000});
  enter(drawing, 3000);
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5000, 2000}})) << "there is no other direction";
}

TEST(WallDrawing, TheWayToThePanelIsNoDirectionHoweverSlowTheProgramIs) {
  DrawingWalls drawing(false);
  Distance shownLength;
  // Keeps the last length that was sent to the panel.
  drawing.View->ToolManager().EventBus.EventPushed.Add(&shownLength, [&](const IEvent& e) {
    if (const auto* shown = dynamic_cast<const WallLengthChangeKeyboardInputEvent*>(&e)) shownLength = shown->Item;
  });
  drawing.Click({2000, 2000});
  drawing.Click({5000, 2000});
  drawing.Frame(500);
  for (const float x : {6000, 7000, 8000}) {
    drawing.MoveTo({x, 3000});
    // The clock runs on without a frame, so the pointer seems to stay 600 ms at each place, longer
    // than the 500 ms with which PointTo marks a direction. This must not count as pointing.
    drawing.Clock->Time += std::chrono::milliseconds(600);  // nothing is read or drawn for so long
  }
  drawing.LeaveAt({9000, 4000});
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5000, 2000}}));
  EXPECT_EQ(drawing.View->ManipulatedWall(), drawing.Room().Walls.front()) << "the user sees whose length it is";
  EXPECT_NEAR(shownLength.ToMM(), 3000, 0.01);
  drawing.Tool->PushEvent(WallLengthInputChangeEvent(Distance::FromMM(1)));
  EXPECT_EQ(drawing.RefusedLengths, 1);
  EXPECT_NEAR(shownLength.ToMM(), 3000, 0.01) << "the wall keeps its length";
  // The applied length goes back to the panel, so a next step would start from 3100 rather than
  // from 3000.
  for (const float length : {3100, 3200}) {
    drawing.Tool->PushEvent(WallLengthInputChangeEvent(Distance::FromMM(length)));
    EXPECT_NEAR(shownLength.ToMM(), length, 0.01) << "so that “+” can be pressed again";
  }
}

TEST(WallDrawing, TakesWhatIsTypedAsAWholeOrSaysWhyNot) {
  // A number with a fraction is read as inches: 98.5 × 25.4 = 2501.9 mm. The letter before 250 is
  // skipped, but the x in "3.2x" makes the text unreadable. "5" means 50 mm, half the shortest
  // wall, and "1000" means 10 m, though the first wall stands 5 m away.
  const struct {
    std::string Typed;
    float Length;  // 0 for none
    std::string Refusal;
  } cases[] = {{"250", 2500, ""},
               {"g250", 2500, ""},
               {"3,2m", 3200, ""},
               {"2500 mm", 2500, ""},
               {"98 1/2", 2501.9f, ""},
               {"8'2\"", 0, "unreadable"},
               {"3.2x", 0, "unreadable"},
               {"5", 0, "The shortest wall is 10 cm long."},
               {"1000", 0, "Another wall is in the way after 524.3 cm."}};
  for (const auto& [typed, length, refusal] : cases) {
    SCOPED_TRACE(typed);
    DrawingWalls drawing(false);
    for (const Float2 corner : Corners{{1000, 2000}, {1000, 6000}, {6000, 6000}, {6000, 2000}}) drawing.Click(corner);
    drawing.MoveTo({5000, 2000});
    drawing.TypeText(typed);
    EXPECT_EQ(drawing.Refusal, refusal);
    const Ref<Wall> last = drawing.Room().Walls.back();
    // This takes away a wall that is still in hand, so a fourth wall is left just when the typed
    // length was accepted. The last wall is fetched beforehand, while it is sure to be in the
    // room.
    drawing.Tool->OnPreDeactivate();
    EXPECT_EQ(drawing.Room().Walls.size(), length > 0 ? 4 : 3);
    if (length > 0) {
      EXPECT_NEAR(WallExtensions::Length(*last).ToMM(), length, 0.1);
    }
  }
  DrawingWalls drawing(false);
  drawing.Click({2000, 2000});
  // There is a start, but the pointer hasn't moved away from it, so the direction is missing.
  drawing.TypeText("300");
  EXPECT_EQ(drawing.Refusal, "First click where the wall starts, and point in its direction.");
}

TEST(WallDrawing, SaysThatTheFirstWallNeedsAPlace) {
  DrawingWalls drawing(false);
  drawing.MoveTo({2000, 2000});
  drawing.TypeText("300");
  EXPECT_EQ(drawing.Refusal, "First click where the wall starts, and point in its direction.");
}

TEST(WallDrawing, AClickEntersWhatIsTyped) {
  for (const bool isTapped : {false, true}) {
    SCOPED_TRACE(isTapped);
    DrawingWalls drawing(true);
    drawing.Tool->OrthogonalMode = true;
    Distance shownLength;
    drawing.View->ToolManager().EventBus.EventPushed.Add(&shownLength, [&](const IEvent& e) {
      if (const auto* shown = dynamic_cast<const WallLengthChangeKeyboardInputEvent*>(&e)) shownLength = shown->Item;
    });
    const auto click = [&](Float2 place) { isTapped ? drawing.Tap(place) : drawing.Click(place); };
    click({2000, 2000});
    drawing.MoveTo({5000, 2000});
    drawing.TypeWithoutReturn("350");
    drawing.MoveTo({5200, 2100});
    EXPECT_EQ(shownLength, Distance::FromMM(3500)) << "it stays in the panel";
    // The click is at X = 5200, but the typed length counts: 2000 + 3500 = 5500.
    click({5200, 2100});
    EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5500, 2000}}));
    // Typed again without pointing elsewhere, a length corrects the same wall, here to 3600. This
    // is tried with the mouse alone, so the corner is at X = 5600 after clicks and at 5500 after
    // taps. Hence the two lengths at the end, 1600 and 1500, up to X = 4000.
    if (!isTapped) {
      drawing.TypeWithoutReturn("360");
      drawing.Click({5200, 2100});
      EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5600, 2000}})) << "nothing else was pointed out";
    }
    drawing.MoveTo({5500, 4000});
    drawing.TypeWithoutReturn("2x");
    // An unreadable text doesn't hold up the click, and the wall ends where the pointer is.
    click({5500, 4000});
    EXPECT_EQ(drawing.Room().Walls.size(), 2u);
    EXPECT_EQ(drawing.RefusedLengths, 0) << "what is no length is ignored";
    click({4000, 4000});
    EXPECT_EQ(WallExtensions::Length(*drawing.Room().Walls.back()).ToMM(), isTapped ? 1500 : 1600);
  }
  DrawingWalls drawing(false);
  // What is typed before there is a corner is kept. The first click sets the start, the second
  // gives the direction, and the wall ends at Y = 2000 + 3500 = 5500.
  drawing.TypeWithoutReturn("350");
  drawing.Click({2000, 2000});
  EXPECT_TRUE(drawing.Room().Walls.empty()) << "the first click has no direction";
  drawing.Click({2000, 4000});
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {2000, 5500}}));
}

// The lengths of 400 and 300 close the room. The click is on the first corner, and what is typed may be misread.
TEST(WallDrawing, AClickOnTheFirstCornerClosesTheRoomByWhatIsTyped) {
  // The first three lengths lead to {2000, 5000}, so 3000 mm are left. With 280 the typed length
  // stands and the opposite wall gives way. 335 would run past the first corner and is itself cut
  // to 300. 120 ends 1800 mm short, too far to be joined, so the wall stays as typed and the room
  // stays open.
  const struct {
    const char* Typed;
    bool Closes;
    const char* Adjustment;
  } cases[] = {{"300", true, ""},
               {"280", true, "The lengths do not close the room: 300 cm became 280 cm."},
               {"335", true, "The lengths do not close the room: 335 cm became 300 cm."},
               {"120", false, ""}};
  for (const auto& [typed, closes, adjustment] : cases) {
    SCOPED_TRACE(typed);
    DrawingWalls drawing(true);
    drawing.Tool->OrthogonalMode = true;
    drawing.Click({2000, 2000});
    // Naming the type of the first pair is enough for the braces that follow it.
    for (const auto& [place, length] :
         {std::pair(Float2(4000, 2000), "400"), {{6000, 4000}, "300"}, {{4000, 5000}, "400"}}) {
      drawing.MoveTo(place);
      drawing.TypeText(length);
    }
    drawing.MoveTo({2000, 3000});
    drawing.TypeWithoutReturn(typed);
    drawing.Click({2000, 2000});
    EXPECT_EQ(drawing.HasEnded, closes);
    EXPECT_EQ(drawing.Room().Walls.size(), 4u);
    EXPECT_EQ(drawing.Adjustment, adjustment);
    if (!closes) {
      EXPECT_NEAR(WallExtensions::Length(*drawing.Room().Walls.back()).ToMM(), 1200, 0.1);
    }
  }
}

TEST(WallDrawing, ADigitBeginsANewLengthOnceTheMouseHasPointedElsewhere) {
  // A digit starts over if the pointer was far away for long enough: 1000 mm and 2 s will do, but
  // not 300 mm or half a second, so "12" and "50" become 1250 cm. What can't begin a length, such
  // as " mm", is appended in any case, as is the digit after "2.", which still lacks its decimals.
  // A lone "." or "-" and a finished "3m" give way to the new number.
  const struct {
    const char *First, *Then;
    float Way;  // in the plan, where 10 mm on the screen are 378 mm
    double Seconds, Length;
  } cases[] = {{"30", "250", 1000, 2, 2500}, {"12", "50", 300, 2, 12500},  {"2", "50", 1000, 0.5, 2500},
               {"2", ".5m", 1000, 2, 2500},  {"25", " mm", 1000, 2, 25},   {"250", "", 1000, 2, 2500},
               {"2.", "5m", 1000, 2, 2500},  {"3m", "250", 1000, 2, 2500}, {"-", "250", 1000, 2, 2500},
               {".", "250", 1000, 2, 2500},  {"30 ", "250", 1000, 2, 2500}};
  for (const auto& [first, then, way, seconds, length] : cases) {
    SCOPED_TRACE(std::string(first) + then);
    DrawingWalls drawing(false);
    Distance shownLength;
    drawing.View->ToolManager().EventBus.EventPushed.Add(&shownLength, [&](const IEvent& e) {
      if (const auto* shown = dynamic_cast<const WallLengthChangeKeyboardInputEvent*>(&e)) shownLength = shown->Item;
    });
    drawing.Click({2000, 2000});
    drawing.MoveTo({5000, 2000});
    drawing.TypeWithoutReturn(first);
    drawing.MoveTo({5000, 2000 + way});
    drawing.Frame(seconds * 1000);
    drawing.MoveTo({5000, 2000});  // it only has been away
    drawing.TypeWithoutReturn(then);
    EXPECT_NEAR(shownLength.ToMM(), length, 0.01);
  }
}

// 3 mm on the screen are 113 mm in the plan, and so enough for a wall.
TEST(WallDrawing, AFingerThatSlipsAtTheFirstCornerDrawsNoWall) {
  const Corners corners{{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}};
  DrawingWalls drawing(false);
  drawing.DragFinger(corners[0], corners[0] + Float2(80, 80));
  EXPECT_TRUE(drawing.Room().Walls.empty());
  // The slip has set the first corner like a tap would, so the taps go on with the second one and
  // return to the first at the end.
  for (const size_t next : {1, 2, 3, 0}) drawing.Tap(corners[next]);
  EXPECT_EQ(drawing.Room().Walls.size(), 4);
  EXPECT_TRUE(RoomExtensions::IsClosed(drawing.Room()));
}

TEST(WallDrawing, NamesTheLengthsThatDontCloseTheRoom) {
  for (const bool closesByClick : {false, true}) {
    DrawingWalls drawing(true);
    drawing.Tool->OrthogonalMode = true;
    drawing.Click({2000, 2000});
    drawing.MoveTo({3000, 2000});
    drawing.TypeText("300");
    drawing.MoveTo({5000, 3000});
    drawing.TypeText("250");
    drawing.MoveTo({4000, 4500});
    drawing.TypeText("302");
    // The third wall ends at X = 5000 - 3020 = 1980, 20 mm past the first corner. A click on that
    // corner says that it is in the right place, so the 302 give way. A typed 250 leaves the last
    // wall at 1980, so the first wall grows by 20 mm to meet it.
    if (closesByClick) {
      drawing.Click({2000, 2000});
    } else {
      drawing.MoveTo({1980, 4000});
      drawing.TypeText("250");
    }
    EXPECT_TRUE(drawing.HasEnded);
    EXPECT_EQ(drawing.RefusedLengths, 0);
    const char* change = closesByClick ? "302 cm became 300 cm" : "300 cm became 302 cm";
    EXPECT_EQ(drawing.Adjustment, std::string("The lengths do not close the room: ") + change + ".");
  }
}

// The first wall and the last one run on, or back, to where they meet, if neither gets longer by 10 cm.
TEST(WallDrawing, JoinsEndsThatATypedLengthBringsNear) {
  // The last wall starts at X = 5000 minus the third length and runs up from Y = 4500. For 294 and
  // 256 it ends at {2060, 1940}, so the first wall and the last one are both cut by 60 mm to where
  // they cross. With 242 it ends at Y = 2080, and another 80 mm join it. With 285 it would end at
  // 1650, 350 mm beyond the first wall, and is refused.
  const struct {
    const char *Third, *Last;  // in cm; 300 and 250 close the room
    const char* Adjustment;    // none if the room stays open
    int Refused;
  } cases[] = {
      {"294", "256", "The lengths do not close the room: 300 cm became 294 cm, 256 cm became 250 cm.", 0},
      {"298", "258.5", "The lengths do not close the room: 300 cm became 298 cm, 258.5 cm became 250 cm.", 0},
      {"302", "258.5", "The lengths do not close the room: 300 cm became 302 cm, 258.5 cm became 250 cm.", 0},
      {"294", "250", "The lengths do not close the room: 300 cm became 294 cm.", 0},
      {"300", "242", "The lengths do not close the room: 242 cm became 250 cm.", 0},
      {"220", "250", "The lengths do not close the room: 300 cm became 220 cm.", 0},  // ends on the first wall
      {"300", "262", "The lengths do not close the room: 262 cm became 250 cm.", 0},  // runs over the first end
      {"300", "285", "", 1}};
  for (const auto& [third, last, adjustment, refused] : cases) {
    SCOPED_TRACE(std::string(third) + ", " + last);
    DrawingWalls drawing(true);
    drawing.Tool->OrthogonalMode = true;
    drawing.Click({2000, 2000});
    drawing.MoveTo({3000, 2000});
    drawing.TypeText("300");
    drawing.MoveTo({5000, 3000});
    drawing.TypeText("250");
    drawing.MoveTo({4000, 4500});
    drawing.TypeText(third);
    drawing.MoveTo({2000, 3500});
    drawing.TypeText(last);
    EXPECT_EQ(drawing.Adjustment, adjustment);
    // An empty text begins with the character 0, so the drawing must have ended exactly when a
    // message is expected.
    EXPECT_EQ(drawing.HasEnded, *adjustment != 0);
    EXPECT_EQ(drawing.RefusedLengths, refused);
  }
}

// The first length should be 400. Between the last corner and the first one, no two walls fit that are square.
TEST(WallDrawing, AClickOnTheFirstCornerClosesARoomWithAMisreadLength) {
  for (const bool snaps : {false, true}) {
    DrawingWalls drawing(snaps);
    drawing.Tool->OrthogonalMode = true;
    drawing.Click({6300, 2000});
    drawing.MoveTo({4000, 2000});
    drawing.TypeText("430");
    drawing.MoveTo({2000, 4000});
    drawing.TypeText("300");
    drawing.MoveTo({4000, 5000});
    drawing.TypeText("400");
    drawing.MoveTo({6100, 3000});
    // The 430 lead from X = 6300 to 2000, and the 400 lead back to 6000, which is 300 mm short of
    // the first corner. A wall straight up from there meets the first wall, and cutting that one
    // to 4000 mm closes the room.
    drawing.Click({6300, 2000});
    EXPECT_TRUE(drawing.HasEnded) << snaps;
    EXPECT_EQ(drawing.Adjustment, "The lengths do not close the room: 430 cm became 400 cm.") << snaps;
  }
}

// With right angles, a click on the first corner ends the wall level with it. The next click draws what is missing.
TEST(WallDrawing, AClickOnTheFirstCornerLeavesOutNoWall) {
  // In the first case the click on the first corner ends the wall at {2000, 4000}, and the next
  // one draws the missing 400 mm. In the second case the wall ends at {3200, 5000}, 600 mm from
  // the first corner. The third outline stops 100 mm from its first corner: that is long enough
  // for a wall and must not be closed like a gap.
  const struct {
    const char* What;
    Corners Drawn;  // ending with the click on the first corner
    Corners Room;
    bool HasRightAngles = true;
  } cases[] = {{"a jog at the first corner",
                {{2400, 4000}, {2400, 5000}, {6000, 5000}, {6000, 2000}, {2000, 2000}, {2400, 4000}},
                {{2400, 4000}, {2400, 5000}, {6000, 5000}, {6000, 2000}, {2000, 2000}, {2000, 4000}}},
               {"begun within a short side",
                {{2600, 5000}, {2000, 5000}, {2000, 2000}, {3200, 2000}, {2600, 5000}},
                {{2600, 5000}, {2000, 5000}, {2000, 2000}, {3200, 2000}, {3200, 5000}}},
               {"the shortest wall",
                {{3000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}, {2000, 2100}, {3000, 2100}},
                {{3000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}, {2000, 2100}, {3000, 2100}},
                false}};
  for (const auto& [what, drawn, room, hasRightAngles] : cases) {
    SCOPED_TRACE(what);
    DrawingWalls drawing(true);
    drawing.Tool->OrthogonalMode = hasRightAngles;
    for (const Float2 corner : drawn) drawing.Click(corner);
    EXPECT_FALSE(drawing.HasEnded);
    drawing.Click(drawn.front());
    EXPECT_TRUE(drawing.HasEnded);
    tessor::Room expected(Distance::FromMM(2500));
    AddWalls(expected, room, Outline::Closed);
    EXPECT_EQ(CornersOf(drawing.Room()), CornersOf(expected));
  }
}

// The hand moves on beyond the first corner, step by step. Three lengths were typed, and stay.
TEST(WallDrawing, TheLastWallStopsAtTheFirstOne) {
  DrawingWalls drawing(false);
  drawing.Tool->OrthogonalMode = true;
  drawing.Click({2000, 5000});
  for (const auto& [place, length] :
       {std::pair(Float2(2000, 4000), 3000.0f), {{4000, 2000}, 4000}, {{6000, 4000}, 3000}}) {
    drawing.MoveTo(place);
    drawing.TypeLength(length);
  }
  // The pointer goes from inside the room to 300 mm past the first corner at X = 2000. The click
  // out there still closes the room at that corner, and no length changes.
  for (float x = 5800; x >= 1700; x -= 50) drawing.MoveTo({x, 5000});
  drawing.Click({1700, 5000});
  EXPECT_TRUE(drawing.HasEnded);
  EXPECT_EQ(drawing.Adjustment, "");
  EXPECT_EQ(CornersOf(drawing.Room()), "2000,2000 2000,5000 6000,2000 6000,5000 ");
}

// The way from the last corner to the first one is blocked. The wall stops there, as people see it before they click.
TEST(WallDrawing, AClickOnAFirstCornerBehindAWallLeavesTheWallThatIsSeen) {
  DrawingWalls drawing(false);
  drawing.Tool->OrthogonalMode = false;
  for (const Float2 corner : {Float2(2000, 3500), Float2(2000, 2000), Float2(6000, 2000), Float2(6000, 5500),
                              Float2(3000, 5500), Float2(3000, 3000), Float2(4500, 3000), Float2(4500, 4500)})
    drawing.Click(corner);
  ASSERT_EQ(drawing.Room().Walls.size(), 7u);
  // This place is on the line from {4500, 4500} to the first corner, 900 mm to the left and 360
  // up, so the wall in hand already has the direction of the click. The wall at X = 3000 crosses
  // that line at Y = 3900.
  drawing.MoveTo({3600, 4140});
  ASSERT_EQ(drawing.Room().Walls.size(), 8u);
  drawing.Click({2000, 3500});
  EXPECT_EQ(drawing.Room().Walls.size(), 8u);
}

// Two walls of a finished room were deleted. One that is drawn anew takes no other wall along.
TEST(WallDrawing, AClickOnAnotherWallDoesntMoveIt) {
  DrawingWalls drawing(true);
  AddWalls(drawing.Room(), Corners{{2000, 2000}, {6000, 2000}}, Outline::Open);
  const auto other = AddWalls(drawing.Room(), Corners{{6300, 5000}, {2000, 5000}}, Outline::Open);
  drawing.Tool = drawing.Use(New<WallDrawingBehavior>());
  drawing.Tool->OrthogonalMode = true;
  drawing.Click({6000, 2000});
  // With right angles the new wall keeps X = 6000 and ends level with the clicked corner, 300 mm
  // beside it. Moving that corner would close the gap, but change a wall that isn't being drawn.
  drawing.Click({6300, 5000});
  EXPECT_EQ(other.front()->StartKnot->Location.ToMM(), Float2(6300, 5000));
  EXPECT_EQ(drawing.Room().Walls.back()->EndKnot->Location.ToMM(), Float2(6000, 5000));
}

TEST(WallDrawing, SaysThatTheWallsOfANarrowCasingBecameThinner) {
  DrawingWalls drawing(false);
  // The casing between X = 3000 and 3100 is 100 mm wide. Its two long walls would need 2 × 15 cm
  // there, so they share the space with 5 cm each.
  const Float2 corners[] = {{1000, 1000}, {5000, 1000}, {5000, 4000}, {3100, 4000}, {3100, 2500},
                            {3000, 2500}, {3000, 4000}, {1000, 4000}, {1000, 1000}};
  for (const Float2 corner : corners) drawing.Click(corner);
  EXPECT_TRUE(drawing.HasEnded);
  EXPECT_EQ(drawing.Adjustment, "There is not enough space for the thickness of all walls: 15 cm became 5 cm.");
}

// Shift is needed for "/" on many keyboards.
TEST(WallDrawing, ASlantedWallStaysSlantedAfterShift) {
  DrawingWalls drawing(false);
  drawing.Click({2000, 2000});
  drawing.MoveTo({5000, 6000});
  drawing.KeyDown(Key::LeftShift);
  drawing.KeyUp(Key::LeftShift);
  // The wall slants again once the key is released, though the pointer hasn't moved. Its direction
  // is 3000 by 4000 mm, which is 5000 long, so 1000 mm along it are 600 by 800.
  drawing.TypeText("100");
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {2600, 2800}}));
}

TEST(WallDrawing, KeepsTheOpenEndInView) {
  DrawingWalls drawing(false);
  drawing.View->SetWorkArea({{100, 50}, {800, 700}});
  const float zoom = drawing.View->Zoom();
  drawing.Click({2000, 2000});
  drawing.View->FrameAll(false);
  drawing.Frame();
  EXPECT_LE(drawing.View->Zoom(), zoom) << "there is only a marker to fit the view to";
  for (const float x : {3000, 5000}) {
    drawing.MoveTo({x, 2000});
    drawing.TypeText("700");
    // In the first round 7000 mm put the end at X = 9000, far from the pointer, so the view has to
    // follow the wall's end. Five seconds leave it time to get there.
    drawing.Frame(5000);
    const Float2 end =
        ViewManipulatorExtensions::WorldToPixel(*drawing.View, drawing.Room().Walls.back()->EndKnot->Location);
    EXPECT_TRUE(drawing.View->WorkArea().Contains(end)) << end.ToString();
  }
}

TEST(WallDrawing, ReadsLengthsAsTheyAreTyped) {
  UseTextsOf("English");
  // Feeds the keys in one by one and reads the length afterwards. The comma is a decimal mark and
  // the letter A is skipped, so the second case is 2.5 cm. Back has no effect while nothing is
  // typed. 12 3/4 means inches, 12.75 × 25.4 = 323.85 mm, and with everything deleted there is no
  // length.
  const auto type = [](const std::vector<Key>& keys) {
    TypedLength length;
    for (const Key key : keys) length.Type({key});
    return length.Read();
  };
  EXPECT_EQ(type({Key::D2, Key::NumPad5, Key::D0}), Distance::FromMM(2500));
  EXPECT_EQ(type({Key::D2, Key::OemComma, Key::D5, Key::A}), Distance::FromMM(25));
  EXPECT_EQ(type({Key::D2, Key::D5, Key::Back}), Distance::FromMM(20));
  EXPECT_EQ(type({Key::Back, Key::D1}), Distance::FromMM(10));
  EXPECT_EQ(type({Key::D1, Key::D2, Key::Space, Key::D3, Key::Oem2, Key::D4}), Distance::FromMM(323.85f));
  EXPECT_EQ(type({Key::D1, Key::Back}), std::nullopt);
}

}  // namespace
}  // namespace tessor
