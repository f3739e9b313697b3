#include "views/SelectionManager.h"

#include "commands/updates/UpdatesManager.h"
#include "model/elements/SurfaceRegion.h"
#include "model/services/OrvLogger.h"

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
// Subscribers that never agree must not stop the planner.
void SelectionManager::Announce() {
  constexpr int mostChanges = 10;
  for (int i = 0; i < mostChanges; ++i) {
    const Ref<IPickableItem> announced = _selection;
    _selectionChanged.Send();
    if (_selection == announced) return;
  }
  OrvLogger::Error("The selection changes each time it is announced.");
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
