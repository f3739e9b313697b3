/*
 * Keeps anchored widgets in place while a panel slides or the layout changes. Both
 * DraggableSidebar and UIAnchorHelper switch the widgets to updating in every frame, wait, and
 * switch them back through the shared UIWidgetIterator. It counts the requests, so each
 * SetOnUpdateAnchors needs exactly one SetOnEnableAnchors.
 */
#include "frontend/ui/kit/Anchoring.h"

#include <utility>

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
  // Only the first request switches widgets. If two overlap, the count goes 1, 2, 1, 0, and the
  // widgets are switched back at 0.
  if (_slides++ > 0) return;
  for (engine::Widget* widget : engine::SceneObject::FindAll<engine::Widget>()) {
    // Widgets with another setting are left out, so that they aren't changed to OnEnable
    // afterwards.
    if (widget->Follow != engine::Following::OnEnable) continue;
    widget->Follow = engine::Following::EveryFrame;
    _following.push_back(widget);
  }
}

void UIWidgetIterator::SetOnEnableAnchors() {
  if (--_slides > 0) return;
  for (const auto& widget : std::exchange(_following, {})) {
    // A widget may have been destroyed during the slide.
    if (widget) widget->Follow = engine::Following::OnEnable;
  }
}

UIAnchorHelper& UIAnchorHelper::Instance() {
  UIAnchorHelper* helper = engine::SceneObject::FindFirst<UIAnchorHelper>();
  if (!helper) throw InvalidOperationError("The scene has no UIAnchorHelper.");
  return *helper;
}

void UIAnchorHelper::UpdateAnchorsAcrossFrames(std::function<void()> onDone, double timeDelay) {
  if (!_update.Running()) _update = Run(FollowAnchors(std::move(onDone), timeDelay));
}

Routine UIAnchorHelper::FollowAnchors(std::function<void()> onDone, double timeDelay) {
  UIWidgetIterator::Instance().SetOnUpdateAnchors();
  co_await Wait::Seconds(timeDelay);
  UIWidgetIterator::Instance().SetOnEnableAnchors();
  if (onDone) onDone();
}

DraggableSidebar& DraggableSidebar::Build(engine::SceneObject& handle, engine::Widget& panel, Side side) {
  engine::Tween& slide = panel.Object().Add<engine::Tween>();
  slide.Kind = engine::TweenKind::Offsets;
  // The tween runs from the expanded offsets to zero, so playing it forwards collapses the panel.
  slide.From = {float(panel.Left.Offset), float(panel.Right.Offset), 0, 0};
  slide.To = {0, 0, 0, 0};

  DraggableSidebar& sidebar = handle.Add<DraggableSidebar>();
  sidebar.Target = &panel;
  sidebar.ArrowTarget = &Kit::Icon(handle, "Chevron", {.Width = 16, .Height = 16}, Look::Muted);
  engine::Tween& turn = sidebar.ArrowTarget->Object().Add<engine::Tween>();
  turn.Kind = engine::TweenKind::Rotation;
  // The arrow points where the next press will send the panel.
  turn.From = {0, 0, side == Side::Right ? 180.0f : 0.0f, 0};
  turn.To = turn.From + Float4(0, 0, 180, 0);
  sidebar.ArrowTarget->Object().Euler = turn.From.XYZ();
  slide.Finished.Add(sidebar.WhileAlive([&sidebar] { sidebar.OnTweenFinished(); }));
  return sidebar;
}

engine::Tween& DraggableSidebar::Slide() const { return *Target->Object().Get<engine::Tween>(); }

void DraggableSidebar::OnPress(bool down) {
  // Acts on release, and not during a slide, so each accepted press has one finished slide to undo
  // its request.
  if (down || Slide().Active()) return;
  UIWidgetIterator::Instance().SetOnUpdateAnchors();
  Slide().Play(State);
}

void DraggableSidebar::OnTweenFinished() {
  // `State` flips only here, so during the slide it still tells where the panel came from.
  // RotateArrow relies on the new value.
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
