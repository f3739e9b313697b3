/*
 * Builds the bar with one row of buttons for 2D and one for 3D, and the mini view in the work
 * area. The Build functions create the objects and store references to them in the components; the
 * OnCreated methods use these, so they must run after Build has filled them. Clicks go out as
 * actions of the proxy, and the toggles follow the proxy's state and events. BottomMenuUI shows
 * one row at a time and moves the shared mini view button to fit it.
 */
#include "frontend/ui/menus/BottomMenuUI.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/graphics/Camera.h"
#include "engine/ui/ResizeHandle.h"
#include "engine/ui/Tween.h"
#include "frontend/NavigationViewFrontend.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/menus/Screenshot.h"
#include "frontend/ui/panel/UiHelper.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

// While the user drags the resize handle of the mini view (the small overview plan, see NavigationViewFrontend), the
// plan is rendered at its old size. It gets the new size when the drag ends.
class NavigationViewResizeHelper : public engine::Component {
 public:
  void OnDragStart() override { LockSize(true); }
  void OnDragEnd() override { LockSize(false); }

  // Shrinks the mini view with the work area, so that its resize handle doesn't end up behind a panel.
  void OnFrame() override {
    const engine::ResizeHandle& handle = *Object().Get<engine::ResizeHandle>();
    engine::Widget& frame = *handle.Target;
    const engine::Widget& workArea = *frame.Object().Parent()->Get<engine::Widget>();
    // The width must leave room for the frame's offset from the right and for the handle's margin.
    // With a work area 1000.4 units wide, an offset of -28 and a margin of 28, the widest is 1000
    // - 56 = 944.
    const float widest = std::floor(workArea.Width) + float(frame.Right.Offset - handle.Margin);
    const float highest = std::floor(workArea.Height) + float(frame.Top.Offset - handle.Margin);
    // The slack of one unit keeps small rounding differences from causing a new layout in each
    // frame.
    if (frame.Width <= widest + 1 && frame.Height <= highest + 1) return;
    frame.Width = std::min(frame.Width, widest);
    frame.Height = std::min(frame.Height, highest);
    frame.Object().Broadcast("UpdateAnchors");
  }

 private:
  static void LockSize(bool locked) {
    if (auto* plan = engine::SceneObject::FindFirst<NavigationViewFrontend>()) plan->IsViewSizeChangeLocked = locked;
  }
};

constexpr struct {
  const char *Icon, *Name;
  void (BottomStripActions::*Show)();
} Viewpoints[] = {{"ViewTop", "Top", &BottomStripActions::OnTopViewpointButtonClick},
                  {"ViewFront", "Front", &BottomStripActions::OnFrontViewpointButtonClick},
                  {"ViewRight", "Right", &BottomStripActions::OnRightViewpointButtonClick},
                  {"ViewBack", "Back", &BottomStripActions::OnBackViewpointButtonClick},
                  {"ViewLeft", "Left", &BottomStripActions::OnLeftViewpointButtonClick},
                  {"ViewCentre", "Centre", &BottomStripActions::OnCenterViewpointButtonClick}};

// A row of buttons that is filled from both ends of the bar towards its middle.
class ButtonRow : public Panel {
 public:
  enum class End { Left, Right };
  using Action = std::function<void(BottomStripActions&)>;

  // Places the button at the next free distance from the chosen end, then reserves one pitch
  // there. The proxy is looked up at the click, not when the row is built.
  UIButtonEx& Add(const char* icon, const char* name, Action action, End end = End::Left) {
    Place place{.Top = Look::BarButtonTop};
    (end == End::Left ? place.Left : place.Right) = _used[int(end)];
    Skip(end);
    return Kit::IconButton(Object(), icon, name, place, [this, action] { action(Proxy().Actions.BottomStrip); });
  }
  void Skip(End end = End::Left) { _used[int(end)] += Look::BarButtonPitch; }

 private:
  // The distance from each end to its next free place, indexed by End. The first button stands at
  // Gap, the second at Gap + BarButtonPitch.
  int _used[2] = {Look::Gap, Look::Gap};
};

ButtonRow& AddBar(engine::SceneObject& parent, const char* name) {
  return Kit::Add(parent, name, Place::Whole()).Object().Add<ButtonRow>();
}

engine::SceneObject& BuildNavigationView(engine::SceneObject& workArea) {
  // The margins keep the mini view clear of the right panel's handle and the help tip.
  const Place place{.Right = 28, .Top = 64, .Width = 240, .Height = 180};
  engine::Widget& frame = Kit::Add(workArea, "NavigationView", place);
  Kit::Shadow(frame.Object());
  Kit::Plate(frame.Object(), "Plate", Place::Whole());
  frame.Object().SetActive(false);
  const Place inside{.Left = 2, .Right = 2, .Top = 2, .Bottom = 2};
  Kit::Add<engine::Picture>(frame.Object(), "SmallPlan", inside).TakesPointer = true;

  engine::Sprite& corner = Kit::Icon(frame.Object(), "Resize", {.Left = 0, .Bottom = 0, .Width = 20, .Height = 20});
  corner.TakesPointer = true;
  engine::ResizeHandle& handle = corner.Object().Add<engine::ResizeHandle>();
  handle.Target = &frame;
  // The handle's minimum is the size that the frame starts with, but NavigationViewResizeHelper
  // goes below it when the work area is too small.
  handle.MinimumWidth = place.Width;
  handle.MinimumHeight = place.Height;
  handle.Margin = *place.Right;
  corner.Object().Add<NavigationViewResizeHelper>();
  return frame.Object();
}

}  // namespace

void TwoDBottomUI::OnCreated() {
  BottomStripEvents& events = Proxy().WeakEvents.BottomStrip;
  const BottomStripStates& now = Proxy().Properties.State.BottomStrip;
  // Subscribes to the changes and also copies the present state, because the event tells nothing
  // of a state that was set before the subscription.
  const auto shows = [this](const engine::Alive<TextureColorToggle>& toggle, Event<bool>& held, bool state) {
    On(held, [toggle](bool value) { toggle->SetState(value); });
    toggle->SetState(state);
  };
  shows(_panTool, events.PanButtonHeldStateChangedEvent, now.PanButtonState());
  shows(_rulerTool, events.RulerButtonHeldStateChangedEvent, now.RulerButtonState());
  shows(_freeMovement, events.FreePositionEnabledStateChangeEvent, now.FreePositionEnabled());
  On(events.FreePositionButtonVisibilityChangeEvent,
     [this](bool visible) { _freeMovement->Object().SetActive(visible); });
  _freeMovement->Object().SetActive(now.FreePositionButtonVisible());
}

engine::SceneObject& TwoDBottomUI::Build(engine::SceneObject& bar) {
  TwoDBottomUI& tools = bar.Add<TwoDBottomUI>();
  ButtonRow& row = *bar.Get<ButtonRow>();
  tools._panTool = &Kit::Holdable(row.Add("Pan", "Pan", &BottomStripActions::OnPanButtonClick));
  engine::Button& ruler = row.Add("Ruler", "Ruler", &BottomStripActions::OnRulerButtonClick);
  tools._rulerTool = &Kit::Holdable(ruler);
  row.Skip();  // leaves a place for the mini view's button, which the 2D and 3D bars share
  tools._freeMovement =
      &Kit::Holdable(row.Add("FreeMove", "Free movement", &BottomStripActions::OnFreeMovementButtonClick));

  const auto frameAll = [](BottomStripActions& actions) { actions.OnFrameAllButtonClick(true); };
  row.Add("Frame", "Frame all", frameAll, ButtonRow::End::Right);
  row.Add("ZoomIn", "Zoom in", &BottomStripActions::OnZoomInButtonClick, ButtonRow::End::Right);
  row.Add("ZoomOut", "Zoom out", &BottomStripActions::OnZoomOutButtonClick, ButtonRow::End::Right);
  // The mini view's button is placed one pitch after this one, in the place skipped above: the
  // ruler is at Gap + one pitch, the mini view at Gap + two, and free movement at Gap + three.
  return ruler.Object();
}

// The subscription lasts only until OnDisabled, so that screenshots are taken only while the 3D view is shown.
void ThreeDBottomUI::OnEnabled() {
  On(Proxy().WeakEvents.BottomStrip.ViewReadyForScreenshotEvent, [this] { Run(SavePictureImpl()); });
}

// The flash begins to fade once it has been seen: the frame that it begins in also renders the screenshot.
Routine ThreeDBottomUI::Flash() {
  _screenshotFlash->Object().SetActive(true);
  engine::Tween& fade = *_screenshotFlash->Object().Get<engine::Tween>();
  fade.Reset();
  co_await Wait::Drawn();
  fade.Play();
}

// The flash is only a visual effect; the picture is taken when the proxy raises
// ViewReadyForScreenshotEvent and the subscription made in OnEnabled runs SavePictureImpl.
void ThreeDBottomUI::OnSavePictureButtonClick() {
  Run(Flash());
  Proxy().Actions.BottomStrip.OnCreate3DViewScreenshotButtonClick();
}

Routine ThreeDBottomUI::SavePictureImpl() {
  // Holds the capture back until the end of the frame, wherever in the frame the event came.
  co_await Wait::EndOfFrame();
  Screenshot::Take(*Hub().MainCamera->Get<engine::Camera>());
}

engine::SceneObject& ThreeDBottomUI::Build(engine::SceneObject& bar, engine::SceneObject& workArea) {
  ThreeDBottomUI& tools = bar.Add<ThreeDBottomUI>();
  ButtonRow& row = *bar.Get<ButtonRow>();
  for (const auto& [icon, name, show] : Viewpoints) row.Add(icon, name, show);
  // The reference to tools fits the buttons' lifetime, because the component and the row that
  // holds them are on the same object.
  const auto savePicture = [&tools](BottomStripActions&) { tools.OnSavePictureButtonClick(); };
  engine::Button& camera = row.Add("Camera", "Screenshot", savePicture);

  engine::Sprite& flash = Kit::Plate(workArea, {}, Place::Whole());
  flash.Object().Name = "ScreenshotFlash";
  flash.Object().SetActive(false);
  engine::Tween& fade = flash.Object().Add<engine::Tween>();
  fade.Kind = engine::TweenKind::Alpha;
  fade.From = {1, 0, 0, 0};
  fade.Duration = 1;
  fade.EaseOut = false;
  // Without this, the faded plate would stay active over the work area.
  fade.Finished.Add([&flash] { flash.Object().SetActive(false); });
  tools._screenshotFlash = &flash;
  return camera.Object();
}

void BottomMenuUI::OnCreated() {
  UiProxyWeakEvents& events = Proxy().WeakEvents;
  On(events.BottomStrip.NavigationViewStateChangeEvent, [this](bool shown) { ShowNavigationView(shown); });
  On(events.Misc.Show2DUi, [this] { ShowBar(false); });
  On(events.Misc.Show3DUi, [this] { ShowBar(true); });
  // The events report only later switches, so the first bar is chosen from the proxy's present
  // state.
  ShowBar(Has(Proxy().Properties.State.ActiveViewType, ViewType::View3D));
}

void BottomMenuUI::ShowBar(bool is3D) {
  _twoDViewUI->SetActive(!is3D);
  _threeDViewUI->SetActive(is3D);
  engine::SceneObject& last = is3D ? *_threeDLastElement : *_twoDLastElement;
  // Both edges are those of the reference button moved by one pitch, so the width stays the same.
  // In 3D the reference is the screenshot button, seventh from the left, and the mini view's
  // button stands eighth.
  _navigationViewButton->Fill(last, Look::BarButtonPitch, Look::BarButtonPitch);
  _navigationViewButton->ApplyAnchors();
}

void BottomMenuUI::ShowNavigationView(bool shown) {
  // The frame, the rendering of the plan and the button's toggle change together; without a
  // NavigationViewFrontend in the scene, only the rendering call is left out.
  _navigationView->SetActive(shown);
  if (auto* frontend = engine::SceneObject::FindFirst<NavigationViewFrontend>()) frontend->SetRenderingState(shown);
  _navigationViewButton->Object().Get<TextureColorToggle>()->SetState(shown);
}

BottomMenuUI& BottomMenuUI::Build(engine::SceneObject& bar, engine::SceneObject& workArea) {
  BottomMenuUI& menu = bar.Add<BottomMenuUI>();
  ButtonRow &twoD = AddBar(bar, "TwoDViewUI"), &threeD = AddBar(bar, "ThreeDViewUI");
  menu._twoDViewUI = &twoD.Object();
  menu._threeDViewUI = &threeD.Object();
  menu._twoDLastElement = &TwoDBottomUI::Build(twoD.Object());
  menu._threeDLastElement = &ThreeDBottomUI::Build(threeD.Object(), workArea);

  // A click only asks the proxy for the change; ShowNavigationView runs when
  // NavigationViewStateChangeEvent is raised.
  UIButtonEx& navigation = Kit::IconButton(bar, "MiniMap", "Mini view", {},
                                           [&menu] { menu.Proxy().Actions.BottomStrip.OnNavigationViewButtonClick(); });
  menu._navigationViewButton = navigation.Object().Get<engine::Widget>();
  // ShowNavigationView relies on the TextureColorToggle that this gives the button.
  Kit::Holdable(navigation);
  menu._navigationView = &BuildNavigationView(workArea);
  return menu;
}

}  // namespace tessor
