#pragma once
#include <string>

#include "engine/Signal.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// Switched off, it shows its colour at rest and takes its object's hit area with it.
class Button : public Component {
 public:
  Signal<> Clicked;
  Alive<Widget> Target = {};  // the widget it colours
  Float4 Rest{1, 1, 1, 1}, Hovered{1, 1, 1, 1}, Pressed{1, 1, 1, 1};
  std::string NormalSprite, HoverSprite;
};

class Toggle : public Component {
 public:
  bool Value() const;
  void Set(bool value, bool notify = true);
  Alive<Widget> Mark = {};
  Signal<> Changed;
};

}  // namespace tessor::engine
