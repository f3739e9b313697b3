/*
 * Scrolls child widgets by moving Offset, the content point at the view's centre. Dragging, the
 * bar, Reveal and ToStart set Offset at once and drop any pending glide, while the wheel only adds
 * to _glide, which OnFrame works off bit by bit. OnFrame then clamps Offset to the content as it
 * is now, updates the bar, and raises Stopped in the first frame that has neither movement nor a
 * held drag.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"

namespace tessor::engine {
namespace {

constexpr float UnitsPerStep = 100;  // how far one step of the mouse wheel scrolls
constexpr float GlideTime = 0.06f;   // seconds in which a wheel scroll covers about two thirds of its distance
constexpr float ShortestThumb = 24;

}  // namespace

std::optional<Scrolling> ScrollView::Scrolls() const { return Scrolling{LocalRect().Centre() - Offset, Softness}; }

void ScrollView::OnCreated() {
  // Bar must be assigned before this runs. ShowBar would still update a later one, but its changes
  // would not scroll the view.
  if (!Bar) return;
  Bar->Changed.Add(WhileAlive([this](float value) {
    const Travel travel = Measure();
    // A vertical bar has 1 at the top, where scrolling starts, hence the reversal. With Start 300,
    // End 100 and value 0.75, the position is 0.25 and Offset becomes 250.
    const float position = Horizontal ? value : 1 - value;
    MoveTo(travel.Start + position * (travel.End - travel.Start), travel);
    _glide = 0;
    _moved = true;
  }));
}

ScrollView::Travel ScrollView::Measure() const {
  std::optional<Rect> content;
  for (const SceneObject* child : Object().Children()) {
    if (!child->Active()) continue;
    const Rect bounds = Bounds(*child);
    if (bounds.Width > 0 || bounds.Height > 0) content = content ? content->JoinedWith(bounds) : bounds;
  }
  // A list that is being filled keeps its place.
  if (!content) return {Along(), Along(), 0, Horizontal ? Width : Height};
  const Rect& all = *content;
  if (Horizontal) {
    const float start = all.X + Width / 2;
    return {start, std::max(start, all.X + all.Width - Width / 2), all.Width, Width};
  }
  // Y grows upwards, so a vertical view starts at the greater offset. Content from -500 to 100 in
  // a view of height 200 gives Start 0 and End -400. For content shorter than the view, min makes
  // End equal to Start, which is how the other methods recognise that it fits.
  const float start = all.Y + all.Height - Height / 2;
  return {start, std::min(start, all.Y + Height / 2), all.Height, Height};
}

// Limits are sorted first because End lies below Start in a vertical view, and std::clamp needs
// them in order. The other axis goes back to the view's centre.
void ScrollView::MoveTo(float offset, const Travel& travel) {
  Offset = LocalRect().Centre();
  (Horizontal ? Offset.X : Offset.Y) =
      std::clamp(offset, std::min(travel.Start, travel.End), std::max(travel.Start, travel.End));
}

void ScrollView::ToStart() {
  Offset = LocalRect().Centre();  // where a list begins that is still empty
  // Measured after the reset, because without content the travel is just the current Offset.
  const Travel travel = Measure();
  MoveTo(travel.Start, travel);
  _glide = 0;
}

void ScrollView::Reveal(const Widget& widget) {
  const Rect rect = widget.RectIn(Object());
  const Travel travel = Measure();
  const float low = Horizontal ? rect.X : rect.Y, high = low + (Horizontal ? rect.Width : rect.Height);
  // With a region of 200, Offset 100 and a widget from 300 to 340, max gives 240, so the view ends
  // exactly at 340. If the widget is longer than the region, min decides and its low edge is
  // shown.
  MoveTo(std::min(std::max(Along(), high - travel.Region / 2), low + travel.Region / 2), travel);
  _glide = 0;
}

void ScrollView::Scroll(float wheel) { _glide += (Horizontal ? -wheel : wheel) * UnitsPerStep; }

float ScrollView::Position() const {
  const Travel travel = Measure();
  return travel.Start == travel.End ? 0
                                    : std::clamp((Along() - travel.Start) / (travel.End - travel.Start), 0.0f, 1.0f);
}

bool ScrollView::Fits() const {
  const Travel travel = Measure();
  return travel.Start == travel.End;
}

bool ScrollView::Shows(const Widget& widget) const {
  const Rect region{Offset.X - Width / 2, Offset.Y - Height / 2, Width, Height};
  const Rect shown = widget.RectIn(Object()).ClippedTo(region);
  return shown.Width > 0 && shown.Height > 0;
}

void ScrollView::Drag(Float2 pixels) {
  const UiRoot* root = Object().Above<UiRoot>();
  if (!root) return;
  const Float2 moved = pixels * root->UnitsPerPixel();
  // Offset goes against the pointer, so that the content follows it.
  MoveTo(Along() - (Horizontal ? moved.X : moved.Y), Measure());
  _glide = 0;
  _dragged = _moved = true;
}

void ScrollView::OnFrame() {
  const Travel travel = Measure();
  Glide(travel);
  MoveTo(Along(), travel);  // clamps Offset, as the content may have become shorter
  ShowBar(travel);
  // A drag that is held still keeps _moving set, so Stopped waits for EndDrag.
  if (std::exchange(_moved, false)) {
    _moving = true;
  } else if (_moving && !_dragged) {
    _moving = false;
    Stopped.Raise();
  }
}

void ScrollView::Glide(const Travel& travel) {
  if (_glide == 0) return;
  // The exponential steps would never quite arrive, so a rest below one unit is covered at once.
  const bool last = std::abs(_glide) < 1;
  // The share depends on the elapsed time and not on the number of frames: 0.06 seconds cover 63
  // of 100 units, in one frame or in two.
  const float step = last ? _glide : _glide * (1 - std::exp(-App::Current().FrameTime() / GlideTime));
  const float before = Along();
  MoveTo(before + step, travel);
  // At a limit the rest is dropped, or a later wheel step back would first have to use it up.
  _glide = last || Along() == before ? 0 : _glide - step;
  _moved = true;
}

void ScrollView::ShowBar(const Travel& travel) {
  if (!Bar) return;
  const bool fits = travel.Start == travel.End;
  Bar->Object().SetActive(!fits);
  // Returning here also keeps the division below from having a zero divisor.
  if (fits) return;
  const Widget* track = Bar->Object().Get<Widget>();
  if (track && Bar->Thumb) {
    const float length = Horizontal ? track->Width : track->Height;
    (Horizontal ? Bar->Thumb->Width : Bar->Thumb->Height) =
        std::max(ShortestThumb, length * travel.Region / travel.Content);
  }
  const float position = (Along() - travel.Start) / (travel.End - travel.Start);
  // Set without notifying, as the handler from OnCreated would otherwise end the glide and mark a
  // movement in each frame.
  Bar->Set(Horizontal ? position : 1 - position, false);
}

// Looks up the view at each call, and does nothing if the item isn't inside one.
void DragScroll::OnDrag(Float2 pixels) {
  if (ScrollView* view = Object().Above<ScrollView>()) view->Drag(pixels);
}

void DragScroll::OnDragEnd() {
  if (ScrollView* view = Object().Above<ScrollView>()) view->EndDrag();
}

void DragScroll::OnWheel(float steps) {
  if (ScrollView* view = Object().Above<ScrollView>()) view->Scroll(steps);
}

}  // namespace tessor::engine
