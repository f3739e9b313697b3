/*
 * Checks how frames of raw input become the events that the planner hears. OnInput takes in a
 * frame and passes on its keys, then Poll reports the pointer, and OnTouch passes on gestures. A
 * Recorder writes every event down as text, and the tests compare that text after each step. Much
 * depends on state kept between frames: where a press began, which keys are held, and where the
 * view last saw the pointer.
 */
#include "frontend/InputTranslation.h"

#include <gtest/gtest.h>

#include <sstream>

#include "engine/input/GestureRecogniser.h"
#include "model/settings/Settings.h"
#include "views/ViewStage.h"

namespace tessor {
namespace {

// Writes down what the planner is told: "down L 5,5" and the like.
struct Recorder : IInputEventsListener {
  void OnMouseDown(const FrontendMouseEvent& e) override { Add("down", e); }
  void OnMouseMove(const FrontendMouseEvent& e) override { Add("move", e); }
  void OnMouseScroll(const FrontendMouseEvent& e) override { Add("wheel", e); }
  void OnMouseUp(const FrontendMouseEvent& e) override { Add("up", e); }
  void OnKeyDown(const KeyboardEvent& e) override { Add("key", e); }
  void OnKeyUp(const KeyboardEvent& e) override { Add("free", e); }
  void OnDoubleTap(const TouchEvent& e) override { Add("double", e); }
  void OnTap(const TouchEvent& e) override { Add("tap", e); }
  void OnDrag(const TouchEvent& e) override { Add("drag", e); }
  void OnDrag2Fingers(const TouchEvent& e) override { Add("drag2", e); }
  void OnDrag3Fingers(const TouchEvent& e) override { Add("drag3", e); }
  void OnPinch(const TouchEvent& e) override { Add("pinch", e); }

  // Empties the record, so that each comparison sees only what was told since the last one.
  std::string Take() { return std::exchange(_told, {}); }

 private:
  // Only the left and right button have a letter; a middle button, or none, leaves the place empty
  // as in "down 1". The number is the x position, also for the wheel.
  void Add(const char* what, const FrontendMouseEvent& e) {
    std::ostringstream text;
    text << what << ' ';
    if (Has(e.ChangedButton, MouseButton::Left)) text << 'L';
    if (Has(e.ChangedButton, MouseButton::Right)) text << 'R';
    text << e.PixelSpacePosition.X << "; ";
    _told += text.str();
  }
  // Writes the phase as a number, the x position, the vertical part of the movement and the
  // gesture's own delta, as in "drag 1 at 20 by -4,0".
  void Add(const char* what, const TouchEvent& e) {
    std::ostringstream text;
    text << what << ' ' << int(e.Phase) << " at " << e.PixelSpacePosition.X << " by " << e.PositionDelta.Y << ','
         << e.GestureDelta << "; ";
    _told += text.str();
  }
  // Writes the key and its modifiers as numbers, followed directly by the typed text if there is
  // any: "key 41+0/".
  void Add(const char* what, const KeyboardEvent& e) {
    _told +=
        std::string(what) + ' ' + std::to_string(int(e.Key)) + '+' + std::to_string(int(e.Modifier)) + e.Text + "; ";
  }

  std::string _told;
};

class InputTranslationTest : public testing::Test {
 protected:
  InputTranslationTest() {
    // The view is asked for through a function, so a test can put another view in its place
    // between two frames.
    _input.View = [this] { return _stage.View; };
  }

  // Poll has to follow OnInput with the same frame: a press is known after OnInput, but a release
  // counts only once Poll has told the view.
  void Frame(const InputFrame& frame) {
    _input.OnInput(frame);
    _input.Poll(frame);
  }
  // The pointer moves along x alone.
  std::string Point(float x, bool overPanel, MouseButton pressed = MouseButton::None) {
    // What is left out of the frame keeps its default, so calling this without a button lets go of
    // all buttons.
    Frame({.Pointer = {x, 0}, .Pressed = pressed, .OverPanel = overPanel});
    return _told.Take();
  }
  std::string Key(SDL_Keycode key, bool down, bool typing = false, unsigned modifiers = 0) {
    // The frame only points to this event, which is enough because Frame has finished with it
    // before the method returns.
    const engine::KeyEvent event{key, down, modifiers};
    Frame({.Typing = typing, .Modifiers = modifiers, .Keys = {&event, 1}});
    return _told.Take();
  }

  // The translation keeps a reference to the recorder and asks the stage for its view, so both are
  // declared before it.
  ViewStage _stage;
  Recorder _told;
  InputTranslation _input{_told};
};

// Short names for the arguments of Point, so that the steps below read like a table.
constexpr bool View = false, Panel = true;
constexpr MouseButton Up = MouseButton::None, Left = MouseButton::Left, Right = MouseButton::Right;

TEST_F(InputTranslationTest, PressBelongsToTheSideItBeganOn) {
  struct Step {
    float X;
    bool Side;
    MouseButton Pressed;
    std::string Told;
  };
  // Each step gives the pointer, its side, the buttons held and the expected record. A move is
  // told only if the pointer has moved, and after the press: a press at 3 coming from 0 gives
  // "down L3; move 3;", while a press at 1 after a move to 1 gives "down L1;" alone.
  const std::vector<std::vector<Step>> histories{
      // A click, a drag in the view
      {{1, View, Up, "move 1; "}, {1, View, Left, "down L1; "}, {2, View, Left, "move 2; "}, {2, View, Up, "up L2; "}},
      // Released over a panel: the release is reported where the view last saw the pointer
      {{3, View, Left, "down L3; move 3; "},
       {9, Panel, Left, ""},
       {9, Panel, Up, "up L3; "},
       {4, View, Up, "move 4; "}},
      // Pressed in a panel and let go over the view
      {{9, Panel, Left, ""}, {5, View, Left, ""}, {6, View, Up, "move 6; "}},
      // A second button while the first is held: each gets its own events
      {{1, View, Left, "down L1; move 1; "},
       {1, View, Left | Right, "down R1; "},
       {1, View, Right, "up L1; "},
       {2, View, Right, "move 2; "},
       {2, View, Up, "up R2; "}},
  };
  for (const auto& history : histories) {
    for (const Step& step : history) EXPECT_EQ(Point(step.X, step.Side, step.Pressed), step.Told) << step.X;
    // Lets go of everything and returns to 0, so that the next history doesn't depend on this one.
    Point(0, View);
  }
}

TEST_F(InputTranslationTest, TellsWhetherTheViewIsPressedUntilItHasHeardOfTheRelease) {
  const struct {
    bool Side;
    MouseButton Button;
    // Only the left button counts, and only if it was pressed over the view.
    bool Expected;
  } cases[] = {{View, Left, true}, {View, Right, false}, {Panel, Left, false}};
  for (const auto& [side, button, expected] : cases) {
    const InputFrame press{.Pointer = {1, 0}, .Pressed = button, .OverPanel = side}, release{.Pointer = {1, 0}};
    _input.OnInput(press);
    EXPECT_EQ(_input.IsPressInView(), expected) << "before the view hears of the press";
    _input.Poll(press);
    _input.OnInput(release);
    // The release has been taken in but not yet told, so the view still counts as pressed.
    EXPECT_EQ(_input.IsPressInView(), expected);
    _input.Poll(release);
    EXPECT_FALSE(_input.IsPressInView());
  }
}

TEST_F(InputTranslationTest, PanelHandsADraggedItemOver) {
  Point(9, Panel, Left);
  // While the input is locked, the dragged item may cross the view without any event.
  _input.SetIsInputLocked(true);
  EXPECT_EQ(Point(5, View, Left), "");
  _input.SetIsInputLocked(false);
  // This starts a press in the view although the button went down over the panel. From here on the
  // view gets moves as in a drag of its own.
  _input.GenerateInputDownEvent({.Pointer = {5, 0}, .Pressed = Left});
  EXPECT_EQ(_told.Take(), "down L5; move 5; ");
  EXPECT_EQ(Point(6, View, Left), "move 6; ");
  _input.GenerateInputUpEvent({.Pointer = {7, 0}});
  EXPECT_EQ(_told.Take(), "up L7; ");
  // The generated release has ended the press, so the frame in which the button is really up
  // brings a move only.
  EXPECT_EQ(Point(7, View), "move 7; ");  // no second release

  // Dropped so quickly that no button is held any more
  _input.GenerateInputDownEvent({.Pointer = {7, 0}});
  _input.GenerateInputUpEvent({.Pointer = {7, 0}});
  EXPECT_EQ(_told.Take(), "");
  EXPECT_EQ(Point(8, View), "move 8; ");
}

// The first Escape drops it, and the second one deselects what was selected before. A release with its button would
// place it where the view last saw the pointer.
TEST_F(InputTranslationTest, AnItemThatIsTakenBackToItsPanelIsDropped) {
  // Presses in the panel at 9 and hands the item over to the view at 5, which becomes the last
  // place where the view saw it.
  const auto bringIn = [this] {
    Point(9, Panel, Left);
    _input.GenerateInputDownEvent({.Pointer = {5, 0}, .Pressed = Left});
    return _told.Take();
  };
  const std::string escapes = "key 13+0; free 13+0; key 13+0; free 13+0; ";
  bringIn();
  EXPECT_EQ(Point(9, Panel, Left), "");
  // The release names no button, hence "up 5;" without an L, and the two Escapes come after it.
  EXPECT_EQ(Point(9, Panel), "up 5; " + escapes);
  // The cancelled item leaves nothing behind: the next press in the view is told as usual.
  EXPECT_EQ(Point(6, View, Left), "down L6; move 6; ");
  EXPECT_EQ(Point(9, Panel), "up L6; ") << "what is dragged in the view stays where it was seen last";

  // The setting is shared by all tests of the program, so it is set back at the end.
  Settings::IsHandHeldDevice = true;
  bringIn();
  Point(9, Panel, Left);
  Point(9, Panel);
  // The finger is lifted at 9 over the panel, but the drag is told as cancelled at 5, where the
  // view last saw it.
  _input.OnTouch(&IInputEventsListener::OnDrag, {engine::GesturePhase::End, {5, 0}, {9, 0}, {3, 4}, 0});
  EXPECT_EQ(_told.Take(), "drag " + std::to_string(int(TouchPhase2::Canceled)) + " at 5 by -4,0; " + escapes);
  Settings::IsHandHeldDevice = false;
}

TEST_F(InputTranslationTest, UndoGoesToTheRoomFromAnUntouchedNumberField) {
  for (const bool isUntouched : {true, false})
    for (const SDL_Keycode key : {SDLK_z, SDLK_y, SDLK_c}) {
      const engine::KeyEvent event{key, true, engine::KeyEvent::Control};
      Frame({.Typing = true, .InUntouchedField = isUntouched, .Modifiers = event.Modifiers, .Keys = {&event, 1}});
      // Undo and redo pass only while the field is untouched. Copying stays with the field in
      // either case.
      EXPECT_EQ(_told.Take().empty(), !isUntouched || key == SDLK_c) << char(key);
      // Lets the key go again; otherwise the next round would take it for a repeated press.
      Key(key, false, true);
    }
}

TEST_F(InputTranslationTest, TheWheelIsToldNotchByNotch) {
  // Twenty turns of 0.05 add up to one notch and give a single event. The 0 in the record is the
  // pointer's x, not the amount.
  for (int i = 0; i < 20; ++i) Frame({.Wheel = 0.05f});
  EXPECT_EQ(_told.Take(), "wheel 0; ");
  Frame({.Wheel = 0.5f});
  Frame({.Wheel = -3});
  // Half a notch up and three down give three events in all: the half doesn't take one away.
  EXPECT_EQ(_told.Take(), "wheel 0; wheel 0; wheel 0; ");
}

TEST_F(InputTranslationTest, ClickOnAnEditableTextEditsIt) {
  const auto text = MakeDrawable(Text(), ZIndexHint::Dimension);
  std::string edited;
  // The text covers everything left of 5.
  _input.FindEditableText = [&](Float2 at) { return at.X < 5 ? text : Ref<UiAdapterShape<Text>>(); };
  _input.EditText = [&](const Ref<UiAdapterShape<Text>>& clicked) { edited += clicked == text ? "edited; " : "?"; };
  // The press is held back, because only the release shows whether it is a click on the text. The
  // view hears of the move alone.
  EXPECT_EQ(Point(1, View, Left), "move 1; ");
  // Released on the same text: it is edited, and the view never hears of the press.
  EXPECT_EQ(Point(1, View), "");
  EXPECT_EQ(edited, "edited; ");
  Point(1, View, Left);
  // Released outside the text, so the press that was held back is told after all, at its own place
  // and before the release.
  EXPECT_EQ(Point(6, View), "down L1; up L6; move 6; ");  // let go elsewhere
  Point(6, View, Left);
  // This press began at 6, beside the text, and was told at once. A release over the text doesn't
  // make it a click.
  EXPECT_EQ(Point(2, View), "up L2; move 2; ");  // and only let go there
  EXPECT_EQ(edited, "edited; ");

  // A hand that slips still clicks, unless the text covers the selected element, which is dragged then.
  _input.FindEditableText = [&](Float2) { return text; };
  Point(1, View, Left);
  // The pointer is still on the same text after eight pixels, so the press stays held back and the
  // release edits.
  EXPECT_EQ(Point(9, View, Left), "move 9; ");
  EXPECT_EQ(Point(9, View), "");
  EXPECT_EQ(std::exchange(edited, {}), "edited; edited; ");
  Point(1, View, MouseButton::Middle);
  // A middle button drags even on the text: once the pointer moves, its press is told.
  EXPECT_EQ(Point(9, View, MouseButton::Middle), "down 1; move 9; ");
  Point(9, View);
  const auto other = MakeDrawable(Text(), ZIndexHint::Dimension);
  // The two texts meet at 8, so moving from 1 to 9 ends on a different text and counts as a drag.
  _input.FindEditableText = [&](Float2 at) { return at.X < 8 ? text : other; };
  Point(1, View, Left);
  EXPECT_EQ(Point(9, View, Left), "down L1; move 9; ") << "a quick drag to another text";
  Point(9, View);
  EXPECT_EQ(std::exchange(edited, {}), "");
  _input.FindEditableText = [&](Float2) { return text; };
  _input.IsOverSelection = [] { return true; };
  EXPECT_EQ(Point(1, View, Left), "move 1; ");
  // Over the selection the distance decides: two pixels still pass for a click, whereas eight
  // start the drag, with the press told at 1 where it began.
  EXPECT_EQ(Point(3, View, Left), "move 3; ");
  EXPECT_EQ(Point(9, View, Left), "down L1; move 9; ");
  EXPECT_EQ(Point(9, View), "up L9; ");
  EXPECT_EQ(edited, "");
}

TEST_F(InputTranslationTest, FingersTakeThePlaceOfTheMouseOnHandHeldDevices) {
  using Listener = IInputEventsListener;
  using engine::GesturePhase;
  Settings::IsHandHeldDevice = true;
  // The mouse events that accompany a finger are suppressed, or the planner would hear of each
  // touch twice.
  EXPECT_EQ(Point(1, View, Left) + Point(2, View), "");

  const auto touch = [&](InputTranslation::TouchAction action, GesturePhase phase) {
    // The vertical movement changes its sign on the way: 4 is told as -4.
    _input.OnTouch(action, {phase, {10, 0}, {20, 0}, {3, 4}, 5});  // from x = 10 to 20, upwards, fingers part
    return _told.Take();
  };
  // A tap has the phase 3, while start, move and end of a gesture are 0, 1 and 2. A drag starts at
  // 10, where the finger came down, and goes on at 20, where it is now.
  EXPECT_EQ(touch(&Listener::OnTap, GesturePhase::End), "tap 3 at 20 by -4,0; ");
  EXPECT_EQ(touch(&Listener::OnDrag, GesturePhase::Start), "drag 0 at 10 by -4,0; ");
  EXPECT_EQ(touch(&Listener::OnDrag2Fingers, GesturePhase::Move), "drag2 1 at 20 by -4,0; ");
  EXPECT_EQ(touch(&Listener::OnDrag3Fingers, GesturePhase::End), "drag3 2 at 20 by -4,0; ");
  // A pinch is told at the place where it began, and it alone carries the gesture's own delta.
  EXPECT_EQ(touch(&Listener::OnPinch, GesturePhase::Move), "pinch 1 at 10 by -4,-5; ");
  EXPECT_EQ(touch(&Listener::OnPinch, GesturePhase::End), "pinch 2 at 10 by -4,5; ");
  Point(9, Panel);
  EXPECT_EQ(touch(&Listener::OnDrag, GesturePhase::Move), "");

  // A drag that is lifted over a panel ends where the view last saw the finger.
  Point(10, View, Left);
  touch(&Listener::OnDrag, GesturePhase::Start);
  Point(20, Panel, Left);
  // Over the panel the drag goes silent, but it isn't over: the end below is still told.
  EXPECT_EQ(touch(&Listener::OnDrag, GesturePhase::Move), "");
  Point(20, Panel);
  EXPECT_EQ(touch(&Listener::OnDrag, GesturePhase::End), "drag 2 at 10 by -4,0; ");

  // A finger that comes from a panel doesn't move the view, unless it brings an item along.
  Point(10, Panel, Left);
  Point(20, View, Left);
  // The finger came down over the panel, so its drag is withheld even though it is now over the
  // view.
  EXPECT_EQ(touch(&Listener::OnDrag, GesturePhase::Move), "");
  _input.GenerateInputDownEvent({.Pointer = {20, 0}, .Pressed = Left});
  // The item makes the gesture one of the view's, with a start and a first move at the same place.
  EXPECT_EQ(_told.Take(), "drag 0 at 20 by 0,0; drag 1 at 20 by 0,0; ");
  EXPECT_EQ(touch(&Listener::OnDrag, GesturePhase::End), "drag 2 at 20 by -4,0; ");
  _input.GenerateInputUpEvent({.Pointer = {20, 0}});
  // The gesture has already been ended by OnTouch, so the release from the panel adds nothing.
  EXPECT_EQ(_told.Take(), "") << "one end for one gesture";
  Settings::IsHandHeldDevice = false;
}

TEST_F(InputTranslationTest, HeldKeysAreToldOnceAndForgottenWhereverTheyAreLetGo) {
  EXPECT_EQ(Key(SDLK_w, true), "key 66+0; ");
  EXPECT_EQ(Key(SDLK_w, true), "");  // repeated
  EXPECT_TRUE(_input.KeyPressed(Key::W));
  // The view doesn't hear of the release, but the key is forgotten all the same. Otherwise it
  // would stay pressed for good, and the next press would be taken for a repetition.
  EXPECT_EQ(Key(SDLK_w, false, true), "");  // in a text field
  EXPECT_FALSE(_input.KeyPressed(Key::W));
  EXPECT_EQ(Key(SDLK_a, true, true), "");
  // Told again, because the release in the text field was noticed.
  EXPECT_EQ(Key(SDLK_w, true), "key 66+0; ");
  Key(SDLK_w, false);

  // Caps Lock doesn't count as a modifier; Shift is reported even without key events.
  EXPECT_EQ(Key(SDLK_z, true, false, engine::KeyEvent::Control | engine::KeyEvent::Caps), "key 69+2; ");
  // A release repeats the modifiers of its press, whatever is held by now, so that the two belong
  // together.
  EXPECT_EQ(Key(SDLK_z, false), "free 69+2; ") << "with Ctrl, which was let go first";
  Frame({.Modifiers = engine::KeyEvent::Shift});
  Frame({.Modifiers = engine::KeyEvent::Shift});
  Frame({});
  // Shift held over two frames is told once, and its release once.
  EXPECT_EQ(_told.Take(), "key 116+4; free 116+0; ");
  Frame({.Modifiers = engine::KeyEvent::Shift});
  Frame({.Typing = true, .Modifiers = engine::KeyEvent::Shift});
  Frame({.Typing = true});
  // The release of Shift is told even while typing, because the view had heard of the press.
  EXPECT_EQ(_told.Take(), "key 116+4; free 116+0; ") << "a message has opened meanwhile";
}

// The first click may close the room, whereupon another view shows lengths that can be edited.
TEST_F(InputTranslationTest, ADoubleClickEndsWithTheViewThatItBeganIn) {
  const ViewStage other;
  std::optional<ViewStage> clicked;
  // A whole click: down in one frame and up in the next, both at the same time and place.
  const auto press = [&](double time, float x) {
    Frame({.Pointer = {x, 0}, .Pressed = Left, .Time = time});
    Frame({.Pointer = {x, 0}, .Time = time});
    return _told.Take();
  };
  // The second click is swallowed only if it follows soon and nearby. After 0.2 seconds at the
  // same place it isn't heard, but 50 pixels away or after 2 seconds it is.
  for (const auto& [time, x, isHeard] : {std::tuple(0.2, 1.f, false), {0.2, 50.f, true}, {2.0, 1.f, true}}) {
    clicked.emplace();
    _input.View = [&] { return clicked->View; };
    press(0, 1);
    // The other view has to be in place before the first is destroyed, since the function above
    // reads the optional.
    _input.View = [&] { return other.View; };
    // The view of the first click is gone by now, so the second click must be told apart without
    // it.
    clicked.reset();
    EXPECT_EQ(press(time, x).find("down") != std::string::npos, isHeard) << time << ' ' << x;
  }
}

TEST_F(InputTranslationTest, TypedLengthReachesTheView) {
  for (const bool isDown : {true, false}) {
    const engine::KeyEvent seven{SDLK_7, isDown, 0};
    // The key and its text arrive separately in a frame and are told as one event. Poll isn't
    // needed for keys.
    _input.OnInput({.Keys = {&seven, 1}, .Text = isDown ? "/" : ""});  // with Shift on a German keyboard
  }
  EXPECT_EQ(_told.Take(), "key 41+0/; free 41+0; ");
  std::vector<engine::KeyEvent> keys;
  // All presses and releases come in a single frame and have to be told in this order, none of
  // them lost or merged.
  for (const int key : {SDLK_1, SDLK_2, SDLK_SPACE, SDLK_3, SDLK_SLASH, SDLK_KP_4, SDLK_KP_DIVIDE, SDLK_RETURN})
    keys.insert(keys.end(), {{key, true, 0}, {key, false, 0}});
  _input.OnInput({.Keys = keys});
  std::string expected;
  // The keypad keeps keys of its own: its 4 and its division sign differ from the digit and the
  // slash of the main block.
  for (const auto key : {Key::D1, Key::D2, Key::Space, Key::D3, Key::Oem2, Key::NumPad4, Key::Divide, Key::Enter})
    for (const char* what : {"key ", "free "}) expected += what + std::to_string(int(key)) + "+0; ";
  EXPECT_EQ(_told.Take(), expected);
}

}  // namespace
}  // namespace tessor
