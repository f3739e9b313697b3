/*
 * Builds the three-part view switch for the top bar and keeps its checked segment in step with the
 * view model. A click is passed on to the view model, and OnViewChanged sets the segments when
 * ViewChangedEvent comes back. The 3D segment takes a longer way, through a routine that puts a
 * loading message around the request. Build also creates that message and the camera height slider
 * in the work area.
 */
#include "frontend/ui/menus/ViewChangeUI.h"

#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/menus/CameraHightSlider.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int SegmentWidth = 104, SegmentHeight = 36;
constexpr double TimeToShowMessage = 0.2;  // seconds

const Kit::TabLook SegmentLook{.Icon = {.Left = 10, .Width = 20, .Height = 20},
                               .Word = {.Left = 34, .Right = 6, .Top = 4, .Bottom = 4},
                               .HoveredPlate = Look::AccentPale};

engine::SceneObject& BuildMessage(engine::SceneObject& workArea) {
  engine::SceneObject& message = Kit::Plate(workArea, "Solid", {.Width = 280, .Height = 48}, Look::Text).Object();
  message.Name = "Loading3DViewMessage";
  message.SetActive(false);
  Kit::Spinner(message, {.Left = 16}, Look::White);
  Kit::Text(message, "Building the 3D view…", {.Left = 52, .Right = 16, .Top = 4, .Bottom = 4},
            {.Colour = Look::White});
  return message;
}

}  // namespace

void ViewChangeUI::VendorsSeriesListOpened() { _cameraHightSlider->SetOpenedSeriesSelectorOffset(); }
void ViewChangeUI::VendorsSeriesListClosed() { _cameraHightSlider->SetClosedSeriesSelectorOffset(); }

void ViewChangeUI::OnCreated() {
  On(Proxy().WeakEvents.TopStrip.ViewChangedEvent, [this](ViewType type) { OnViewChanged(type); });
  // Only on hand-held devices does this panel show and hide the slider along with the 3D and 2D
  // controls.
  if (Settings::IsHandHeldDevice) {
    On(Proxy().WeakEvents.Misc.Show3DUi, [this] { _cameraHightSlider->Object().SetActive(true); });
    On(Proxy().WeakEvents.Misc.Show2DUi, [this] { _cameraHightSlider->Object().SetActive(false); });
  }
  // The event reports later changes only, so the view that is already active is applied here.
  OnViewChanged(Proxy().Properties.State.ActiveViewType);
}

void ViewChangeUI::OnViewChanged(ViewType type) {
  // The wall drawing view has no button of its own: to users it is the floor plan.
  if (Has(type, ViewType::WallDrawingView)) type = ViewType::FloorView;
  // Every segment is set on each change, so the pass that checks the new one also unchecks the one
  // left behind.
  for (const auto& [each, sprite] : _sprites) sprite->SetIsChecked(Has(type, each));
}

// Building the 3D view blocks the thread, so the routine first waits for the loading message to be drawn.
Routine ViewChangeUI::On3DViewButtonClickImpl() {
  _loading3DViewMessage->SetActive(true);
  co_await Wait::Seconds(TimeToShowMessage);
  // An exception from the view model is caught here, so the routine still reaches its last line;
  // otherwise the message would stay on the screen.
  engine::Guard([this] { Proxy().Actions.TopStrip.OnView3DButtonClick(); });
  co_await Wait::Seconds(TimeToShowMessage);
  _loading3DViewMessage->SetActive(false);
}

ViewChangeUI& ViewChangeUI::Build(engine::SceneObject& bar, engine::SceneObject& workArea) {
  engine::SceneObject& pill =
      Kit::Plate(bar, "Solid", {.Width = 3 * SegmentWidth, .Height = SegmentHeight}, Look::Ground).Object();
  pill.Name = "Views";
  ViewChangeUI& views = pill.Add<ViewChangeUI>();
  const auto add = [&](ViewType type, const char* icon, const char* word, Kit::Click click) {
    // The map's size counts the segments added before this one, so the left edges are 0, 104 and
    // 208 in a pill 312 wide. The place must be worked out before the next line inserts the new
    // entry.
    const Place place{
        .Left = int(views._sprites.size()) * SegmentWidth, .Top = 0, .Width = SegmentWidth, .Height = SegmentHeight};
    views._sprites[type] = &Kit::Tab(pill, icon, word, place, SegmentLook, std::move(click));
  };
  add(ViewType::FloorView, "Plan", "Plan", [&views] { views.Proxy().Actions.TopStrip.OnButtonFloorViewClick(); });
  add(ViewType::WallView, "WallView", "Wall", [&views] { views.Proxy().Actions.TopStrip.OnButtonWallViewClick(); });
  add(ViewType::View3D, "Cube", "3D", [&views] { views.Run(views.On3DViewButtonClickImpl()); });
  views._loading3DViewMessage = &BuildMessage(workArea);
  views._cameraHightSlider = &CameraHightSlider::Build(workArea);
  return views;
}

}  // namespace tessor
