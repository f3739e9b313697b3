/*
 * Shows a plan in a widget by letting the object's camera draw into a texture that the widget
 * displays, and turns pointer activity over the widget into planner events. Presses arrive through
 * a subscription that lasts from OnCreated to OnDestroyed, while moves are found by comparing
 * positions in OnFrame. Presses and moves are ignored while there is no view or no proxy.
 */
#include "frontend/NavigationViewFrontend.h"

#include <algorithm>
#include <utility>

#include "engine/App.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Sprite.h"
#include "model/settings/Settings.h"
#include "viewmodel/UiProxy.h"
#include "views/base/View2DBase.h"

namespace tessor {

void NavigationViewFrontend::OnCreated() {
  UpdateTextureSize();
  _pressSubscription = engine::App::Current().Pointer.Press.Add(
      [this](engine::SceneObject& object, bool state) { OnNavigationViewPress(object, state); });
}

// The subscribed lambda holds `this`, so it must not outlive the component.
void NavigationViewFrontend::OnDestroyed() { engine::App::Current().Pointer.Press.Remove(_pressSubscription); }

void NavigationViewFrontend::SetNavigationView(Ref<View2DBase> view) {
  Painter.Show(std::move(view));
  UpdateTextureSize();
}

void NavigationViewFrontend::SetRenderingState(bool state) { Object().Get<engine::Camera>()->SetActive(state); }

void NavigationViewFrontend::OnFrame() {
  if (!IsViewSizeChangeLocked && GetTextureSize() != _actualViewSize) UpdateTextureSize();
  const engine::App& app = engine::App::Current();
  const bool hasMoved = std::exchange(_pointer, app.Input.Position()) != app.Input.Position();
  const bool isOver = IsOwn(app.Pointer.Hovered());
  if (hasMoved && isOver) _proxy->Actions.Input.OnMouseMove(MouseEvent(MouseButton::None));
  // A press that began on the small plan belongs to it until the release: it may be dragging the camera.
  const bool isInView = isOver || _currentPressedButton != MouseButton::None;
  // The exchange comes first so that the state is updated even without a view. The tools hear of
  // the leaving once, on the change from inside to outside.
  if (std::exchange(_isPointerInView, isInView) && !isInView && Painter.View())
    Painter.View()->ToolManager().OnPointerLeft();
}

Float2 NavigationViewFrontend::GetTextureSize() const {
  const engine::Rect pixels = TargetUITexture->ScreenRect();
  return {pixels.Width, pixels.Height};
}

void NavigationViewFrontend::UpdateTextureSize() {
  _actualViewSize = GetTextureSize();
  // A widget of size 0 still gets a texture of 1 by 1. _actualViewSize keeps the unclamped size,
  // otherwise OnFrame would see a difference and make a new texture every frame.
  const int width = std::max(int(_actualViewSize.X), 1), height = std::max(int(_actualViewSize.Y), 1);
  const auto target = New<engine::RenderTexture>(width, height);
  Object().Get<engine::Camera>()->Target = target;
  TargetUITexture->Texture = target;
}

void NavigationViewFrontend::OnNavigationViewPress(const engine::SceneObject& object, bool state) {
  if (!IsOwn(&object)) return;
  // Set before MouseEvent reads it: a press reports Left as held, a release reports None.
  _currentPressedButton = state ? MouseButton::Left : MouseButton::None;
  if (Settings::IsHandHeldDevice) {
    // On a hand-held device the press itself sends nothing; the tap goes out on release.
    if (state) return;
    TouchEvent tap;
    tap.Phase = TouchPhase2::End;
    tap.PixelSpacePosition = MouseEvent(MouseButton::None).PixelSpacePosition;
    tap.TargetView = Painter.View();
    _proxy->Actions.Input.OnTap(tap);
  } else if (state) {
    _proxy->Actions.Input.OnMouseDown(MouseEvent(MouseButton::Left));
  } else {
    _proxy->Actions.Input.OnMouseUp(MouseEvent(MouseButton::Left));
  }
}

bool NavigationViewFrontend::IsOwn(const engine::SceneObject* object) const {
  return object == &TargetUITexture->Object() && Painter.View() && _proxy;
}

FrontendMouseEvent NavigationViewFrontend::MouseEvent(MouseButton changed) const {
  const engine::Rect widget = TargetUITexture->ScreenRect();
  const Float2 pointer = engine::App::Current().Input.Position();
  // Measures y downwards from the widget's edge at Y + Height. With X 100, Y 50 and Height 200, a
  // pointer at (130, 240) becomes (30, 10).
  return {
      {changed, _currentPressedButton}, {pointer.X - widget.X, widget.Y + widget.Height - pointer.Y}, Painter.View()};
}

}  // namespace tessor
