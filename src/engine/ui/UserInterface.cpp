#include "engine/ui/UserInterface.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {
namespace {

bool IsLasting(const UiRoot* root) {
  const SceneObject* lasting = &App::Current().Lasting();
  const SceneObject* object = &root->Object();
  while (object && object != lasting) object = object->Parent();
  return object;
}

}  // namespace

Placement UserInterface::PixelsOf(const UiRoot& root) {
  const DeviceInfo& device = App::Current().Device;
  const float scale = 1 / root.UnitsPerPixel();
  return {{device.Width / 2.0f, device.Height / 2.0f}, {scale, 0}, {0, scale}};
}

// The UiRoots that are descendants of App::Lasting are kept last, so that they are drawn in front of the scene's.
void UserInterface::Add(UiRoot& root) {
  _roots.push_back(&root);
  std::stable_partition(_roots.begin(), _roots.end(), [](const UiRoot* each) { return !IsLasting(each); });
}

void UserInterface::Remove(UiRoot& root) { std::erase(_roots, &root); }

void UserInterface::Layout() {
  const DeviceInfo& device = App::Current().Device;
  _shown.clear();
  _clips = {{{0, 0, float(device.Width), float(device.Height)}, {0, 0}}};
  for (UiRoot* root : _roots) {
    FollowAnchors(*root, root->FitScreen());
    const std::size_t first = _shown.size();
    List(root->Object(), {nullptr, root, PixelsOf(*root), 1, 0, 0});
    std::stable_sort(_shown.begin() + first, _shown.end(),
                     [](const ShownWidget& a, const ShownWidget& b) { return a.Depth < b.Depth; });
  }
  ListHitAreas();
}

void UserInterface::FollowAnchors(const UiRoot& root, bool resized) {
  const std::vector<Widget*> widgets = root.Object().Below<Widget>(resized);
  const auto follows = [resized](const Widget& widget) { return resized || widget.Follow == Following::EveryFrame; };
  for (Widget* widget : widgets) {
    if (follows(*widget)) widget->_anchorsApplied = false;
  }
  for (Widget* widget : widgets) {
    if (!widget->_anchorsApplied) widget->ApplyAnchors();
  }
}

// Adds the widgets at and below `object` to _shown. `above` holds the placement, alpha, depth and clip inherited from
// the parent. A root's own position is ignored, since it always covers the screen.
void UserInterface::List(const SceneObject& object, const ShownWidget& above) {
  ShownWidget shown = above;
  Widget* widget = object.Get<Widget>();
  if (widget != above.Root) shown.Placement = Placement::InParent(object).Within(above.Placement);
  if (widget) {
    shown.Widget = widget;
    shown.Depth += widget->Depth;
    if (widget->Active()) _shown.push_back(shown);
    shown.Alpha *= widget->Colour.W;
    if (const std::optional<Scrolling> scrolling = widget->Scrolls()) {
      const float scale = shown.Placement.UnitX.X;
      const Rect region = shown.Placement.Apply(widget->LocalRect());
      _clips.push_back({region.ClippedTo(_clips[shown.Clip].Region), scrolling->Softness * scale});
      shown.Clip = int(_clips.size()) - 1;
      const Float2 origin = shown.Placement.Apply(scrolling->Shift);
      // Scrolling by whole pixels makes sprites and texts move in step.
      shown.Placement.Origin = {std::round(origin.X), std::round(origin.Y)};
    }
  }
  for (const SceneObject* child : object.Children()) {
    if (child->Active()) List(*child, shown);
  }
}

void UserInterface::ListHitAreas() {
  _hitAreas.clear();
  for (const ShownWidget& shown : _shown) {
    if (!shown.Widget->TakesPointer) continue;
    const Rect pixels = shown.Placement.Apply(shown.Widget->LocalRect()).ClippedTo(_clips[shown.Clip].Region);
    if (pixels.Width > 0) _hitAreas.push_back({shown.Widget, pixels});
  }
}

SceneObject* UserInterface::ObjectAt(Float2 pixels) const {
  for (auto area = _hitAreas.rbegin(); area != _hitAreas.rend(); ++area) {
    if (!area->Pixels.Contains(pixels)) continue;
    const Widget* widget = area->Widget.Get();
    if (widget && widget->Active() && widget->TakesPointer && widget->Object().ActiveInTree()) return &widget->Object();
  }
  return nullptr;
}

}  // namespace tessor::engine
