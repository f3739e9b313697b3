#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "math/primitives/BoundingBoxN.h"
#include "model/project/Framework.h"
#include "viewmodel/InteractionCommand.h"
#include "viewmodel/PanelActions.h"
#include "viewmodel/PanelProperties.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"

namespace tessor {

class CommandsManager;
class UiProxyEventHandlers;
class UpdatesManager;
struct IResourceFetcher;

// The planner as its front end sees it: views to show, actions to call, values and events for the panels. It is driven
// once a frame: FrameStart, UpdateViewSize, FrameEnd.
class UiProxy {
 public:
  UiProxy(std::string_view softwareId, IUiAdapter& uiAdapter, PlannerServices services,
          Ref<IResourceFetcher> fetcher = {}, Ref<IPluginManager> pluginManager = {}, Ref<ITimeProvider> clock = {});
  ~UiProxy();
  UiProxy(const UiProxy&) = delete;
  UiProxy& operator=(const UiProxy&) = delete;

  // Members are constructed in the order of declaration, and each may use those above it.
  UiProxyWeakEvents WeakEvents;

 private:
  IUiAdapter& _uiAdapter;
  const Ref<UpdatesManager> _updatesManager;
  const Ref<CommandsManager> _commandsManager;

 public:
  tessor::Framework Framework;

 private:
  UiState _state;
  UiCommandContext _context;

 public:
  UiProxyActions Actions;
  UiProxyProperties Properties;
  const std::unique_ptr<UiProxyEventHandlers> EventHandlers;

  Ref<IView> CurrentView() const { return _currentView; }
  Ref<View2DBase> CurrentView2D() const;
  Ref<View2DBase> CurrentNavigationView() const { return _currentNavigationView; }
  IUiAdapter& GetUiAdapter() const { return _uiAdapter; }

  void FrameStart();
  // All sizes are in pixels. The work area is the part of the view that no panel covers.
  void UpdateViewSize(Float2 size, const BoundingBoxN<Float2>& workArea, Float2 navigationViewSize);
  void FrameEnd();

  // Logs the interaction, then runs it.
  void RunAndLog(Ref<InteractionCommand> command);

  // Not used by the planner:
  Ref<tessor::Document> Document() const { return Framework.Document; }
  // The last thousand interactions that RunAndLog has logged.
  const std::deque<InteractionEvent>& GetExecutedEvents() const { return _loggedEvents; }
  void ClearLoggedEvents() { _loggedEvents.clear(); }
  // For replaying a mouse interaction: projects its recorded room position into the current view and returns that
  // pixel. Returns nothing for other interactions.
  std::optional<Float2> TryGetMouseEvent(InteractionCommand& command);

 private:
  friend class UiState;  // decides which view is shown
  void SetView(Ref<View2DBase> view);
  void SetView3D(Ref<View3D> view);
  void SetNavigationView(Ref<View2DBase> view);
  void SetAdditionalView(Ref<View2DBase> view);
  void ShowInstead(Ref<IView> view);
  void LeaveCurrentView();
  // Only what is in the room, and is shown if it is a region, stays selected.
  void KeepSelectionInRoom();
  bool IsShapelessInRegionTab() const;  // the selection, if it covers a whole face
  void UpdateUiState();

  std::deque<InteractionEvent> _loggedEvents;
  Float2 _viewPixelSize, _navigationViewPixelSize;
  BoundingBoxN<Float2> _workArea;

  // The views are declared last so that they are destroyed first. A replaced view may still be on the call stack, so
  // _replacedViews keeps it alive until the next frame.
  std::vector<Ref<IView>> _replacedViews;
  Ref<IView> _currentView;
  Ref<View2DBase> _currentNavigationView, _currentAdditionalView;
  WeakEventHandle _handle;
};

}  // namespace tessor
