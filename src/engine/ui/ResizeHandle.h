#pragma once
#include "engine/Signal.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// Drags the two edges of a widget that are nearest to it, but not out of its parent.
class ResizeHandle : public Component {
 public:
  Alive<Widget> Target = {};
  int MinimumWidth = 0, MinimumHeight = 0;
  int Margin = 0;  // that stays free in the parent
  Signal<> Began, Ended;

  void OnDragStart() override;
  void OnDrag(Float2 pixels) override;
  void OnDragEnd() override { Ended.Raise(); }

 private:
  Float2 _free;  // the size without its limits
};

}  // namespace tessor::engine
