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

  void EventBusOnEventPushed(const IEvent& e);  // of the main view
  void EventBusOnNavigationViewEventPushed(const IEvent& e);

  // What the right panel says of an item, and its picture.
  static void ShowItemPreview(UiCommandContext& context, const Ref<ICatalogService>& service,
                              const Ref<const IPreviewableMetadata>& metadata);

 private:
  void ViewChanged();
  void ShownWallChanged();
  void FollowCamera();
  void SelectionChanged();

  UiCommandContext& _context;
  WeakEventHandle _handle;
  WeakEventHandle _viewHandle;  // ends with the current view
  std::vector<std::unique_ptr<ElementEventHandlers>> _eventHandlers;
};

}  // namespace tessor
