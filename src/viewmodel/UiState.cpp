/*
 * Switches the main view and carries over what the user had set in the view that is left. Before a
 * switch, RememberViewData stores the zoom, offset, work area and subject of a 2D view by its
 * kind, and its snapping switches for whichever 2D view comes next. SetView then applies the
 * stored data or those of the current view. The 3D view has a memory of its own, a camera together
 * with the floor of the room it looked at. The views themselves are reached through UiProxy, and
 * listeners learn of a switch by events.
 */
#include "viewmodel/UiState.h"

#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "views/3d/View3D.h"
#include "views/3d/ViewpointHelper.h"
#include "views/base/ShownWall.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

namespace {

// The face or wall that a view shows; null for a view of the whole room.
Ref<const ModelObject> SubjectOf(const IView& view) {
  // Tested before IShownWall, so that a region view is told apart by its face even where it has a
  // wall as well.
  if (const auto* covering = dynamic_cast<const RegionView*>(&view)) return covering->Face();
  const auto* shown = dynamic_cast<const IShownWall*>(&view);
  return shown ? shown->Wall() : Ref<Wall>();
}

// The plan and the wall drawing view are one place to the user, who may have zoomed or panned while drawing.
ViewType KeyOfData(ViewType shown) { return shown == ViewTypes::WallDrawing ? ViewTypes::Floor : shown; }

}  // namespace

UiState::UiState(UiProxy& owner, UiProxyWeakEvents& events, PlannerServices services)
    : PlannerServices(std::move(services)), Events(events), _owner(owner) {}

UiState::~UiState() = default;

Ref<IView> UiState::ActiveView() const { return _owner.CurrentView(); }
Ref<View2DBase> UiState::ActiveView2D() const { return _owner.CurrentView2D(); }
Ref<View3D> UiState::ActiveView3D() const { return As<View3D>(_owner.CurrentView()); }
Ref<View2DBase> UiState::ActiveNavigationView() const { return _owner.CurrentNavigationView(); }
IUiAdapter& UiState::UiAdapter() const { return _owner.GetUiAdapter(); }

void UiState::SetView(ViewType viewType, Ref<View2DBase> view, bool copyViewDataFromCurrent) {
  // Must run before the owner gets the new view and ActiveViewType changes, since it reads the old
  // view and stores its data under the old type.
  RememberViewData();
  std::optional<ViewData> data;
  // If copying is asked for while no 2D view is open, the stored data are used instead. Going from
  // wall drawing to the plan also finds data: both have the key Floor, under which the drawing
  // view's zoom has just been stored. With no data at all, the view keeps its own zoom.
  if (copyViewDataFromCurrent && ActiveView2D())
    data = DataOf(*ActiveView2D());
  else if (const auto remembered = _viewData.find(KeyOfData(viewType)); remembered != _viewData.end())
    data = remembered->second;
  _owner.SetView(view);
  if (data) AssignData(*data, *view);

  view->SetShowGrid(Misc.GridState);
  ToolManager2D& tools = view->ToolManager();
  tools.GlobalSnappingState = Misc.SnappingState;
  tools.SnappingStates = _snappingStates;
  // Must follow the copy above, which would otherwise bring back the grid switch as it was in the
  // last view.
  tools.SnappingStates[Settings::GridSnappingName] = Misc.GridState;

  // Set before the event goes out, because code such as UHelper::RegionViewActive goes by this
  // type and not by the view.
  ActiveViewType = viewType;
  Events.TopStrip.ViewChangedEvent.Send(viewType);
  Events.Misc.Show2DUi.Send();
}

void UiState::SetViewAndTryFrameAll(ViewType viewType, Ref<View2DBase> view, bool copyViewData) {
  SetView(viewType, view, copyViewData);
  // SetView has just stored the view that was left. So going from the view of wall A to that of
  // wall B finds A as the last subject and zooms to fit, while opening A again keeps the zoom.
  if (!copyViewData && !WasSeen(viewType, *view)) view->FrameAll(false);
}

void UiState::SetView3D(Ref<View3D> view) {
  RememberViewData();
  ActiveViewType = ViewType::View3D;
  const Room& room = view->Framework.Room();
  // The last camera is taken over only if the room still has the same floor object and something
  // of the room can be seen from there. Otherwise the new view keeps its own starting camera.
  if (_lastCamera.Floor.lock() == room.Floor && ViewpointHelper::Sees(*_lastCamera.Camera, room)) {
    view->Camera->AssignFrom(*_lastCamera.Camera);
    view->Camera->FollowRoom(room);
  }
  // Holds the view's own camera and not a copy, so later movements are remembered without a
  // further step when the 3D view is left. It must come after AssignFrom, which still needs the
  // previous camera.
  _lastCamera = {view->Camera, room.Floor};
  _owner.SetView3D(view);
  Events.TopStrip.ViewChangedEvent.Send(ViewType::View3D);
  Events.Misc.Show3DUi.Send();
}

void UiState::KeepOverview() {
  if (const auto view = ActiveView2D()) view->KeepOverview();
}

void UiState::SetNavigationView(Ref<View2DBase> view, float additionalFrameScale) {
  _owner.SetNavigationView(view);
  view->FrameAll(false, additionalFrameScale);
}

void UiState::SetAdditionalView(Ref<View2DBase> view, float additionalFrameScale) {
  _owner.SetAdditionalView(view);
  ZoomOffsetHelper::FrameAll(*view, false, additionalFrameScale);
}

void UiState::DestroyAdditionalView(const Ref<View2DBase>& additionalView) {
  // The owner lets go of the view before it is deactivated. The argument must not be null.
  _owner.SetAdditionalView({});
  additionalView->Deactivate();
}

// A view that is left before its first frame, on the way to another one, was never seen.
void UiState::RememberViewData() {
  const auto view = ActiveView2D();
  if (!view) return;
  if (!view->IsToBeFramed()) _viewData[KeyOfData(ActiveViewType)] = DataOf(*view);
  // Unlike the zoom, the switches are taken even from a view that was never framed.
  _snappingStates = view->ToolManager().SnappingStates;
}

UiState::ViewData UiState::DataOf(const View2DBase& view) {
  return {ZoomOffsetHelper::GetAnimatableScaleOffset(view), view.PixelSize(), view.WorkArea(), view.GetOverview(),
          SubjectOf(view)};
}

// The room and the window may have changed since. A panel that was folded meanwhile moves nothing, as in an open view.
void UiState::AssignData(const ViewData& data, View2DBase& view) {
  view.SetAnimatableScaleOffset(data.ScaleOffset);
  // Comes after the stored offset is set, which would otherwise overwrite the shift to the middle
  // of the new work area.
  if (view.PixelSize() != data.PixelSize) ZoomOffsetHelper::KeepInMiddle(view, data.WorkArea, view.WorkArea());
  view.KeepOverview(data.Overview);
}

bool UiState::WasSeen(ViewType viewType, const IView& view) const {
  const auto remembered = _viewData.find(KeyOfData(viewType));
  // Two views of the whole room both have a null subject and count as the same. A wall or face
  // that no longer exists also gives null, so it can't match a view that shows one.
  return remembered != _viewData.end() && remembered->second.Subject.lock() == SubjectOf(view);
}

void UiState::DisplayDialog(const DialogParameters& parameters) {
  Events.Misc.RequestDialogDisplayEvent.Send(parameters);
}
void UiState::HideDialog() { Events.Misc.RequestHideDialogEvent.Send(); }
void UiState::DisplayLoadingWindow(const std::string& localizationKey) {
  Events.Misc.RequestLoadingBannerDisplayEvent.Send(localizationKey);
}
void UiState::HideLoadingWindow() { Events.Misc.RequestLoadingBannerHideEvent.Send(); }
void UiState::HideApertureList() { Events.ApertureBrowser.RequestSelectApertureDialogHideEvent.Send(); }
void UiState::ViewpointChanged() { Events.Misc.OnViewPointChangedEvent.Send(); }

}  // namespace tessor
