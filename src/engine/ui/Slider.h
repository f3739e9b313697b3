#pragma once
#include "engine/Signal.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// A slider, a scroll bar or a progress bar.
class Slider : public Component {
 public:
  float Value() const;
  void Set(float value, bool notify = true);  // limited to 0..1; notifies once per call, also when equal
  bool Vertical = false;
  bool TakesInput = true;  // false: a progress bar
  Alive<Widget> Fill = {}, Thumb = {};
  Signal<float> Changed;
};

}  // namespace tessor::engine
