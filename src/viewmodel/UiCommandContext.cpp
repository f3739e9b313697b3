/*
 * Gives interactions their way to the views, the undoable commands and the input listeners by
 * asking the framework and the UI state. Views are looked up anew at each call, so ask again after
 * a switch.
 */
#include "viewmodel/UiCommandContext.h"

#include "commands/core/CommandsManager.h"
#include "model/project/Framework.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "viewmodel/interactions/sidebrowser/SidebrowserPopulation.h"
#include "views/3d/View3D.h"
#include "views/base/View2DBase.h"

namespace tessor {

// The clipboard manager gets this context before CatalogueRequests is constructed, so its
// constructor must not use that member.
UiCommandContext::UiCommandContext(tessor::Framework& framework, tessor::UiState& state)
    : Framework(framework),
      UiState(state),
      Clipboard(std::make_unique<ClipboardManager>(*this)),
      CatalogueRequests(std::make_unique<tessor::CatalogueRequests>()) {}

// Defined here because the unique_ptr members need complete types to delete, and the header only
// declares them.
UiCommandContext::~UiCommandContext() = default;

CommandsManager& UiCommandContext::CommandsManager() const {
  if (const auto manager = As<tessor::CommandsManager>(Framework.CommandsAcceptor)) return *manager;
  throw InvalidCastError("Commands are accepted, but can't be undone.");
}

Ref<IView> UiCommandContext::CurrentView() const { return UiState.ActiveView(); }
Ref<View2DBase> UiCommandContext::CurrentView2D() const { return UiState.ActiveView2D(); }
Ref<View3D> UiCommandContext::CurrentView3D() const { return UiState.ActiveView3D(); }
Ref<View2DBase> UiCommandContext::CurrentNavigationView() const { return UiState.ActiveNavigationView(); }

IInputEventsListener& UiCommandContext::GetInputEventsListener(const Ref<IView>& view) const {
  // Null is refused first: it would equal a main or navigation view that isn't set, and then be
  // dereferenced.
  if (!view || (view != CurrentView() && view != CurrentNavigationView()))
    throw InvalidOperationError("Target view is not recognized!");
  return *view;
}

}  // namespace tessor
