#pragma once
#include <SDL_keycode.h>

#include <functional>
#include <optional>
#include <span>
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

// Mouse and keys of one round of a frame: at most one button or key has gone down or up since the last.
struct InputFrame {
  Float2 Pointer = {};  // pixels of the window, y up
  MouseButton Pressed = MouseButton::None;
  float Wheel = 0;
  bool OverPanel = false;  // the pointer
  bool OutsideWindow = false;
  bool Typing = false;     // a text field, an open list or a dialog takes the keys
  unsigned Modifiers = 0;  // of engine::KeyEvent
  std::span<const engine::KeyEvent> Keys = {};
};

// Tells the planner what the user does in the shown view. A press belongs to the side it began on, view or panels,
// until it is released there or on the other one.
class InputTranslation {
 public:
  explicit InputTranslation(IInputEventsListener& actions) : _actions(actions) {}

  bool OverrideTouchInputByPen = false;
  std::function<Ref<IView>()> View;  // the one that is shown, or none; any action may replace it
  std::function<Float2(Float2 pointer)> ToView = [](Float2 pointer) { return pointer; };  // to the view's pixels

  // A click on such a text edits it and doesn't reach the tools.
  std::function<Ref<UiAdapterShape<Text>>(Float2 position)> FindEditableText = [](Float2) {
    return Ref<UiAdapterShape<Text>>();
  };
  std::function<void(const Ref<UiAdapterShape<Text>>& text)> EditText;

  void OnInput(const InputFrame& frame);  // first in the frame: who has the pointer, and keys
  void Poll(const InputFrame& frame);     // after the view was drawn: buttons, moves, the wheel

  // What fingers do, as one of the listener's functions wants it. On hand-held devices it takes the place of the mouse.
  using TouchAction = void (IInputEventsListener::*)(const TouchEvent&);
  void OnTouch(TouchAction action, const engine::Gesture& gesture);

  // For items that are dragged out of a panel: the view takes over the press, and is told of the release.
  void GenerateInputDownEvent(const InputFrame& frame);
  void GenerateInputUpEvent(const InputFrame& frame);
  void SetIsInputLocked(bool locked);  // the view gets nothing of the pointer
  bool IsMouseInputObscured() const { return _isMouseInputObscured; }

  bool KeyPressed(Key key) const;
  Modifier GetKeyModifier() const { return _pressedModifier; }

 private:
  struct HeldKey {
    SDL_Keycode Code;
    Key Core;
  };

  bool UsesFingers() const;
  void TakeShift(const InputFrame& frame);
  void TakeKey(const engine::KeyEvent& key, bool isHeard);
  void TakeMouse(const InputFrame& frame, MouseButton before);
  void NoticeLeaving(const InputFrame& frame);
  void Press(MouseButton button, MouseButton pressed);
  void Release(MouseButton button, MouseButton pressed);
  void TakeWheel(const InputFrame& frame);
  void SendDrag(TouchPhase2 phase);
  void SendKey(bool down, Key key, bool isHeard);
  FrontendMouseEvent MouseEvent(MouseButton changed, MouseButton pressed, float scroll = 0) const;

  IInputEventsListener& _actions;
  bool _isInputLocked = false, _isMouseInputObscured = false;
  MouseButton _previousMouseButton = MouseButton::None;
  std::vector<MouseButton> _buttonsOfView;  // those whose release the view waits for
  bool _isPointerInView = false;
  bool _mouseDownOverEditableText = false;  // the press that is going on, which the tools know nothing of
  float _wheelFraction = 0;                 // of a notch, not told yet
  bool _isTouchOfPanel = false;
  std::optional<Float2> _gesturePosition;  // the last one of a gesture whose end the view waits for
  Float2 _storedMousePosition;             // of the window
  Float2 _position;                        // the last one that the view knows
  std::vector<HeldKey> _pressedKeys;
  Modifier _pressedModifier = Modifier::None;
  bool _isShiftPressed = false;
};

}  // namespace tessor
