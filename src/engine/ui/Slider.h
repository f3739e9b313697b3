#pragma once
#include "engine/Signal.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// A slider, a scroll bar or a progress bar. Fill and thumb are children of its object, which has a widget.
class Slider : public Component {
 public:
  float Value() const { return _value; }
  void Set(float value, bool notify = true);  // limited to 0..1; notifies once per call, also when equal
  bool Vertical = false;                      // 0 is at the bottom
  bool TakesInput = true;                     // false: a progress bar
  Alive<Widget> Fill = {}, Thumb = {};
  Signal<float> Changed;

  void OnEnabled() override { Show(); }
  void OnFrame() override { Show(); }  // the widget may have been resized
  void OnPress(bool down) override;
  void OnDrag(Float2 pixels) override;

 private:
  struct Track {
    float Begin, Length, Thumb;  // the track's start and length, and the thumb's length, in widget units
    float ThumbCentre(float value) const { return Begin + Thumb / 2 + value * (Length - Thumb); }
  };
  Track Measure() const;
  float PointerPlace() const;
  void Show();

  float _value = 0;
  float _grip = 0;  // the pointer's offset from the thumb's centre during a drag
};

}  // namespace tessor::engine
