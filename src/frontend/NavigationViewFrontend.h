#pragma once
#include "engine/Component.h"
#include "frontend/drawing/View2DPainter.h"
#include "views/input/InputEvents.h"

namespace tessor {

class UiProxy;
namespace engine {
class Picture;
}

// Draws the navigation view (the small overview plan) into a picture widget, and passes the pointer input on it to the
// planner. Its scene object has a camera of its own.
class NavigationViewFrontend : public engine::Component {
 public:
  engine::Alive<engine::Picture> TargetUITexture;  // set by the scene
  View2DPainter Painter;
  bool IsViewSizeChangeLocked = false;  // while the user resizes the widget

  void SetProxy(UiProxy* proxy) { _proxy = proxy; }  // may be null
  void SetNavigationView(Ref<View2DBase> view);      // may be null
  Float2 GetViewSize() const { return _actualViewSize; }
  void SetRenderingState(bool state);

  void OnCreated() override;
  void OnFrame() override;
  void OnRendered() override { Painter.Draw(); }
  void OnDestroyed() override;

 private:
  Float2 GetTextureSize() const;
  void UpdateTextureSize();
  void OnNavigationViewPress(const engine::SceneObject& object, bool state);
  bool IsOwn(const engine::SceneObject* object) const;
  FrontendMouseEvent MouseEvent(MouseButton changed) const;

  UiProxy* _proxy = nullptr;
  Float2 _actualViewSize, _pointer;
  MouseButton _currentPressedButton = MouseButton::None;
  bool _isPointerInView = false;
  int _pressSubscription = 0;
};

}  // namespace tessor
