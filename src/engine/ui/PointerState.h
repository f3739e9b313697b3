#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/Alive.h"
#include "engine/Signal.h"
#include "math/vectors/Float2.h"
#include "utility/Ref.h"

namespace tessor::engine {

class Component;
class InputState;
class SceneObject;
class UserInterface;
struct PointerEvent;

// A pressed mouse button or finger. It belongs to the object it went down on until it is released.
struct PointerTouch {
  int Button = 0;         // 0 for fingers
  Float2 Position{0, 0};  // pixels from the bottom left
  Float2 Total{0, 0};     // the displacement since the press
  // Current is the object under the touch, and Last the one that it was over before. Pressed receives OnPress, and
  // Dragged receives the drag hooks.
  Alive<SceneObject> Current = {}, Pressed = {}, Dragged = {}, Last = {};
};

// Turns mouse and touch input into hover, press, click, drag and selection, and calls those hooks on the components of
// the widgets concerned.
class PointerState {
 public:
  SceneObject* Hovered() const;  // the topmost hit area under the pointer, as Look last found it
  SceneObject* Selected() const;
  void Select(SceneObject* object);  // a TextInput has the focus exactly while it is selected
  // The touch for which hooks such as OnPress are being called, else null. A hook may change the touch's Pressed or
  // Dragged to hand a running drag to another object.
  Ref<PointerTouch> Touch = {};
  Float2 LastPress() const { return _lastPress.Position; }
  // Whether the press of this input round does nothing: the second one of a double click, if the first one has left
  // something else at its place, or nothing. Whoever reads the buttons from InputState must ask for it.
  bool IgnoresPress() const { return _ignoresPress; }
  SceneObject* TooltipOwner() const;
  bool AcceptsMouse = true, AcceptsTouch = true;

  Signal<SceneObject&, bool> Press, Hover, Selection;  // raised after the hooks of the object's components
  // Raised by Notify before it calls any hook; GestureRecogniser does its work on this signal.
  Signal<> Notifying;

  // App calls both for each batch of input events (see App::RunRound): Look finds the hovered object, and Notify calls
  // the components' pointer hooks.
  void Look(const InputState& input, const UserInterface& interface);
  void Notify(const InputState& input, const UserInterface& interface);

 private:
  struct Held {
    std::int64_t Finger;
    Ref<PointerTouch> Touch;
    double PressedAt;      // in InputState::Time
    bool Moved = false;    // it has moved far enough to be a drag
    bool Dragged = false;  // a component has handled the drag, so there is no click
  };
  struct Click {
    Alive<SceneObject> Object;
    int Button = 0;
    double ReleasedAt = 0;
  };
  static constexpr double LongAgo = -1;
  // The last press that wasn't ignored. It may have hit no object.
  struct LastPressed {
    Alive<SceneObject> Object;
    Float2 Position;
    int Button = 0;
    double HeldUntil = LongAgo;  // in InputState::Time, like the other times here; while it is held, when it began
  };
  using Notification = std::function<void(Component&)>;

  bool Accepts(const PointerEvent& event) const;
  bool HitsAnotherObject(const PointerEvent& press, double time, const UserInterface& interface) const;
  SceneObject* ObjectAt(Float2 position, const UserInterface& interface) const;
  void Tell(const Alive<SceneObject>& object, const Notification& notification);
  void TellPress(const Alive<SceneObject>& object, bool down);
  void TellHover();
  void TellTooltip(bool moved);
  void HideTooltip();

  void TakePress(const PointerEvent& event, const UserInterface& interface);
  void TakeMove(const PointerEvent& event, const UserInterface& interface);
  void Drag(Held& held, Float2 pixels);
  void TakeRelease(const PointerEvent& event, const UserInterface& interface);
  void TellClick(const Held& held);

  Alive<SceneObject> _hovered;    // under the pointer at the last call of Look
  Alive<SceneObject> _hoverTold;  // the object that last received OnHover(true)
  Alive<SceneObject> _selected;
  Alive<SceneObject> _tooltipOwner;
  Float2 _position;
  LastPressed _lastPress;
  bool _ignoresPress = false;
  std::vector<Held> _held;
  Click _lastClick;
  double _restingSince = 0;
  bool _tooltipOver = false;  // no further tooltip until the pointer is over another object
};

}  // namespace tessor::engine
