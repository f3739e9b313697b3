/*
 * Turns events from the main view, the navigation view and the selection into changes of the UI
 * state, or passes them on to another view. The constructor subscribes to the lasting sources
 * under the object's own handle, while ViewChanged renews a second handle for the wall and the
 * camera of the view that is shown now. An event from the main view's bus goes to the element
 * handlers first and then through a chain of type checks. In 3D the navigation view is told where
 * the camera is, and its own events move the camera in return.
 */
#include "viewmodel/UiProxyEventHandlers.h"

#include "catalogue/resources/ResourcesProvider.h"
#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/room/Bindings.h"
#include "viewmodel/ElementEventHandlers.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/3d/View3D.h"
#include "views/base/Events.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

namespace {

// Drops the event if there is no such view, so callers can pass the current 2D or navigation view
// without a check of their own.
void Push(const Ref<IView>& view, const IEvent& e) {
  if (view) view->ToolManager().EventBus.PushEvent(e);
}

// Sends the orthogonal and free movement modes to the current 2D view, whose newly installed tools don't know them.
void TellModes(UiCommandContext& context) {
  const UiState& state = context.UiState;
  const auto view = context.CurrentView2D();
  Push(view, OrthogonalModeChangeEvent(state.RightPanel.WallTab.WallOrthogonalModeEnabled()));
  Push(view, FreeMovementModeChangeEvent(state.BottomStrip.FreePositionEnabled()));
}

}  // namespace

UiProxyEventHandlers::UiProxyEventHandlers(UiCommandContext& context) : _context(context) {
  SubscribeTo(*this, context.UiState.Events.TopStrip.ViewChangedEvent, [this](ViewType) { ViewChanged(); });
  // Subscribed before the element handlers, so that the old selection's info is cleared before they show the new one.
  SubscribeTo(*this, context.Framework.SelectionManager->SelectionChanged(), [this] { SelectionChanged(); });
  // A change that leaves the room empty is not reported as changed document contents.
  SubscribeTo(*this, context.Framework.UpdatesManager->RoomChanged(), [&context] {
    if (!RoomExtensions::IsEmpty(context.Framework.Room())) context.UiState.Events.Misc.DocumentContentsChanged.Send();
  });
  _eventHandlers = MakeElementEventHandlers(context);
}

// Defined here because the header only declares ElementEventHandlers, and the unique_ptrs need the
// complete type to delete it.
UiProxyEventHandlers::~UiProxyEventHandlers() = default;

void UiProxyEventHandlers::SelectionChanged() {
  UiState& state = _context.UiState;
  state.RightPanel.ClearSelectedObjectInfo();
  const auto selection = _context.Framework.SelectionManager->Selection();
  // WallOfNewRoom lasts only while that very wall is selected; selecting something else, or
  // nothing, clears it.
  if (selection != state.Misc.WallOfNewRoom) state.Misc.WallOfNewRoom = {};
  // What follows is for an empty selection outside create mode. While something is being drawn or
  // placed, the button and the open page stay as they are.
  if (selection || state.IsCreateModeToolActive) return;
  state.BottomStrip.FreePositionButtonVisible.Set(false);
  // The page of the walls also has what concerns the whole room, such as the wall height.
  if (state.LeftPanel.ActiveTab() == UiTab::WallMural) state.RightPanel.ActiveTabPage.Set(UiTabPage::Wall);
}

void UiProxyEventHandlers::EventBusOnEventPushed(const IEvent& e) {
  // The element handlers get the event whatever its type, also when a branch below deals with it.
  // Of those branches at most one runs.
  for (const auto& handlers : _eventHandlers) handlers->OnEvent(e);
  // TellModes reads the value stored here, so tools that are installed later start in the mode
  // that was switched on last.
  if (const auto* mode = dynamic_cast<const FreeMovementModeChangeEvent*>(&e))
    _context.UiState.BottomStrip.FreePositionEnabled.Set(mode->Item);
  else if (dynamic_cast<const ToolChangeEvent*>(&e))
    TellModes(_context);
  else if (dynamic_cast<const NoRoomEvent*>(&e))
    ShowMessage(_context, "CORE_MESSAGEBOX_NO_ROOM_TITLE", "CORE_MESSAGEBOX_NO_ROOM_TEXT");
  else if (dynamic_cast<const NoRoomAtWallEvent*>(&e))
    ShowMessage(_context, "CORE_MESSAGEBOX_NO_ROOM_AT_WALL_TITLE", "CORE_MESSAGEBOX_NO_ROOM_AT_WALL_TEXT");
  else if (dynamic_cast<const NavigationViewWallChangedNotificationEvent*>(&e))
    Push(_context.CurrentNavigationView(), e);
}

void UiProxyEventHandlers::EventBusOnNavigationViewEventPushed(const IEvent& e) {
  if (const auto* moved = dynamic_cast<const NavigationViewCameraMoveEvent*>(&e))
    CameraOf(_context, "Camera move event received when 3D view not active!").SetLocation(moved->Item);
  else if (const auto* turned = dynamic_cast<const NavigationViewCameraPanChangeEvent*>(&e))
    CameraOf(_context, "Camera rotation event received when 3D view not active!").SetPan(turned->Item);
  else if (dynamic_cast<const NavigationViewToolChangeRequestEvent*>(&e))
    SetEditToolOfSelection();
}

void UiProxyEventHandlers::SetEditToolOfSelection() {
  // In 3D there is no 2D tool to replace, and a region view keeps the tool that it has.
  if (!_context.CurrentView2D() || UHelper::RegionViewActive(_context)) return;
  if (_context.Framework.SelectionManager->Selection())
    UHelper::SetEditModeToolForCurrentTab(_context);  // selecting an element has opened its page
  else
    UHelper::SetEmptyTool(_context);
}

void UiProxyEventHandlers::ViewChanged() {
  // Comes first, or the view that was left would go on reporting its wall and camera to the panels
  // and the navigation view.
  _viewHandle.UnsubscribeAll();
  if (const auto view = As<IShownWall>(_context.CurrentView())) {
    view->WallChanged().Subscribe(_viewHandle, [this] { ShownWallChanged(); });
    // The subscription reports later changes only, so the wall that the view already has is dealt
    // with at once.
    ShownWallChanged();
  }
  if (_context.CurrentView3D())
    FollowCamera();
  else
    Push(_context.CurrentNavigationView(), NavigationViewHideCameraMarkerEvent());
}

void UiProxyEventHandlers::ShownWallChanged() {
  UiState& state = _context.UiState;
  // The shown wall counts as the last selected one, so that other tabs and views continue with it.
  if (const auto wall = UHelper::GetShownWall(_context)) state.Misc.LastSelectedWall = wall;
  // A region view can be without a face, as for the floor of an empty room, and then there is
  // nothing to draw on.
  if (const auto view = As<RegionView>(_context.CurrentView()))
    state.RightPanel.RegionTab.EnableDrawing(view->Face() != nullptr);
}

void UiProxyEventHandlers::FollowCamera() {
  Push(_context.CurrentNavigationView(), NavigationViewShowCameraMarkerEvent());
  const Ref<Camera> camera = _context.CurrentView3D()->Camera;
  // The lambda is stored in the camera's own events, where a strong reference would keep the
  // camera alive through itself. Once the camera is gone, lock() gives null.
  const std::weak_ptr<Camera> shown = camera;
  const auto tellNavigationView = [this, shown] {
    Push(_context.CurrentNavigationView(), NavigationViewCameraChangedEvent(shown.lock()));
  };
  MiscEvents& events = _context.UiState.Events.Misc;
  camera->OnUpdateStarted.Subscribe(_viewHandle, [&events] { events.CameraUpdateStarted.Send(); });
  // The height goes out with each reported change of location, without a check whether Z differs
  // from before.
  camera->OnLocationChanged.Subscribe(_viewHandle,
                                      [&events](const Float3& at) { events.CameraHeightChanged.Send(at.Z); });
  camera->OnFieldOfViewChanged.Subscribe(_viewHandle, [tellNavigationView](Angle) { tellNavigationView(); });
  // The navigation view hears of a movement here, when the update is finished, and not at each
  // change of location. It is told before the listeners of CameraUpdateFinished.
  camera->OnUpdateFinished.Subscribe(_viewHandle, [&events, tellNavigationView] {
    tellNavigationView();
    events.CameraUpdateFinished.Send();
  });
  // Gives the navigation view the starting camera, since the events above report only what changes
  // later.
  tellNavigationView();
}

void UiProxyEventHandlers::ShowItemPreview(UiCommandContext& context, const Ref<ICatalogService>& service,
                                           const Ref<const IPreviewableMetadata>& metadata) {
  RightPanelStates& panel = context.UiState.RightPanel;
  // The metadata appears at once and doesn't wait for the picture. Without a download manager it
  // is all that is shown.
  panel.ShowSelectedObjectInfo(metadata);
  const auto downloads = context.Framework.ResourceDownloadManager;
  if (!downloads) return;
  // Replacing the token drops the previous item's download, so that its preview can't arrive late.
  panel.PreviewDownload =
      downloads->MakeResourceProvider()->StartLoadingTexture(New<PreviewTextureDescriptor>(service, metadata));
  // A plain pointer, because an owning one in the token's own callback would keep the token alive
  // through itself. It is valid as long as PreviewDownload holds this token.
  const IDownloadToken* token = panel.PreviewDownload.get();
  const auto show = [&panel, token] { panel.ShowObjectPreview(ResultOf<Ref<ITexture>>(*token)); };
  // A picture that is already loaded is shown directly instead of waiting for the end of a
  // download.
  if (token->IsDownloaded())
    show();
  else
    panel.PreviewDownload->DownloadFinished(show);
}

}  // namespace tessor
