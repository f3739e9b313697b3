/*
 * Drives the 3D view with wheel, mouse, touch and key input and checks where the camera ends up.
 * The fixture places the camera, sends events straight to the view and compares location, pan and
 * tilt with the expected values. Keys take a different path: the test fills the set of held keys,
 * and the camera moves only when a frame passes. Most expected places follow from a room whose
 * centre is at (2000, 1500, 1250).
 */
#include <gtest/gtest.h>

#include "math/vectors/VectorExtensions.h"
#include "views/3d/View3DStage.h"
#include "views/input/IUiAdapter.h"

namespace tessor {
namespace {

// Stands in for the user interface: the keys in Held count as pressed, and the other calls do
// nothing or report that nothing is active.
struct Keyboard : IUiAdapter {
  std::set<Key> Held;
  void SetCursor(Cursor) override {}
  bool KeyPressed(Key key) const override { return Held.contains(key); }
  Modifier GetKeyModifier() const override { return Modifier::None; }
  bool IsPressInView() const override { return false; }
  void SetView(Ref<View2DBase>) override {}
  void SetView3D(Ref<View3D>) override {}
  void SetNavigationView(Ref<View2DBase>) override {}
  void SetAdditionalView(Ref<View2DBase>) override {}
  void GetAdditinalViewScreenshot(Float2, std::function<void(Ref<ITexture>)>) override {}
};

// A room of 4 x 3 m from the origin on, 2.5 m high, seen by a camera inside that looks along x.
struct CameraMove : testing::Test {
  CameraMove() { Place({1000, 1500, 1500}); }
  void Place(const Float3& location, float pan = 90, float tilt = 0) {
    Stage.Camera().AssignFrom({Angle::FromDegrees(45), location, Angle::FromDegrees(tilt), Angle::FromDegrees(pan)});
  }
  void ExpectAt(const Float3& location, float epsilon = 0.5f) const {
    EXPECT_TRUE(Stage.Camera().Location().EpsilonEquals(location, epsilon)) << Stage.Camera().Location().ToString();
  }
  // Sends the same delta with the start, the move and the end of a gesture. The fingers parameter
  // picks the handler, so one helper serves drags with one, two or three fingers.
  void Drag(Float2 delta, void (ViewBase::*fingers)(const TouchEvent&) = &ViewBase::OnDrag) {
    for (const auto phase : {TouchPhase2::Start, TouchPhase2::Move, TouchPhase2::End}) {
      TouchEvent e;
      e.Phase = phase;
      e.PositionDelta = delta;
      ((*Stage.View).*fingers)(e);
    }
  }
  FrontendMouseEvent MouseAt(Float2 pixel, MouseButton pressed, float scroll = 0) const {
    return {{pressed, pressed, scroll}, pixel, Stage.View};
  }

  // Must stay declared before Stage, which gets its address: members are built in this order and
  // destroyed in the reverse one.
  Keyboard Keys;
  View3DStage Stage{RoomsMaker::MakeRectangle(), &Keys};
  const Float3 Center{2000, 1500, 1250};
};

TEST_F(CameraMove, WheelRaisesTheCameraOrBringsItToWhatWasClicked) {
  // A scroll of 3 raises the camera by 200 mm, no more than a scroll of 1 moves it forward further
  // down.
  Stage.View->OnMouseScroll(MouseAt({}, MouseButton::None, 3));
  ExpectAt({1000, 1500, 1700});
  Place({1000, 1500, 100});
  // From a height of 100 mm the camera comes down to 25 mm, still above the floor.
  Stage.View->OnMouseScroll(MouseAt({}, MouseButton::None, -0.1f));
  ExpectAt({1000, 1500, 25});
  // The middle of the picture shows the wall in front, or without anything there the room's centre.
  Place({1000, 1500, 1250});
  Stage.View->OnMouseDown(MouseAt({500, 400}, MouseButton::Right));
  Stage.View->OnMouseScroll(MouseAt({500, 400}, MouseButton::Right, 1));
  ExpectAt({1200, 1500, 1250});
}

TEST_F(CameraMove, StaysNearTheRoom) {
  Place({2000, 1500, 50000});
  // The walls add 150 mm at either end, so 4000 becomes 4300, and the height ends at 1250 + 8600 =
  // 9850.
  Stage.View->OnMouseScroll(MouseAt({}, MouseButton::None, 1));
  // The camera's distance is limited to twice the length of the room with its walls.
  ExpectAt({2000, 1500, 1250 + 2 * 4300});
}

TEST_F(CameraMove, OneFingerLooksAroundInTheRoomAndOrbitsItFromElsewhere) {
  // 100 pixels across turn the camera by 30°, while the huge way down shows that the tilt stops at
  // 90°.
  Drag({100, 1e6f});
  ExpectAt({1000, 1500, 1500}, 0);
  EXPECT_NEAR(Stage.Camera().Pan().ToDegrees(), 120, 0.001);
  EXPECT_NEAR(Stage.Camera().Tilt().ToDegrees(), 90, 0.001);

  // One place is above the room, which is 2500 high, the other beside it.
  for (const Float3& outside : {Float3(1000, 1500, 3000), Float3(-3000, 1500, 1500)}) {
    Place(outside);
    const float distance = DistanceTo(outside, Center);
    Drag({180 / 0.7f, 0});  // one field of view
    EXPECT_NEAR(DistanceTo(Stage.Camera().Location(), Center), distance, 1);
    // The dot product of the two directions in the plan is the cosine of the angle between them,
    // so the check holds for either sense of rotation.
    EXPECT_NEAR(Dot(DirectionTo(Center.XY(), outside.XY()), DirectionTo(Center.XY(), Stage.Camera().Location().XY())),
                std::cos(45 * MathF::PI / 180), 0.001);
  }

  Place({1000, 1500, 1500});
  // The lock stops only the single finger. Two fingers still move the camera, 250 mm for 100
  // pixels.
  Stage.View->ToolManager().ToolContext().IsOneFingerOffsetLocked = true;
  Drag({100, 100});
  EXPECT_EQ(Stage.Camera().Pan(), Angle::FromDegrees(90));
  Drag({0, 100}, &ViewBase::OnDrag2Fingers);
  ExpectAt({1250, 1500, 1500});
}

TEST_F(CameraMove, TwoFingersSlideAlsoWhenItLooksStraightDown) {
  // At a tilt of 90° the line of sight has no horizontal part, so forward has to come from the
  // pan.
  for (const float tilt : {0.0f, 90.0f}) {
    Place({2000, 1500, 1500}, 90, tilt);
    Drag({0, 40}, &ViewBase::OnDrag2Fingers);
    ExpectAt({2100, 1500, 1500});
    Drag({40, 0}, &ViewBase::OnDrag2Fingers);
    ExpectAt({2100, 1400, 1500});
  }
  // The camera still looks straight down here. The 10 pixels across have no effect, and the 20
  // others change only the height.
  Drag({10, 20}, &ViewBase::OnDrag3Fingers);
  ExpectAt({2100, 1400, 1650});
}

TEST_F(CameraMove, BothButtonsApproachWhatWasClickedButNotPastIt) {
  Place({1000, 1500, 1250});
  const MouseButton both = MouseButton::Left | MouseButton::Right;
  Stage.View->OnMouseDown(MouseAt({500, 400}, both));
  Stage.View->OnMouseMove(MouseAt({500, 390}, both));
  ExpectAt({1350, 1500, 1250});
  // The first 10 pixels brought 350 mm. At that rate 200 more would be 7 m, but the wall is 2650
  // mm away, and the step is dropped whole instead of being cut short.
  Stage.View->OnMouseMove(MouseAt({500, 190}, both));
  ExpectAt({1350, 1500, 1250});
  Stage.View->OnMouseUp(MouseAt({500, 190}, MouseButton::None));
  Stage.View->OnMouseMove(MouseAt({500, 180}, both));  // pressed elsewhere
  ExpectAt({1350, 1500, 1250});
}

TEST_F(CameraMove, KeysWalkAndFlyByTheTimeThatPasses) {
  const struct {
    std::set<Key> Held;
    Float3 Way;
    float Turn;
  } Cases[] = {{{Key::W}, {500, 0, 0}, 0},       {{Key::Down}, {-500, 0, 0}, 0},
               {{Key::W, Key::S}, {0, 0, 0}, 0}, {{Key::E, Key::A}, {0, -500, 500}, 0},
               {{Key::D}, {0, 500, 0}, 0},       {{Key::Left}, {0, 0, 0}, -25}};
  for (const auto& [held, way, turn] : Cases) {
    Keys.Held = held;
    Place({1000, 1500, 1250}, 90);
    // A frame of 500 gives 500 mm or 25°. Opposite keys cancel each other, and E with A moves the
    // full way in both directions.
    Stage.Frame(500);
    ExpectAt(Float3(1000, 1500, 1250) + way);
    EXPECT_NEAR(Stage.Camera().Pan().ToDegrees(), 90 + turn, 0.01);
  }
}

}  // namespace
}  // namespace tessor
