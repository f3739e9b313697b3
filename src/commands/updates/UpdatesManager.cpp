/*
 * Collects the change events queued in the listeners and, once changes are committed, has
 * UpdateRoom rebuild what depends on them before the events go out. UpdateConnectorsAndRaiseEvents
 * drives this: it merges the queued objects into _touched, RebuildRoom takes that set and queues
 * events for whatever else changed, and RaiseEvents sends them. While changes aren't committed,
 * events are still sent, but _touched keeps growing until a rebuild. Invalidating the room drops
 * the events of single elements in favour of one for the room.
 */
#include "commands/updates/UpdatesManager.h"

#include "commands/updates/UpdateSafely.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Indicators.h"
#include "model/room/Bindings.h"

namespace tessor {

namespace {

// Sends the event if it is due. The flag is cleared afterwards, so a subscriber that requests the same event again is
// ignored; otherwise it would be sent in every frame.
void SendAndClear(Event<>& event, bool& isDue) {
  if (!isDue) return;
  // Clearing in a destructor also covers a subscriber that throws.
  struct Clearing {
    ~Clearing() { IsDue = false; }
    bool& IsDue;
  } const clearing{isDue};
  event.Send();
}

template <class T>
bool TryInvalidate(ICollectionUpdates<T>& updates, const Ref<ModelObject>& object) {
  const Ref<T> item = As<T>(object);
  if (item) updates.NotifyInvalidated(item);
  return bool(item);
}

}  // namespace

UpdatesManager::UpdatesManager() = default;
UpdatesManager::~UpdatesManager() = default;

void UpdatesManager::InvalidateObject(const Ref<ModelObject>& object) {
  // The chain stops at the first kind that fits. A SurfaceGroupIdentifier is accepted without
  // queuing an event.
  const bool isKnown =
      TryInvalidate(Wall(), object) || TryInvalidate(Mural(), object) || TryInvalidate(Aperture(), object) ||
      TryInvalidate(ConstructionFace(), object) || TryInvalidate(Floor(), object) || TryInvalidate(Ceiling(), object) ||
      TryInvalidate(RoofBevel(), object) || TryInvalidate(RoomObject(), object) || As<SurfaceGroupIdentifier>(object);
  if (!isKnown) throw NotImplementedError();
}

void UpdatesManager::InvalidateRoom() {
  // ClearEvents drops the queued changes, so the changed elements are first noted in _touched: the elements that are
  // bound to them must still be moved along.
  _touched.AddAll(GetPendingObjects());
  _touched.IsWholeRoom = true;
  ClearEvents();
  _roomInvalidated = true;
}

void UpdatesManager::InvalidateRoomImmidiate() {
  InvalidateRoom();
  // Subscribers hear of it before the rebuild. _touched still asks for the whole room, so the next
  // update with committed changes rebuilds it.
  SendAndClear(_roomInvalidatedEvent, _roomInvalidated);
}

void UpdatesManager::ExecuteOnceOnFrameEnd(std::function<void()> frameEndAction) {
  _frameEndActions.push_back(std::move(frameEndAction));
}

void UpdatesManager::FrameEnd() {
  while (!_frameEndActions.empty()) {
    // Taken out of the queue before it runs: an action may queue another, which then runs in this
    // same call.
    const auto action = std::move(_frameEndActions.front());
    _frameEndActions.pop_front();
    action();
  }
}

void UpdatesManager::UpdateConnectorsAndRaiseEvents(tessor::Room& room) {
  const TouchedObjects pending = GetPendingObjects();
  _touched.AddAll(pending);
  if (_changesCommited && !_touched.IsEmpty()) UpdateSafely(room, [&] { RebuildRoom(room, pending.Objects); });
  RaiseEvents();
}

void UpdatesManager::RebuildRoom(tessor::Room& room, const ObjectSet& pending) {
  // Emptied before the update, so if UpdateRoom throws, the same objects aren't tried again at the
  // next call.
  const TouchedObjects touched = std::exchange(_touched, {});
  const std::vector<Ref<ModelObject>> changed = UpdateRoom(room, touched);
  if (_roomInvalidated) return ClearEvents();

  ObjectSet elements;
  elements.AddAll(changed);
  Listener<tessor::ConstructionFace>().RemoveInvalidated([&](const tessor::ConstructionFace& face) {
    const Ref<ModelObject> element = ConstructionFaceExtensions::GetRoomElementTopLevelParent(face);
    return element && elements.Contains(*element);  // the element's own event covers all its faces
  });
  // Pending objects had their events queued before the update, so only what UpdateRoom found in
  // addition needs one.
  for (const Ref<ModelObject>& object : changed)
    if (!pending.Contains(*object)) InvalidateObject(object);
}

TouchedObjects UpdatesManager::GetPendingObjects() {
  TouchedObjects pending;
  ForEachListener([&]<class T>(const CollectionUpdatesListener<T>& listener) {
    for (const auto& event : listener.Events()) {
      pending.Objects.Add(event.Item);
      if (event.Type == CollectionUpdatesListener<T>::RecordType::Added) pending.Added.Add(event.Item);
    }
  });
  return pending;
}

void UpdatesManager::ClearEvents() {
  ForEachListener([](auto& listener) { listener.ClearEvents(); });
}

void UpdatesManager::RaiseEvents() {
  _roomChanged |= _roomInvalidated;
  ForEachListener([this](auto& listener) {
    // Read before the flush, since the queue tells whether anything changed.
    _roomChanged |= !listener.Events().empty();
    listener.RaiseAndFlushEvents();
  });
  if (const auto toolSwap = std::exchange(_toolSwap, {})) toolSwap();
  SendAndClear(_roomInvalidatedEvent, _roomInvalidated);
  SendAndClear(_roomChangedEvent, _roomChanged);
  SendAndClear(_changeSelectionEvent, _selectionChanged);
}

}  // namespace tessor
