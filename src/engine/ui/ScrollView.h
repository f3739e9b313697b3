#pragma once
#include "engine/Signal.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// A clipped region whose content scrolls.
class ScrollView : public Widget {
 public:
  Float2 Softness{0, 0};
  Float2 Offset{0, 0};  // the content point in the region's centre
  bool Horizontal = false;
  Alive<Slider> Bar = {};
  Signal<> Stopped;

  void ToStart();
  void Scroll(float wheel);
  float Position() const;  // 0 top, 1 bottom
  bool Fits() const;
  bool Shows(const Widget& widget) const;
};

// On an item: its drags and wheel steps scroll the view above.
class DragScroll : public Component {};

}  // namespace tessor::engine
