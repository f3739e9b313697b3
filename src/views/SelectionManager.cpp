#include "views/SelectionManager.h"

#include "commands/updates/UpdatesManager.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

namespace {

template <class... T>
bool IsAny(const Ref<IPickableItem>& item) {
  return (As<T>(item) || ...);
}

}  // namespace

SelectionManager::SelectionManager(IUpdatesManager& updatesManager) : _updatesManager(updatesManager) {
  SubscribeTo(*this, updatesManager.ChangeSelection(), [this] { Announce(); });
}

// A subscriber may select something else, which the updates manager doesn't announce while it still sends this event.
void SelectionManager::Announce() {
  Ref<IPickableItem> announced;
  do {
    announced = _selection;
    _selectionChanged.Send();
  } while (_selection != announced);
}

void SelectionManager::QueueForSelection(Ref<IPickableItem> item) {
  if (item == _selection || !IsAny<Aperture, Mural, Wall, RoofBevel, RoomObject, SurfaceRegion>(item)) return;
  _selection = std::move(item);
  _updatesManager.SelectionChanged();
}

void SelectionManager::QueueForDeselect() {
  _selection = {};
  _updatesManager.SelectionChanged();
}

}  // namespace tessor
