#pragma once
#include <memory>
#include <vector>

#include "utility/EventBus.h"
#include "utility/Ref.h"
#include "utility/WeakEvent.h"

namespace tessor {

class ElementEventHandlers;
class UiCommandContext;
struct ICatalogService;
struct IPreviewableMetadata;

// Keeps the panels in step with what is selected, with its values and with the tools of the views.
class UiProxyEventHandlers : public IWeakEventHandleOwner {
 public:
  explicit UiProxyEventHandlers(UiCommandContext& context);
  ~UiProxyEventHandlers() override;
  WeakEventHandle& Handle() override { return _handle; }

  void EventBusOnEventPushed(const IEvent& e);  // an event from the main view's event bus
  void EventBusOnNavigationViewEventPushed(const IEvent& e);

  // Shows an item's metadata in the right panel, and its preview picture once that has loaded.
  static void ShowItemPreview(UiCommandContext& context, const Ref<ICatalogService>& service,
                              const Ref<const IPreviewableMetadata>& metadata);

 private:
  void ViewChanged();
  void ShownWallChanged();
  void FollowCamera();
  void SelectionChanged();

  // Not used by the planner:
  void SetEditToolOfSelection();

  UiCommandContext& _context;
  WeakEventHandle _handle;
  WeakEventHandle _viewHandle;  // subscriptions to the current view; dropped when the view changes
  std::vector<std::unique_ptr<ElementEventHandlers>> _eventHandlers;
};

}  // namespace tessor
