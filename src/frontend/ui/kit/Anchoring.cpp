#include "frontend/ui/kit/Anchoring.h"

#include <cmath>
#include <utility>

#include "engine/App.h"
#include "frontend/ui/kit/Kit.h"

namespace tessor {
namespace {

constexpr double TimeToSettle = 0.3;  // seconds

}  // namespace

UIWidgetIterator& UIWidgetIterator::Instance() {
  UIWidgetIterator* iterator = engine::SceneObject::FindFirst<UIWidgetIterator>();
  if (!iterator) throw InvalidOperationError("The scene has no UIWidgetIterator.");
  return *iterator;
}

void UIWidgetIterator::SetOnUpdateAnchors() {
  if (_slides++ > 0) return;
  for (engine::Widget* widget : engine::SceneObject::FindAll<engine::Widget>()) {
    if (widget->Follow != engine::Following::OnEnable) continue;
    widget->Follow = engine::Following::EveryFrame;
    _following.push_back(widget);
  }
}

void UIWidgetIterator::SetOnEnableAnchors() {
  if (--_slides > 0) return;
  for (const auto& widget : std::exchange(_following, {})) {
    if (widget) widget->Follow = engine::Following::OnEnable;
  }
}

UISafeAreaHelper::Insets UISafeAreaHelper::ScreenInsets() {
  const engine::DeviceInfo& device = engine::App::Current().Device;
  if (!device.HandHeld) return {};
  const engine::Rect safe = device.SafeArea.ClippedTo({0, 0, float(device.Width), float(device.Height)});
  return {safe.X, float(device.Width) - safe.X - safe.Width, safe.Y, float(device.Height) - safe.Y - safe.Height};
}

void UISafeAreaHelper::OnFrame() {
  const Insets insets = ScreenInsets();
  const float unitsPerPixel = Object().Above<engine::UiRoot>()->UnitsPerPixel();
  bool moved = false;
  const auto keepClear = [&](engine::Edge& edge, float pixels) {
    const int offset = int(std::lround(pixels * unitsPerPixel));
    moved |= std::exchange(edge.Offset, offset) != offset;
  };
  keepClear(Target->Left, insets.Left);
  keepClear(Target->Right, -insets.Right);
  keepClear(Target->Bottom, insets.Bottom);
  keepClear(Target->Top, -insets.Top);
  if (moved) Target->Object().Broadcast("UpdateAnchors");
}

DraggableSidebar& DraggableSidebar::Build(engine::SceneObject& handle, engine::Widget& panel, Side side) {
  engine::Tween& slide = panel.Object().Add<engine::Tween>();
  slide.Kind = engine::TweenKind::Offsets;
  slide.From = {float(panel.Left.Offset), float(panel.Right.Offset), 0, 0};
  slide.To = {0, 0, 0, 0};

  DraggableSidebar& sidebar = handle.Add<DraggableSidebar>();
  sidebar.Target = &panel;
  sidebar.ArrowTarget = &Kit::Icon(handle, "Chevron", {.Width = 16, .Height = 16}, Look::Muted);
  engine::Tween& turn = sidebar.ArrowTarget->Object().Add<engine::Tween>();
  turn.Kind = engine::TweenKind::Rotation;
  // It points where the panel will go.
  turn.From = {0, 0, side == Side::Right ? 180.0f : 0.0f, 0};
  turn.To = turn.From + Float4(0, 0, 180, 0);
  sidebar.ArrowTarget->Object().Euler = turn.From.XYZ();
  slide.Finished.Add(sidebar.WhileAlive([&sidebar] { sidebar.OnTweenFinished(); }));
  return sidebar;
}

engine::Tween& DraggableSidebar::Slide() const { return *Target->Object().Get<engine::Tween>(); }

void DraggableSidebar::OnPress(bool down) {
  if (down || Slide().Active()) return;
  UIWidgetIterator::Instance().SetOnUpdateAnchors();
  Slide().Play(State);
}

void DraggableSidebar::OnTweenFinished() {
  State = !State;
  Run(Finish());
  RotateArrow();
}

void DraggableSidebar::RotateArrow() { ArrowTarget->Object().Get<engine::Tween>()->Play(!State); }

Routine DraggableSidebar::Finish() {
  co_await Wait::Seconds(TimeToSettle);
  UIWidgetIterator::Instance().SetOnEnableAnchors();
}

}  // namespace tessor
