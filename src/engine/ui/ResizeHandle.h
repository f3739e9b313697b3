#pragma once
#include "engine/Signal.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// Drags the two nearest edges of a widget.
class ResizeHandle : public Component {
 public:
  Alive<Widget> Target = {};
  int MinimumWidth = 0, MinimumHeight = 0;
  Signal<> Began, Ended;
};

}  // namespace tessor::engine
