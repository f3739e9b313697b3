/*
 * Runs the planner frame by frame and connects its views, commands and panels to the front end.
 * Within a frame, interactions come in through RunAndLog and may make the UI state replace a view.
 * FrameEnd then brings the model up to date, refreshes the panel values from it, and lets the
 * views tick and transform their shapes. Views that were replaced meanwhile stay alive until the
 * next FrameStart. The stored pixel sizes and work area are shared between UpdateViewSize, which
 * passes on changes, and the setters, which give them to new views.
 */
#include "viewmodel/UiProxy.h"

#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/SurfaceRegion.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "model/services/OrvLogger.h"
#include "viewmodel/ElementKinds.h"
#include "viewmodel/UiProxyEventHandlers.h"
#include "viewmodel/UnseenRegions.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/RegisteredCommands.h"
#include "viewmodel/interactions/editing/Availability.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "viewmodel/interactions/input/InputInteractions.h"
#include "views/3d/View3D.h"
#include "views/animations/Animator.h"
#include "views/base/View2DBase.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/input/IUiAdapter.h"

namespace tessor {

namespace {

constexpr std::size_t KeptEvents = 1000;

}  // namespace

// The state and the actions get this proxy before its view members are constructed. Their
// constructors may keep the reference, but must not ask it for a view.
UiProxy::UiProxy(std::string_view softwareId, IUiAdapter& uiAdapter, PlannerServices services,
                 Ref<IResourceFetcher> fetcher, Ref<IPluginManager> pluginManager, Ref<ITimeProvider> clock)
    : _uiAdapter(uiAdapter),
      _updatesManager(New<UpdatesManager>()),
      _commandsManager(New<CommandsManager>(_updatesManager)),
      Framework(softwareId, _commandsManager, _updatesManager, std::move(pluginManager), std::move(clock),
                std::move(fetcher)),
      _state(*this, WeakEvents, std::move(services)),
      _context(Framework, _state),
      Actions{{*this, _context}},
      Properties{_state, Framework},
      EventHandlers(std::make_unique<UiProxyEventHandlers>(_context)) {
  // Build the interaction registry now, so that an interaction without an id fails at start-up and not while
  // interactions are recorded.
  RegisteredCommands::Instance();
  _updatesManager->RoomChanged().Subscribe(_handle, [this] { KeepSelectionInRoom(); });
}

// The views are deactivated in the body, while the event handlers, the state and the framework
// still exist, because a view may push events while it deactivates.
UiProxy::~UiProxy() {
  for (const Ref<IView>& view : {_currentView, Ref<IView>(_currentNavigationView), Ref<IView>(_currentAdditionalView)})
    if (view) view->Deactivate();
}

Ref<View2DBase> UiProxy::CurrentView2D() const { return As<View2DBase>(_currentView); }

void UiProxy::FrameStart() { _replacedViews.clear(); }

void UiProxy::UpdateViewSize(Float2 size, const BoundingBoxN<Float2>& workArea, Float2 navigationViewSize) {
  // Kept in a variable because _viewPixelSize is overwritten before the check for an empty plan
  // needs the answer.
  const bool isResized = size != _viewPixelSize;
  if (isResized) {
    OrvLogger::Trace("View size changed: " + size.ToString());
    _viewPixelSize = size;
    _state.KeepOverview();
    // The view still has its old work area here. KeepInMiddle takes the old and the new one, so
    // SetWorkArea must not be called before it.
    if (_currentView) _currentView->SetPixelSize(size);
    if (const auto view = CurrentView2D()) ZoomOffsetHelper::KeepInMiddle(*view, view->WorkArea(), workArea);
  }
  if (workArea != _workArea) {
    OrvLogger::Trace("Work area size changed: " + workArea.GetDimensions().ToString());
    _workArea = workArea;
    if (_currentView) _currentView->SetWorkArea(workArea);
  }
  // A room keeps its size when the window is enlarged, unless a smaller one has changed it. An empty plan shows the
  // same few metres in every window.
  if (const auto view = CurrentView2D(); view && isResized && Framework.Room().Walls.empty()) view->FrameAll(false);
  // The size is stored even when there is no navigation view, so that SetNavigationView can give
  // it to the next one. A size of 200 by 150 gives a work area from (0, 0) to (200, 150), the
  // whole view.
  if (navigationViewSize != _navigationViewPixelSize) {
    OrvLogger::Trace("Navigation view size changed: " + navigationViewSize.ToString());
    _navigationViewPixelSize = navigationViewSize;
    if (const auto view = _currentNavigationView) {
      view->SetPixelSize(navigationViewSize);
      view->SetWorkArea({{0, 0}, navigationViewSize});
      view->FrameAll(false, Settings::NavigationViewAdditionalScale);
    }
  }
}

// The order matters: the room's events come first, as their handlers may change what the panel
// values and the views then show. Each step reads the view members again, so it works on the views
// that are current by then.
void UiProxy::FrameEnd() {
  _updatesManager->UpdateConnectorsAndRaiseEvents(Framework.Room());
  Framework.Animator->UpdateAnimations();
  UpdateUiState();
  if (_currentView) _currentView->OnTick();
  if (_currentNavigationView) _currentNavigationView->OnTick();
  // CurrentView2D is null while the main view is 3D, and is then skipped. The additional view gets
  // no tick, only this step.
  for (const Ref<View2DBase>& view : {CurrentView2D(), _currentNavigationView, _currentAdditionalView})
    if (view) view->TransformShapes();
  _updatesManager->FrameEnd();
}

void UiProxy::KeepSelectionInRoom() {
  const Room& room = Framework.Room();
  // This goes through the remembered elements of all kinds, whatever is selected now, so it must
  // stay above the return for an empty selection.
  ForEachKind([&](const auto& kind) {
    auto& last = _state.Misc.*kind.LastSelected;
    if (last && !RoomExtensions::Contains(room, *last)) last = {};
  });

  ISelectionManager& selectionManager = *Framework.SelectionManager;
  const auto selection = selectionManager.Selection();
  if (!selection) return;
  const auto region = As<SurfaceRegion>(selection);
  const auto seen = region ? UnseenRegions::GetSeen(_context, region) : Ref<SurfaceRegion>();
  // A region without a seen counterpart is deselected even if the room still contains it. Another
  // element is deselected only if the room doesn't contain it.
  if (seen)
    selectionManager.QueueForSelection(seen);
  else if (region || !RoomExtensions::Contains(room, *selection))
    selectionManager.QueueForDeselect();
}

// A region covers the whole face if it is the face's background region. With such a region
// selected, this is true in the Region tab and false in the Tile tab, where copying therefore
// stays on offer.
bool UiProxy::IsShapelessInRegionTab() const {
  const auto region = Framework.SelectionManager->GetSelection<SurfaceRegion>();
  return region && _state.LeftPanel.ActiveTab() == UiTab::Region &&
         FaceOf(_context, *region)->BackgroundRegion == region;
}

// The values are worked out again each frame, so an interaction that changes the room or the
// selection needn't update these buttons itself.
void UiProxy::UpdateUiState() {
  KeepSelectionInRoom();
  _state.RightPanel.WallTab.WallHeight.Set(Framework.Room().WallHeight);
  _state.TopStrip.CanRedo.Set(IsOffered(_context, Edit::Redo));
  _state.TopStrip.CanUndo.Set(IsOffered(_context, Edit::Undo));
  // In the Region tab the button copies shapes only. Ctrl+C also copies the covering of a whole face there, which the
  // other covering tabs can paste.
  _state.RightPanel.CanCopy.Set(IsOffered(_context, Edit::Copy) && !IsShapelessInRegionTab());
  _state.RightPanel.CanPaste.Set(IsOffered(_context, Edit::Paste));
  _state.RightPanel.DeleteButtonEnabled.Set(IsOffered(_context, Edit::Delete));
  _state.RightPanel.CenterSelectionButtonEnabled.Set(IsOffered(_context, Edit::Center));
}

void UiProxy::LeaveCurrentView() {
  if (!_currentView) return;
  // Deactivate before unsubscribing: the events that the view pushes while deactivating must reach the other views.
  _currentView->Deactivate();
  // The bus finds the handler by the same key, `this`, under which ShowInstead has added it.
  _currentView->ToolManager().EventBus.EventPushed.Remove(this);
  _replacedViews.push_back(std::move(_currentView));
}

// The old view is left before the new one is stored, so events from its deactivation are handled
// while it is still the current view. `view` must not be null.
void UiProxy::ShowInstead(Ref<IView> view) {
  LeaveCurrentView();
  _currentView = view;
  view->ToolManager().EventBus.EventPushed.Add(this,
                                               [this](const IEvent& e) { EventHandlers->EventBusOnEventPushed(e); });
}

// UpdateViewSize passes on only what has changed, so a new view must get the present size and work
// area here. Otherwise it would wait for the next resize.
void UiProxy::SetView(Ref<View2DBase> view) {
  ShowInstead(view);
  _uiAdapter.SetView(view);
  view->SetPixelSize(_viewPixelSize);
  view->SetWorkArea(_workArea);
}

// Unlike in SetView, the view has its size and work area before the adapter gets it.
void UiProxy::SetView3D(Ref<View3D> view) {
  ShowInstead(view);
  view->SetPixelSize(_viewPixelSize);
  view->SetWorkArea(_workArea);
  _uiAdapter.SetView3D(view);
}

void UiProxy::SetNavigationView(Ref<View2DBase> view) {
  // Here the new view is already the current one while the old one deactivates, the other way
  // round than in LeaveCurrentView.
  if (const auto previous = std::exchange(_currentNavigationView, view)) {
    previous->Deactivate();
    previous->ToolManager().EventBus.EventPushed.Remove(this);
    _replacedViews.push_back(previous);
  }
  view->SetShowGrid(false);
  _uiAdapter.SetNavigationView(view);  // the adapter calls UpdateViewSize, which may change _navigationViewPixelSize
  view->SetPixelSize(_navigationViewPixelSize);
  view->SetWorkArea({{0, 0}, _navigationViewPixelSize});
  view->ToolManager().EventBus.EventPushed.Add(
      this, [this](const IEvent& e) { EventHandlers->EventBusOnNavigationViewEventPushed(e); });
}

void UiProxy::SetAdditionalView(Ref<View2DBase> view) {
  _currentAdditionalView = view;
  _uiAdapter.SetAdditionalView(view);
}

void UiProxy::RunAndLog(Ref<InteractionCommand> command) {
  // Events are added only here, one at a time, so dropping one is enough: event 1001 pushes out
  // the first, and 1000 remain.
  if (_loggedEvents.size() == KeptEvents) _loggedEvents.pop_front();
  // Logged before it runs, so that an interaction that throws is in the log too.
  _loggedEvents.push_back({std::chrono::system_clock::now(), command});
  command->Run(_context);
}

std::optional<Float2> UiProxy::TryGetMouseEvent(InteractionCommand& command) {
  auto* mouseEvent = dynamic_cast<UMouseEventBase*>(&command);
  // Other interactions give an empty result and not (0, 0), which could be a real pixel.
  if (!mouseEvent) return {};
  return mouseEvent->UpdateMouseEvent(_context);
}

}  // namespace tessor
