/*
 * Makes widgets follow their anchors in every frame while something moves, and switches them back
 * once it has settled. The two iterator functions share one list of the switched widgets; the
 * helper puts them around a fixed time, the sidebar around a slide of its panel. For the sidebar,
 * a press starts the slide, the end of the slide flips State, and then the arrow turns.
 */
#include "frontend/ui/Anchoring.h"

#include <utility>
#include <vector>

#include "engine/App.h"
#include "frontend/ui/Kit.h"

namespace tessor {
namespace {

constexpr double TimeToSettle = 0.3;  // seconds

// Some widgets always follow in every frame. Only those that don't are switched, and back.
std::vector<engine::Alive<engine::Widget>> following;

}  // namespace

void UIWidgetIterator::SetOnUpdateAnchors() {
  for (engine::Widget* widget : engine::SceneObject::FindAll<engine::Widget>()) {
    // A second call before the switch back finds these widgets already changed, so none is listed
    // twice.
    if (widget->Follow != engine::Following::OnEnable) continue;
    widget->Follow = engine::Following::EveryFrame;
    following.push_back(widget);
  }
}

void UIWidgetIterator::SetOnEnableAnchors() {
  // The exchange leaves the list empty for the next round. A widget destroyed in the meantime
  // tests as false and is passed over.
  for (const auto& widget : std::exchange(following, {})) {
    if (widget) widget->Follow = engine::Following::OnEnable;
  }
}

UIAnchorHelper& UIAnchorHelper::Instance() {
  UIAnchorHelper* helper = engine::SceneObject::FindFirst<UIAnchorHelper>();
  if (!helper) throw InvalidOperationError("The scene has no UIAnchorHelper.");
  return *helper;
}

void UIAnchorHelper::UpdateAnchorsAcrossFrames(std::function<void()> onDone, float seconds) {
  if (!_updateRunning) Run(Update(std::move(onDone), seconds));
}

Routine UIAnchorHelper::Update(std::function<void()> onDone, float seconds) {
  _updateRunning = true;
  UIWidgetIterator::SetOnUpdateAnchors();
  co_await Wait::Seconds(seconds);
  UIWidgetIterator::SetOnEnableAnchors();
  // Cleared before onDone runs, so that onDone can start another update.
  _updateRunning = false;
  if (onDone) onDone();
}

DraggableSidebar& DraggableSidebar::Build(engine::SceneObject& handle, engine::Widget& panel, Side side) {
  engine::Tween& slide = panel.Object().Add<engine::Tween>();
  slide.Kind = engine::TweenKind::Offsets;
  // The offsets of this moment become the expanded place, so the panel has to stand there when
  // Build is called.
  slide.From = {float(panel.Left.Offset), float(panel.Right.Offset), 0, 0};
  slide.To = {0, 0, 0, 0};

  DraggableSidebar& sidebar = handle.Add<DraggableSidebar>();
  sidebar.Target = &panel;
  sidebar.ArrowTarget = &Kit::Icon(handle, "Chevron", {.Width = 16, .Height = 16}, Look::Muted);
  engine::Tween& turn = sidebar.ArrowTarget->Object().Add<engine::Tween>();
  turn.Kind = engine::TweenKind::Rotation;
  // It points where the panel will go.
  turn.From = {0, 0, side == Side::Right ? 180.0f : 0.0f, 0};
  // On the right side the arrow turns from 180 to 360 degrees, on the left from 0 to 180.
  turn.To = turn.From + Float4(0, 0, 180, 0);
  sidebar.ArrowTarget->Object().Euler = turn.From.XYZ();
  slide.Finished.Add(sidebar.WhileAlive([&sidebar] { sidebar.OnTweenFinished(); }));
  return sidebar;
}

engine::Tween& DraggableSidebar::Slide() const { return *Target->Object().Get<engine::Tween>(); }

void DraggableSidebar::OnPress(bool down) {
  if (down) return;
  UIWidgetIterator::SetOnUpdateAnchors();
  Slide().Play(State);
}

void DraggableSidebar::OnTweenFinished() {
  State = !State;
  Run(Finish());
  RotateArrow();
}

// State has already flipped here: after a collapse it is false, so the arrow plays towards To.
void DraggableSidebar::RotateArrow() { ArrowTarget->Object().Get<engine::Tween>()->Play(!State); }

Routine DraggableSidebar::Finish() {
  co_await Wait::Seconds(TimeToSettle);
  UIWidgetIterator::SetOnEnableAnchors();
}

}  // namespace tessor
