/*
 * Keeps a value from 0 to 1 and lays out a fill and a thumb to match it. Input runs the other way:
 * a press fixes where the thumb is gripped, a drag turns the pointer's place into a value, and Set
 * clamps, shows and announces it. Both directions rely on the same Track from Measure.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"

namespace tessor::engine {
namespace {

void Place(Widget& widget, bool vertical, float begin, float length) {
  Float3& position = widget.Object().Position;
  if (vertical) {
    widget.Height = length;
    position.Y = begin + widget.Pivot.Y * length;
  } else {
    widget.Width = length;
    position.X = begin + widget.Pivot.X * length;
  }
}

}  // namespace

void Slider::Set(float value, bool notify) {
  // NaN would pass through std::clamp, so it becomes 0.
  _value = std::isnan(value) ? 0 : std::clamp(value, 0.0f, 1.0f);
  Show();
  if (notify) Changed.Raise(_value);
}

Slider::Track Slider::Measure() const {
  const Widget* widget = Object().Get<Widget>();
  const Rect area = widget ? widget->LocalRect() : Rect{};
  const float thumb = !Thumb ? 0 : Vertical ? Thumb->Height : Thumb->Width;
  return Vertical ? Track{area.Y, area.Height, thumb} : Track{area.X, area.Width, thumb};
}

void Slider::Show() {
  const Track track = Measure();
  const float centre = track.ThumbCentre(_value);
  if (Fill) Place(*Fill, Vertical, track.Begin, centre - track.Begin);
  if (Thumb) Place(*Thumb, Vertical, centre - track.Thumb / 2, track.Thumb);
}

float Slider::PointerPlace() const {
  const UiRoot* root = Object().Above<UiRoot>();
  if (!root) return 0;
  const Float2 point = root->ToSpace(Object(), App::Current().Input.Position());
  return Vertical ? point.Y : point.X;
}

// A press on the thumb grips it at that point. A press beside the thumb moves the thumb to the pointer.
void Slider::OnPress(bool down) {
  if (!down || !TakesInput) return;
  const Track track = Measure();
  const float fromCentre = PointerPlace() - track.ThumbCentre(_value);
  // The grip keeps the thumb from jumping to centre itself under the pointer.
  _grip = std::abs(fromCentre) <= track.Thumb / 2 ? fromCentre : 0;
  if (_grip == 0) OnDrag({});
}

void Slider::OnDrag(Float2) {
  if (!TakesInput) return;
  const Track track = Measure();
  const float travel = track.Length - track.Thumb;
  // Inverse of ThumbCentre. With a track of 200 from 0, a thumb of 20, the pointer at 105 and a
  // grip of 5, this is 90 / 180 = 0.5. A thumb that fills the track leaves the value alone.
  if (travel > 0) Set((PointerPlace() - _grip - track.Begin - track.Thumb / 2) / travel);
}

}  // namespace tessor::engine
