#pragma once
#include "engine/Alive.h"
#include "engine/Signal.h"
#include "math/Float2.h"
#include "utility/Ref.h"

namespace tessor::engine {

class SceneObject;

struct PointerTouch {
  int Button = 0;
  Float2 Position{0, 0}, Total{0, 0};
  Alive<SceneObject> Current = {}, Pressed = {}, Dragged = {}, Last = {};
};

// What the pointer does to the widgets.
class PointerState {
 public:
  SceneObject* Hovered() const;  // the topmost hit area, found once a frame
  SceneObject* Selected() const;
  void Select(SceneObject* object);  // a TextInput has the focus exactly while it is selected
  Ref<PointerTouch> Touch = {};      // whose notification runs; its objects may be exchanged in mid-drag
  Float2 LastPress() const;
  SceneObject* TooltipOwner() const;
  bool AcceptsMouse = true, AcceptsTouch = true;
  Signal<SceneObject&, bool> Press, Hover, Selection;  // after the object's own notification
};

}  // namespace tessor::engine
