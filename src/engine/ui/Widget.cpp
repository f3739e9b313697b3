#include "engine/ui/Widget.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/ui/Placement.h"
#include "engine/ui/UserInterface.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

// Whether a position includes the shift of scroll views. Anchors ignore it, and use the unscrolled layout.
enum class Scrolled { Counts, Ignored };

bool IsRoot(const SceneObject& object) { return !object.Parent() || object.Get<UiRoot>(); }

// The Placement that maps the coordinates of the object's children to those of the UI root.
Placement ContentInRoot(const SceneObject& object, Scrolled scrolled) {
  Placement placement;
  for (const SceneObject* each = &object; !IsRoot(*each); each = each->Parent()) {
    const Widget* widget = scrolled == Scrolled::Counts ? each->Get<Widget>() : nullptr;
    if (const auto scrolling = widget ? widget->Scrolls() : std::nullopt) placement.Origin += scrolling->Shift;
    placement = placement.Within(Placement::InParent(*each));
  }
  return placement;
}

Rect RectInRoot(const Widget& widget, Scrolled scrolled) {
  const SceneObject& object = widget.Object();
  if (IsRoot(object)) return widget.LocalRect();
  return Placement::InParent(object).Within(ContentInRoot(*object.Parent(), scrolled)).Apply(widget.LocalRect());
}

// Where an anchor's target lies, in the units of `space`. An object without a widget is a point.
Rect LaidOutRect(const SceneObject& target, const SceneObject& space) {
  const Widget* widget = target.Get<Widget>();
  const Rect own = widget ? widget->LocalRect() : Rect{};
  if (&target == &space) return own;
  if (target.Parent() == &space) return Placement::InParent(target).Apply(own);
  const Placement toSpace = ContentInRoot(space, Scrolled::Ignored).Inverse();
  if (widget) return toSpace.Apply(RectInRoot(*widget, Scrolled::Ignored));
  return toSpace.Apply(ContentInRoot(target, Scrolled::Ignored).Apply(own));
}

void JoinBounds(const SceneObject& object, const Placement& above, std::optional<Rect>& bounds) {
  const Placement placement = Placement::InParent(object).Within(above);
  const Widget* widget = object.Get<Widget>();
  if (widget && widget->Active() && (widget->Width > 0 || widget->Height > 0)) {
    const Rect rect = placement.Apply(widget->LocalRect());
    bounds = bounds ? bounds->JoinedWith(rect) : rect;
  }
  if (widget && widget->Scrolls()) return;
  for (const SceneObject* child : object.Children()) {
    if (child->Active()) JoinBounds(*child, placement, bounds);
  }
}

struct Span {
  float Low, Size;
};

Span SpanBetween(std::optional<float> low, std::optional<float> high, float size) {
  if (low && high) return {*low, std::max(0.0f, *high - *low)};
  return {low ? *low : *high - size, size};
}

}  // namespace

void Widget::Fill(SceneObject& target, int left, int right, int bottom, int top) {
  Left = {&target, 0, left};
  Right = {&target, 1, right};
  Bottom = {&target, 0, bottom};
  Top = {&target, 1, top};
}

void Widget::ApplyAnchors() {
  _anchorsApplied = true;  // set first, since a target's anchors may lead back to this widget
  SceneObject& object = Object();
  if (!object.Parent()) return;

  // The anchors of a target and its ancestors are applied first, even if they come later in the tree.
  const auto settledRect = [&](const Edge& edge) -> std::optional<Rect> {
    if (!edge.Target) return {};
    for (SceneObject* each = edge.Target.Get(); each; each = each->Parent()) {
      Widget* widget = each->Get<Widget>();
      if (widget && !widget->_anchorsApplied) widget->ApplyAnchors();
    }
    return LaidOutRect(*edge.Target, *object.Parent());
  };
  const auto across = [&](const Edge& edge) -> std::optional<float> {
    const std::optional<Rect> rect = settledRect(edge);
    if (!rect) return {};
    return rect->X + edge.Relative * rect->Width + float(edge.Offset);
  };
  const auto upright = [&](const Edge& edge) -> std::optional<float> {
    const std::optional<Rect> rect = settledRect(edge);
    if (!rect) return {};
    return rect->Y + edge.Relative * rect->Height + float(edge.Offset);
  };

  if (Left.Target || Right.Target) {
    const Span span = SpanBetween(across(Left), across(Right), Width);
    Width = span.Size;
    object.Position.X = span.Low + Pivot.X * Width;
  }
  if (Bottom.Target || Top.Target) {
    const Span span = SpanBetween(upright(Bottom), upright(Top), Height);
    Height = span.Size;
    object.Position.Y = span.Low + Pivot.Y * Height;
  }
}

Rect Widget::RectIn(const SceneObject& space) const {
  return ContentInRoot(space, Scrolled::Counts).Inverse().Apply(RectInRoot(*this, Scrolled::Counts));
}

Rect Widget::ScreenRect() const {
  const UiRoot* root = Object().Above<UiRoot>();
  if (!root) throw InvalidOperationError("A widget is on the screen only below a UiRoot.");
  return UserInterface::PixelsOf(*root).Apply(RectInRoot(*this, Scrolled::Counts));
}

Rect Widget::Bounds(const SceneObject& object) {
  std::optional<Rect> bounds;
  JoinBounds(object, {}, bounds);
  return bounds.value_or(Rect{});
}

void Widget::OnEnabled() {
  if (Follow != Following::OnStart) ApplyAnchors();
}

void Widget::OnStarted() {
  if (Follow == Following::OnStart) ApplyAnchors();
}

void Widget::OnMessage(std::string_view operation, std::string_view) {
  if (operation == "UpdateAnchors") ApplyAnchors();
}

void Widget::CopyFrom(const Component& source) {
  const Widget& widget = static_cast<const Widget&>(source);
  Width = widget.Width;
  Height = widget.Height;
  Pivot = widget.Pivot;
  Colour = widget.Colour;
  Depth = widget.Depth;
  TakesPointer = widget.TakesPointer;
  Left = widget.Left;
  Right = widget.Right;
  Bottom = widget.Bottom;
  Top = widget.Top;
  Follow = widget.Follow;
}

float UiRoot::UnitsPerPixel() const {
  const DeviceInfo& device = App::Current().Device;
  const float width = float(std::max(device.Width, 1)), height = float(std::max(device.Height, 1));
  const float units = std::clamp(height / EnlargementAt(device.Dpi), float(MinimumHeight),
                                 float(std::max(MinimumHeight, MaximumHeight)));
  return std::max(units / height, float(MinimumWidth) / width);
}

Float2 UiRoot::ToSpace(const SceneObject& space, Float2 pixels) const {
  return ContentInRoot(space, Scrolled::Counts).Inverse().Apply(UserInterface::PixelsOf(*this).Inverse().Apply(pixels));
}

bool UiRoot::FitScreen() {
  const DeviceInfo& device = App::Current().Device;
  const float width = float(device.Width) * UnitsPerPixel(), height = float(device.Height) * UnitsPerPixel();
  if (Width == width && Height == height) return false;
  Width = width;
  Height = height;
  return true;
}

void UiRoot::OnCreated() { FitScreen(); }
void UiRoot::OnEnabled() { UserInterface::Current().Add(*this); }
void UiRoot::OnDisabled() { UserInterface::Current().Remove(*this); }

}  // namespace tessor::engine
