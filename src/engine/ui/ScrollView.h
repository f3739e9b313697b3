#pragma once
#include "engine/Signal.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// A widget that clips and scrolls its content, which is the widgets on the children of its scene object.
class ScrollView : public Widget {
 public:
  Float2 Softness{0, 0};
  Float2 Offset{0, 0};  // the scroll position: the point of the content that is shown in the view's centre
  bool Horizontal = false;
  Alive<Slider> Bar = {};  // the scroll bar; hidden while the content fits
  Signal<> Stopped;        // a drag or a movement by wheel or bar has ended

  void ToStart();
  void Reveal(const Widget& widget);       // scrolls as little as it takes to show the widget
  void Scroll(float wheel);                // positive: up or left
  bool Shows(const Widget& widget) const;  // whether at least a part of the widget is visible

  void Drag(Float2 pixels);  // moves the content with the pointer
  void EndDrag() { _dragged = false; }

  std::optional<Scrolling> Scrolls() const override;
  void OnCreated() override;
  void OnFrame() override;
  void OnDrag(Float2 pixels) override { Drag(pixels); }
  void OnDragEnd() override { EndDrag(); }
  void OnWheel(float steps) override { Scroll(steps); }

  // Not used by the planner:
  float Position() const;  // 0 top, 1 bottom
  bool Fits() const;

 private:
  // The range of scrolling and the lengths of content and region, along the direction of scrolling and in units of the
  // content.
  struct Travel {
    float Start, End;  // the limits of Offset
    float Content, Region;
  };
  Travel Measure() const;
  float Along() const { return Horizontal ? Offset.X : Offset.Y; }
  void MoveTo(float offset, const Travel& travel);
  void Glide(const Travel& travel);
  void ShowBar(const Travel& travel);

  float _glide = 0;  // the distance still to scroll smoothly after a wheel step
  bool _dragged = false, _moved = false, _moving = false;
};

// Put on an item of a list, this passes the item's drags and wheel steps on to the enclosing ScrollView.
class DragScroll : public Component {
 public:
  void OnDrag(Float2 pixels) override;
  void OnDragEnd() override;
  void OnWheel(float steps) override;
};

}  // namespace tessor::engine
