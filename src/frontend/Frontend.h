#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/Component.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Widget.h"
#include "frontend/InputTranslation.h"
#include "frontend/drawing/View2DPainter.h"
#include "math/primitives/BoundingBoxN.h"
#include "utility/WeakEvent.h"
#include "views/base/IView.h"
#include "views/input/IUiAdapter.h"

namespace tessor {

namespace engine {
class GestureRecogniser;
}
class AdditionalViewFrontend;
class NavigationViewFrontend;
class UiProxy;

// Hosts the planner on the main camera: starts it, drives it once a frame, hands it the user's input and draws the 2D
// view that it shows.
class Frontend final : public engine::Component, public IUiAdapter {
 public:
  // The kind of view that is shown: GL is a 2D view, drawn by this component; Native is the 3D view, drawn by the
  // camera.
  enum class RenderableType { None = 0, GL = 1, Native = 2 };

  // Objects in this layer block pointer input to the views, unless they have this tag.
  static constexpr int PanelLayer = 9;
  static constexpr const char* PointerPassesThrough = "IgnoreUICollision";

  // Set by the scene
  std::function<Ref<UiProxy>(IUiAdapter& frontend)> StartPlanner;
  std::function<void(engine::SceneObject& scene, const Ref<View3D>& view)> BuildScene3D;  // shows the room in 3D
  engine::Alive<tessor::AdditionalViewFrontend> AdditionalViewFrontend;
  engine::Alive<tessor::NavigationViewFrontend> NavigationViewFrontend;
  engine::Alive<engine::GestureRecogniser> Gestures;
  engine::Alive<engine::UiRoot> UiRoot;
  engine::Alive<engine::Widget> TopPanelWidget, BottomPanelWidget, LeftPanelWidget, RightPanelWidget, SidebrowserWidget;
  Float4 Clear3DViewColor{0.80f, 0.87f, 0.93f, 1};

  const Ref<UiProxy>& Proxy() const { return _proxy; }
  // The language of the device, or English if the planner has no translation for it.
  static std::string GetDefaultLocalizationName();

  // These let an item that is dragged out of a panel block the view's pointer input, or send the view a synthetic press
  // and release; see InputTranslation.
  void SetIsInputLocked(bool locked) { _input->SetIsInputLocked(locked); }
  bool IsMouseInputObscured() const { return _input->IsMouseInputObscured(); }
  void GenerateInputDownEvent();
  void GenerateInputUpEvent();

  // While touch events are unregistered, a hand-held device's pen acts as a mouse, and the double tap is the only
  // gesture.
  void RegisterTouchEvents() { _input->OverrideTouchInputByPen = false; }
  void UnregisterTouchEvents() { _input->OverrideTouchInputByPen = true; }

  void SetCursor(Cursor cursor) override { _storedCursor = cursor; }
  bool KeyPressed(Key key) const override { return _input->KeyPressed(key); }
  Modifier GetKeyModifier() const override { return _input->GetKeyModifier(); }
  bool IsPressInView() const override { return _input->IsPressInView() && !MovesView(MouseButton::Left); }
  void SetView(Ref<View2DBase> view) override;
  void SetView3D(Ref<View3D> view) override;
  void SetNavigationView(Ref<View2DBase> view) override;
  void SetAdditionalView(Ref<View2DBase> view) override;
  void GetAdditinalViewScreenshot(Float2 size, std::function<void(Ref<ITexture>)> callback) override;

  void OnCreated() override;
  void OnInput() override;
  void OnFrame() override;
  void OnRendered() override;
  void OnDestroyed() override;

  // Not used by the planner:
  RenderableType CurrentViewType() const { return _viewType; }
  Float2 ActualViewSize() const { return _viewSize; }                           // pixels
  const BoundingBoxN<Float2>& ActualWorkAreaSize() const { return _workArea; }  // the area between the panels

 private:
  void ListenToGestures();
  void StartPlugins();
  void DistanceMeterDistanceReceived(Distance reading);
  void LoadLocalization();
  void LoadSettings();
  void MeasureView();
  void UpdateViewSize();
  InputFrame ReadInput() const;
  bool MovesView(MouseButton pressed) const;
  bool IsOverPanel() const;
  Float2 ToView(Float2 pointer) const;
  void ShowCursor() const;
  void EndScene3D();
  void DisplayDimensionsInput(const Ref<UiAdapterShape<Text>>& shape);
  void TextInputSubmitted(const UiAdapterShape<Text>& shape, Distance distance);

  WeakEventHandle _handle;
  Ref<UiProxy> _proxy;
  std::unique_ptr<IInputEventsListener> _actions;
  std::optional<InputTranslation> _input;
  View2DPainter _painter;
  RenderableType _viewType = RenderableType::None;
  Float2 _viewSize;
  BoundingBoxN<Float2> _workArea;
  float _topOffset = 0;  // height of the top panel plus the unsafe inset, pixels
  Cursor _storedCursor = Cursor::Standard;
  bool _editsDimension = false;  // true while the prompt for typing a dimension is open
};

}  // namespace tessor
