#pragma once
#include "engine/Signal.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// A clipped region whose content scrolls: the widgets of its object's children.
class ScrollView : public Widget {
 public:
  Float2 Softness{0, 0};
  Float2 Offset{0, 0};  // the content point in the region's centre
  bool Horizontal = false;
  Alive<Slider> Bar = {};  // hidden while all fits
  Signal<> Stopped;        // a drag or a movement by wheel or bar has ended

  void ToStart();
  void Reveal(const Widget& widget);  // by the shortest way
  void Scroll(float wheel);           // positive: up or left
  float Position() const;             // 0 top, 1 bottom
  bool Fits() const;
  bool Shows(const Widget& widget) const;  // at least a part of it

  void Drag(Float2 pixels);  // moves the content with the pointer
  void EndDrag() { _dragged = false; }

  std::optional<Scrolling> Scrolls() const override;
  void OnCreated() override;
  void OnFrame() override;
  void OnDrag(Float2 pixels) override { Drag(pixels); }
  void OnDragEnd() override { EndDrag(); }
  void OnWheel(float steps) override { Scroll(steps); }

 private:
  // Along the direction of scrolling, in units of the content.
  struct Travel {
    float Start, End;  // offsets
    float Content, Region;
  };
  Travel Measure() const;
  float Along() const { return Horizontal ? Offset.X : Offset.Y; }
  void MoveTo(float offset, const Travel& travel);
  void Glide(const Travel& travel);
  void ShowBar(const Travel& travel);

  float _glide = 0;  // still to go after a movement of the wheel
  bool _dragged = false, _moved = false, _moving = false;
};

// On an item: its drags and wheel steps scroll the view above.
class DragScroll : public Component {
 public:
  void OnDrag(Float2 pixels) override;
  void OnDragEnd() override;
  void OnWheel(float steps) override;
};

}  // namespace tessor::engine
