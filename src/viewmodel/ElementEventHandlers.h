#pragma once
#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "utility/EventBus.h"
#include "viewmodel/ElementKinds.h"

namespace tessor {

// Updates the panels and tools when elements of one kind are selected, changed, placed or removed.
class ElementEventHandlers : public IWeakEventHandleOwner {
 public:
  WeakEventHandle& Handle() override { return _handle; }
  virtual void OnEvent(const IEvent& e) = 0;  // an event from the main view's event bus

 protected:
  explicit ElementEventHandlers(UiCommandContext& context) : Context(context), State(context.UiState) {}
  UiCommandContext& Context;
  UiState& State;

 private:
  WeakEventHandle _handle;
};

template <class T>
class ElementHandlers : public ElementEventHandlers {
 public:
  explicit ElementHandlers(UiCommandContext& context) : ElementEventHandlers(context) {
    SubscribeTo(*this, Context.Framework.UpdatesManager->RoomChanged(), [this] {
      const Ref<T> item = Selection();
      if (item && RoomExtensions::Contains(Context.Framework.Room(), *item)) Refresh(*item);
    });
    SubscribeTo(*this, Context.Framework.SelectionManager->SelectionChanged(), [this] {
      const Ref<T> item = Selection();
      if (!item) return OnNoneSelected();
      State.Misc.*KindOf<T>.LastSelected = item;
      OnSelected(item);
      Refresh(*item);
    });
  }

 protected:
  Ref<T> Selection() const { return Context.Framework.SelectionManager->template GetSelection<T>(); }

  virtual void OnSelected(const Ref<T>& item) = 0;
  virtual void OnNoneSelected() = 0;
  virtual void Refresh(const T& item) = 0;  // shows the item's values in the right panel
};

// One handler for each kind of element. Events reach the handlers in the order of the list.
std::vector<std::unique_ptr<ElementEventHandlers>> MakeElementEventHandlers(UiCommandContext& context);

}  // namespace tessor
