#pragma once
#include <memory>

#include "utility/Ref.h"

namespace tessor {

class CatalogueRequests;
class ClipboardManager;
class CommandsManager;
class Framework;
class IView;
class UiState;
class View2DBase;
class View3D;
struct IInputEventsListener;

// The context that every InteractionCommand runs in: the planner's framework, the UI state and the clipboard.
class UiCommandContext {
 public:
  UiCommandContext(tessor::Framework& framework, tessor::UiState& state);
  ~UiCommandContext();
  UiCommandContext(const UiCommandContext&) = delete;
  UiCommandContext& operator=(const UiCommandContext&) = delete;

  tessor::Framework& Framework;
  tessor::UiState& UiState;
  const std::unique_ptr<ClipboardManager> Clipboard;
  const std::unique_ptr<tessor::CatalogueRequests> CatalogueRequests;  // the side browser's pending requests

  tessor::CommandsManager& CommandsManager() const;
  Ref<IView> CurrentView() const;
  Ref<View2DBase> CurrentView2D() const;  // null unless the main view is 2D
  Ref<View3D> CurrentView3D() const;      // null unless the main view is 3D
  Ref<View2DBase> CurrentNavigationView() const;

  // The input listener of `view`. Raises an InvalidOperationError unless `view` is the current main or navigation view.
  IInputEventsListener& GetInputEventsListener(const Ref<IView>& view) const;
};

}  // namespace tessor
