#pragma once
#include "engine/Signal.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// A grip that resizes Target. Dragging it moves the two edges of Target that are nearest to the grip, but not out of
// Target's parent.
class ResizeHandle : public Component {
 public:
  Alive<Widget> Target = {};
  int MinimumWidth = 0, MinimumHeight = 0;
  int Margin = 0;  // the distance that Target keeps from its parent's edges
  Signal<> Began, Ended;

  void OnDragStart() override;
  void OnDrag(Float2 pixels) override;
  void OnDragEnd() override { Ended.Raise(); }

 private:
  Float2 _free;  // the dragged size before it is clamped
};

}  // namespace tessor::engine
