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

// What every command of the user interface is given.
class UiCommandContext {
 public:
  UiCommandContext(tessor::Framework& framework, tessor::UiState& state);
  ~UiCommandContext();
  UiCommandContext(const UiCommandContext&) = delete;
  UiCommandContext& operator=(const UiCommandContext&) = delete;

  tessor::Framework& Framework;
  tessor::UiState& UiState;
  const std::unique_ptr<ClipboardManager> Clipboard;
  const std::unique_ptr<tessor::CatalogueRequests> CatalogueRequests;  // of the side browser

  tessor::CommandsManager& CommandsManager() const;
  Ref<IView> CurrentView() const;
  Ref<View2DBase> CurrentView2D() const;  // or none
  Ref<View3D> CurrentView3D() const;      // or none
  Ref<View2DBase> CurrentNavigationView() const;

  // The main or the navigation view, if it is this very one. Raises an InvalidOperationError otherwise.
  IInputEventsListener& GetInputEventsListener(const Ref<IView>& view) const;
};

}  // namespace tessor
