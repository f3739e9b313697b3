#pragma once
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"

namespace tessor {

struct IUpdatesManager;

class SelectionManager : public ISelectionManager, public IWeakEventHandleOwner {
 public:
  explicit SelectionManager(IUpdatesManager& updatesManager);

  Ref<IPickableItem> Selection() const override { return _selection; }
  EventOut<>& SelectionChanged() override { return _selectionChanged; }
  void QueueForSelection(Ref<IPickableItem> item) override;
  void QueueForDeselect() override;
  WeakEventHandle& Handle() override { return _handle; }

 private:
  void Announce();

  IUpdatesManager& _updatesManager;
  Ref<IPickableItem> _selection;
  Event<> _selectionChanged;
  WeakEventHandle _handle;
};

// Not used by the planner:
namespace SelectionManagerExtensions {

// The selection if it is a T, else the nearest T that it is bound to, or null. A selected window gives its wall.
template <class T>
Ref<T> GetBoundSelection(const ISelectionManager& selectionManager, const Room& room) {
  const auto selection = selectionManager.Selection();
  if (!selection) return {};
  if (const auto typed = As<T>(selection)) return typed;
  return BindingExtensions::GetParentOfType<T>(*selection, room);
}

// Like `GetBoundSelection`, but looks no further than the direct parent of the selection.
template <class T>
Ref<T> GetBoundSelectionDirect(const ISelectionManager& selectionManager, const Room& room) {
  const auto selection = selectionManager.Selection();
  if (!selection) return {};
  if (const auto typed = As<T>(selection)) return typed;
  const auto binding = BindingExtensions::TryGetParentBinding(*selection, room);
  return binding ? As<T>(binding->Parent->DataModelParent()) : Ref<T>();
}

}  // namespace SelectionManagerExtensions

}  // namespace tessor
