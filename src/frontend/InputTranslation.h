#pragma once
#include <SDL_keycode.h>

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "math/vectors/Float2.h"
#include "utility/Ref.h"
#include "views/input/InputEvents.h"

namespace tessor {

struct IInputEventsListener;
struct Text;
template <class TShape>
class UiAdapterShape;
namespace engine {
struct Gesture;
struct KeyEvent;
}  // namespace engine

// The mouse and keyboard state after one batch of input; a frame may have several (see InputQueue). At most one button
// or key changes from one InputFrame to the next.
struct InputFrame {
  Float2 Pointer = {};  // pixels of the window, y up
  MouseButton Pressed = MouseButton::None;
  float Wheel = 0;
  bool OverPanel = false;  // whether the pointer is over a panel
  bool OutsideWindow = false;
  // Whether the pointer's place is outside the window, which hears of that while a button is held. Such a place counts
  // as a panel, except for turning and moving the view.
  bool DraggedOut = false;
  bool Typing = false;            // a text field, an open list or a dialog takes the keys
  bool InUntouchedField = false;  // the field is one for a number in a panel, and nothing was typed there
  unsigned Modifiers = 0;         // engine::KeyEvent::Modifier flags
  std::span<const engine::KeyEvent> Keys = {};
  std::string Text = {};  // what the pressed key types
  double Time = 0;        // seconds; only differences mean anything
};

// Translates raw mouse, key and touch input into the planner's input events. A press belongs to where it began, the
// view or the panels, until it is released, wherever that happens.
class InputTranslation {
 public:
  explicit InputTranslation(IInputEventsListener& actions) : _actions(actions) {}

  bool OverrideTouchInputByPen = false;
  std::function<Ref<IView>()> View;  // returns the shown view, or null; any action may replace the view
  // Converts a position in the window to the view's pixels.
  std::function<Float2(Float2 pointer)> ToView = [](Float2 pointer) { return pointer; };

  // Finds the editable dimension text at a position. A click on one calls EditText and doesn't reach the tools, also if
  // the hand slips. A drag that begins on one with the left button reaches them as soon as it leaves the text.
  std::function<Ref<UiAdapterShape<Text>>(Float2 position)> FindEditableText = [](Float2) {
    return Ref<UiAdapterShape<Text>>();
  };
  std::function<void(const Ref<UiAdapterShape<Text>>& text)> EditText;
  // Whether the selected element lies under the pointer. It is dragged at once, since a text can cover all of a small
  // one.
  std::function<bool()> IsOverSelection = [] { return false; };

  // Call at the start of a frame: decides whether the view or a panel has the pointer, and sends the key events.
  void OnInput(const InputFrame& frame);
  // Call after the view was updated: sends the events for mouse buttons, moves and the wheel.
  void Poll(const InputFrame& frame);

  // OnTouch converts a gesture to a TouchEvent and passes it to the listener's member function `action`.
  using TouchAction = void (IInputEventsListener::*)(const TouchEvent&);
  void OnTouch(TouchAction action, const engine::Gesture& gesture);

  // For items that are dragged out of a panel: these send the view a synthetic press, and later the release. An item
  // that is let go over a panel isn't placed, and nothing is selected then: the view gets Escape twice.
  void GenerateInputDownEvent(const InputFrame& frame);
  void GenerateInputUpEvent(const InputFrame& frame);
  void SetIsInputLocked(bool locked);  // while locked, the view gets no pointer events
  bool IsMouseInputObscured() const { return _isMouseInputObscured; }
  bool IsItemDragged() const { return _isItemDragged; }
  // Whether the left button or a finger is held since it was pressed in the view. True until `Poll` has told the view
  // of the release.
  bool IsPressInView() const { return _isPressInView; }

  bool KeyPressed(Key key) const;
  Modifier GetKeyModifier() const { return _pressedModifier; }

 private:
  struct HeldKey {
    SDL_Keycode Code;
    Key Core;
    Modifier PressedWith;
  };

  bool UsesFingers() const;
  void TakeShift(const InputFrame& frame);
  void TakeKey(const engine::KeyEvent& key, const std::string& text, bool isHeard);
  void TakeMouse(const InputFrame& frame, MouseButton before);
  void NoticeLeaving(const InputFrame& frame);
  bool IsSecondClickInNewView(const InputFrame& frame) const;
  void Press(MouseButton button, const InputFrame& frame);
  void Release(MouseButton button, const InputFrame& frame);
  void GiveUpItem();
  bool DragsFromText() const;
  void TellOfPressOnText();
  void TakeWheel(const InputFrame& frame);
  void SendDrag(TouchPhase2 phase);
  void SendKey(bool down, Key key, Modifier modifier, const std::string& text = {});
  FrontendMouseEvent MouseEvent(MouseButton changed, MouseButton pressed, float scroll = 0) const;

  IInputEventsListener& _actions;
  bool _isInputLocked = false, _isMouseInputObscured = false;
  MouseButton _previousMouseButton = MouseButton::None;
  std::vector<MouseButton> _buttonsOfView;  // buttons pressed in the view and not yet released
  bool _isItemDragged = false;              // the present press or drag has come with an item from a panel
  bool _isPressInView = false;
  bool _isPointerInView = false;
  struct {
    std::weak_ptr<IView> View;
    Float2 Pointer;
    double Time = -1;  // long ago
  } _lastClick;        // the last release of a button in a view
  // Where the current press began, if that was on an editable text. The tools don't know of such a press yet.
  std::optional<Float2> _pressOnText;
  bool _isPressOnSelection = false;
  float _wheelFraction = 0;  // scrolling that doesn't add up to a whole notch yet
  bool _isTouchOfPanel = false;
  std::optional<Float2> _gesturePosition;  // last position of the unfinished gesture in the view
  Float2 _storedMousePosition;             // in window pixels, to detect moves
  Float2 _position;                        // last pointer position over the view, in the view's pixels
  std::vector<HeldKey> _pressedKeys;
  Modifier _pressedModifier = Modifier::None;
  bool _isShiftPressed = false;
};

}  // namespace tessor
