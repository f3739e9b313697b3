/*
 * Drives zooming, panning and framing of a 2D view with simulated mouse, touch and key events, and
 * checks where places of the plane end up on the screen. The usual pattern is to note the place
 * under a pixel, send events, let frames pass, and ask for the pixel of that place again. The
 * fixture installs a ZoomOffsetBehavior, which a test can replace. SimpleDrawingMode is checked
 * along the way: it is on while the view moves and must be off once everything rests. At the
 * initial zoom one pixel covers 10 mm, which explains many of the expected distances.
 */
#include <gtest/gtest.h>

#include <random>

#include "math/primitives/BoundingBoxExtensions.h"
#include "model/elements/Wall.h"
#include "model/settings/Settings.h"
#include "views/SelectionManager.h"
#include "views/ViewStage.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/input/KeyboardShortcuts.h"
#include "views/wallfloor/OffsetBehavior.h"
#include "views/wallfloor/ZoomOffsetBehavior.h"

namespace tessor {
namespace {

struct ZoomOffsetTest : testing::Test {
  Float2 PlaceAt(Float2 pixel) const { return View.CalculateWorldPosition(pixel).World2DPosition.ToMM(); }
  Float2 PixelOf(Float2 place) const { return View.CalculateWorldPosition(Distance2::FromMM(place)).PixelPosition; }
  // Lets animations run out: a wheel zoom that is still under way after Frame(100) has ended when
  // this returns, so end positions are read only afterwards.
  void Settle() {
    Stage.Frame(1000);
    Stage.Frame();
  }
  void Add(Float2 corner, Float2 size, bool isBackground = false) {
    const auto path = GetPolygon(BoundingBoxN<Float2>::FromStartAndDimensions(corner, size));
    PolygonShape box({path.begin(), path.end()}, {}, {});
    box.BackgroundObject = isBackground;
    View.Drawing->AddItem(MakeDrawable(box, ZIndexHint::Wall));
  }
  static TouchEvent Touch(TouchPhase2 phase, Float2 pixel) {
    TouchEvent touch;
    touch.Phase = phase;
    touch.PixelSpacePosition = pixel;
    return touch;
  }

  // Stage must stay declared before View, since members are initialised in this order and View
  // refers to an object that Stage holds.
  ViewStage Stage{{New<ZoomOffsetBehavior>()}};
  PlainView& View = *Stage.View;
};

constexpr MouseButton Middle = MouseButton::Middle, Right = MouseButton::Right, None = MouseButton::None;

TEST_F(ZoomOffsetTest, WheelStepsAddUpAroundThePointer) {
  const Float2 pointer(300, 200), place = PlaceAt(pointer);
  const float zoom = View.Zoom();
  // All steps arrive before a frame runs, so each has to build on the target of the one before:
  // 1.2 * 1.2 * 1.2 = 1.728. If each started from the zoom on display, the result would be 1.2.
  for (int step = 0; step < 3; ++step) View.OnMouseScroll(Stage.MouseAt(pointer, None, 1));
  Stage.Frame(100);
  EXPECT_TRUE(View.SimpleDrawingMode());
  Settle();
  EXPECT_FALSE(View.SimpleDrawingMode());
  EXPECT_NEAR(View.Zoom() / zoom, 1.728, 0.001);
  EXPECT_TRUE(PixelOf(place).EpsilonEquals(pointer, 0.05f));
}

TEST_F(ZoomOffsetTest, StopsAtTheLimits) {
  View.SetZoom(4.5f);
  // A full step of 1.2 would lead to 5.4, so the zoom is cut off at 5.
  ZoomOffsetHelper::ZoomIn(View, View.CalculateWorldPosition(Float2(0, 0)));
  Settle();
  EXPECT_EQ(View.Zoom(), 5);
  // A large hall can be framed at less than the minimum zoom. Zooming out from there must not zoom in to the minimum.
  View.SetZoom(0.0073f);
  ZoomOffsetHelper::ZoomOut(View, View.CalculateWorldPosition(Float2(0, 0)));
  Settle();
  EXPECT_EQ(View.Zoom(), 0.0073f);
  ZoomOffsetHelper::Pinch(View, View.CalculateWorldPosition(Float2(0, 0)), 20);
  EXPECT_EQ(View.Zoom(), 5);
}

TEST_F(ZoomOffsetTest, APanKeepsThePlaceUnderThePointerAlsoAfterAWheelStep) {
  View.OnMouseScroll(Stage.MouseAt({500, 400}, None, 1));
  Stage.Frame(100);
  View.OnMouseDown(Stage.MouseAt({500, 400}, Middle));
  // Read only after the press, because the wheel zoom was still running until then. If it went on
  // during the pan, the place would drift away from the pointer.
  const Float2 place = PlaceAt({500, 400});
  for (const float x : {550.f, 620.f, 700.f}) {
    View.OnMouseMove(Stage.MouseAt({x, 300}, Middle));
    Stage.Frame();
    EXPECT_TRUE(PixelOf(place).EpsilonEquals({x, 300}, 0.05f));
    EXPECT_TRUE(View.SimpleDrawingMode());
  }
  View.OnMouseUp(Stage.MouseAt({700, 300}, Middle));
  EXPECT_FALSE(View.SimpleDrawingMode());
}

TEST_F(ZoomOffsetTest, ThePanToolUsesTheLeftButtonAndLeavesTheSelectionAlone) {
  View.ReplaceBehaviors({New<OffsetBehavior>()});
  // A frame follows each change of behaviors before its effect is used or checked.
  Stage.Frame();
  const Float2 place = PlaceAt({500, 400});
  View.OnMouseDown(Stage.MouseAt({500, 400}, MouseButton::Left));
  View.OnMouseMove(Stage.MouseAt({620, 300}, MouseButton::Left));
  EXPECT_TRUE(PixelOf(place).EpsilonEquals({620, 300}, 0.05f));
  View.OnMouseUp(Stage.MouseAt({620, 300}, MouseButton::Left));
  EXPECT_FALSE(View.SimpleDrawingMode());
  View.OnMouseMove(Stage.MouseAt({700, 300}));
  EXPECT_TRUE(PixelOf(place).EpsilonEquals({620, 300}, 0.05f));
  EXPECT_TRUE(View.ToolManager().ToolContext().IsSelectionLocked);
  View.ReplaceBehaviors({});
  Stage.Frame();
  EXPECT_FALSE(View.ToolManager().ToolContext().IsSelectionLocked);
}

TEST_F(ZoomOffsetTest, ButtonsPressedOverAPanelStartWhereTheyComeIn) {
  const Float2 offset = PlaceAt({0, 0});
  // No press was reported, so the first move with the button held only sets the starting point.
  // The second goes 10 pixels to the right, which shifts the offset by 100 mm to the left. A move
  // without a button ends the pan, and the release of a right button that never started a
  // rectangle must do nothing.
  View.OnMouseMove(Stage.MouseAt({800, 600}, Middle));
  View.OnMouseMove(Stage.MouseAt({810, 600}, Middle));
  EXPECT_TRUE(PlaceAt({0, 0}).EpsilonEquals(offset - Float2(100, 0), 0.1f));
  View.OnMouseMove(Stage.MouseAt({820, 600}));
  EXPECT_FALSE(View.SimpleDrawingMode());
  View.OnMouseUp(Stage.MouseAt({820, 600}, Right));
  Settle();
  EXPECT_TRUE(PlaceAt({0, 0}).EpsilonEquals(offset - Float2(100, 0), 0.1f)) << "nothing was framed";
}

TEST_F(ZoomOffsetTest, TheRightButtonDragsARectangleAndFramesIt) {
  View.SetWorkArea({{200, 0}, {1000, 800}});
  const Float2 from = PlaceAt({400, 300}), to = PlaceAt({600, 400});
  View.OnMouseDown(Stage.MouseAt({400, 300}, Right));
  View.OnMouseMove(Stage.MouseAt({600, 400}, Right));
  EXPECT_EQ(View.VisibleShapes().size(), 1u);
  View.OnMouseUp(Stage.MouseAt({600, 400}, Right));
  EXPECT_EQ(View.VisibleShapes().size(), 0u);
  Settle();
  // The rectangle of 200 by 100 pixels has to fit into a work area of 800 by 800, so it grows by
  // the smaller factor, 4 and not 8. It then fills the width from 200 to 1000 and is centred in
  // height, from 200 to 600.
  EXPECT_TRUE(PixelOf(from).EpsilonEquals({200, 200}, 0.1f));
  EXPECT_TRUE(PixelOf(to).EpsilonEquals({1000, 600}, 0.1f));
}

TEST_F(ZoomOffsetTest, ARightClickThatSlipsFramesNothing) {
  const Float2 offset = PlaceAt({0, 0});
  View.OnMouseDown(Stage.MouseAt({400, 300}, Right));
  // The pointer slips by 5 pixels, which is too little to start a rectangle.
  View.OnMouseMove(Stage.MouseAt({404, 303}, Right));
  EXPECT_TRUE(View.VisibleShapes().empty());
  View.OnMouseUp(Stage.MouseAt({404, 303}, Right));
  Settle();
  EXPECT_EQ(PlaceAt({0, 0}), offset);
}

TEST_F(ZoomOffsetTest, FramesAllButDecoration) {
  Add({20000, 5000}, {4000, 1000});
  Add({0, 0}, {100000, 100000}, true);
  // With the margin, 4800 mm fill the 1000 pixels of width; the 1200 mm of height then need only
  // 250 of 800 pixels, so the width decides. Counting the background box would give a far smaller
  // zoom.
  View.OnKeyUp({KeyboardShortcuts::FrameAll.Key, KeyboardShortcuts::FrameAll.Modifier});
  Stage.Frame();
  Settle();
  // 1.2 times as much as there is, so that a twelfth of the width is free on each side.
  EXPECT_TRUE(PixelOf({20000, 5500}).EpsilonEquals({1000 / 12.f, 400}, 0.1f));
  EXPECT_TRUE(PixelOf({24000, 5500}).EpsilonEquals({1000 - 1000 / 12.f, 400}, 0.1f));
}

TEST_F(ZoomOffsetTest, FramesSevenMetresWhereNothingIs) {
  ZoomOffsetHelper::FrameAll(View, false, 1.2f);
  // The result is read with no frame in between, so this call has to take effect at once. 7000 mm
  // on 1000 pixels are 7 mm per pixel, hence 5600 mm for 800 pixels, with no margin added.
  EXPECT_TRUE(PlaceAt({0, 0}).EpsilonEquals({0, 0}, 0.1f));
  EXPECT_TRUE(PlaceAt({1000, 800}).EpsilonEquals({7000, 5600}, 0.1f));
  // The work area can have zero width for a moment, while panels cover it.
  View.SetWorkArea({{500, 0}, {500, 800}});
  ZoomOffsetHelper::FrameAll(View, false, 1.2f);
  EXPECT_TRUE(PlaceAt({1000, 800}).EpsilonEquals({7000, 5600}, 0.1f));
}

TEST_F(ZoomOffsetTest, AFingerPansUnlessItIsOnTheSelection) {
  const auto wall = New<Wall>();
  Add({0, 0}, {1000, 1000});
  View.Drawing->Items()[0]->Tags.Add(New<PickableShapeTag>(wall, Distance::Zero));
  Stage.Framework.SelectionManager->QueueForSelection(wall);
  const Float2 offset = PlaceAt({0, 0});
  const auto drag = [&](Float2 from) {
    View.OnDrag(Touch(TouchPhase2::Start, from));
    View.OnDrag(Touch(TouchPhase2::Move, from + Float2(30, 0)));
    View.OnDrag(Touch(TouchPhase2::End, from + Float2(30, 0)));
    EXPECT_FALSE(View.SimpleDrawingMode());
    // Measured from the offset noted at the beginning, so the distances add up over the calls.
    // With an editable wall the first drag leaves the view at 0, the second brings it to 300 mm
    // for 30 pixels, and the two moves at the end add 100 mm for the 10 pixels between them.
    return (offset - PlaceAt({0, 0})).X;
  };
  EXPECT_NEAR(drag({50, 50}), wall->IsEditable() ? 0 : 300, 0.1);
  EXPECT_NEAR(drag({500, 500}), 300, 0.1);

  // These moves come without a Start, which another tool has taken.
  View.OnDrag(Touch(TouchPhase2::Move, {800, 600}));
  View.OnDrag(Touch(TouchPhase2::Move, {810, 600}));
  EXPECT_NEAR((offset - PlaceAt({0, 0})).X, 400, 0.1);
}

TEST_F(ZoomOffsetTest, TheViewIsDrawnInFullOnceEverythingIsAtRest) {
  std::mt19937 random(11);
  const auto pick = [&](int count) { return std::uniform_int_distribution(0, count - 1)(random); };
  ToolContext& context = View.ToolManager().ToolContext();
  for (int round = 0; round < 300; ++round) {
    for (int i = 0; i < 10; ++i) {
      const Float2 pixel(float(pick(1000)), float(pick(800)));
      const MouseButton pressed = std::array{None, Middle, Right, Middle | Right}[pick(4)];
      // Events come in no sensible order: releases without a press, moves without a start, and
      // buttons that change midway.
      switch (pick(8)) {
        case 0:
          View.OnMouseDown(Stage.MouseAt(pixel, pressed));
          break;
        case 1:
          View.OnMouseMove(Stage.MouseAt(pixel, pressed));
          break;
        case 2:
          View.OnMouseUp(Stage.MouseAt(pixel, pressed));
          break;
        case 3:
          View.OnMouseScroll(Stage.MouseAt(pixel, None, float(pick(3) - 1)));
          break;
        case 4:
          View.OnDrag(Touch(TouchPhase2(pick(5)), pixel));
          break;
        case 5:
          View.OnPinch(Touch(TouchPhase2(pick(5)), pixel));
          break;
        case 6:
          context.IsOneFingerOffsetLocked = !context.IsOneFingerOffsetLocked;
          break;
        case 7:
          Stage.Frame();
          break;
      }
    }
    // A move without buttons ends whatever the mouse began, and a cancelled drag has to end the
    // touch gestures, pinches included. After that only animations are left, which Settle lets run
    // out. The rectangle of an unfinished right drag must be gone as well.
    View.OnMouseMove(Stage.MouseAt({0, 0}));
    View.OnDrag(Touch(TouchPhase2::Canceled, {0, 0}));
    Settle();
    ASSERT_FALSE(View.SimpleDrawingMode()) << "round " << round;
    EXPECT_TRUE(View.VisibleShapes().empty());
  }
}

}  // namespace
}  // namespace tessor
