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
  Float2 Total{0, 0};     // from where it went down
  // The object under it, the ones that are told of its press and of its drag, and the one it was over before.
  Alive<SceneObject> Current = {}, Pressed = {}, Dragged = {}, Last = {};
};

// What the pointer does to the widgets. The components of their objects are told of it.
class PointerState {
 public:
  SceneObject* Hovered() const;  // the topmost hit area, found once a round
  SceneObject* Selected() const;
  void Select(SceneObject* object);  // a TextInput has the focus exactly while it is selected
  Ref<PointerTouch> Touch = {};      // whose notification runs; its objects may be exchanged in mid-drag
  Float2 LastPress() const { return _lastPress; }
  SceneObject* TooltipOwner() const;
  bool AcceptsMouse = true, AcceptsTouch = true;

  Signal<SceneObject&, bool> Press, Hover, Selection;  // after the object's own notification
  Signal<> Notifying;                                  // once a round before all notifications, for gestures

  // App calls these once a round.
  void Look(const InputState& input, const UserInterface& interface);
  void Notify(const InputState& input, const UserInterface& interface);

 private:
  struct Held {
    std::int64_t Finger;
    Ref<PointerTouch> Touch;
    double PressedAt;      // by the input's clock
    bool Moved = false;    // far enough for a drag
    bool Dragged = false;  // and a component made something of it
  };
  struct Click {
    Alive<SceneObject> Object;
    int Button = 0;
    double ReleasedAt = 0;
  };
  using Notification = std::function<void(Component&)>;

  bool Accepts(const PointerEvent& event) const;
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

  Alive<SceneObject> _hovered;    // of this round
  Alive<SceneObject> _hoverTold;  // the one that knows
  Alive<SceneObject> _selected;
  Alive<SceneObject> _tooltipOwner;
  Float2 _position, _lastPress;
  std::vector<Held> _held;
  Click _lastClick;
  double _restingSince = 0;
  bool _tooltipOver = false;  // none until the pointer is over another object
};

}  // namespace tessor::engine
