/*
 * Collects what changed and tells the listeners in one pass. Notices for single elements wait in
 * the listeners, while the whole room, the selection and the tool change each have one pending
 * slot here, so repeated requests fall together. RaiseEvents empties all of these in a fixed
 * order. The actions for the end of the frame have a queue of their own, which only FrameEnd runs.
 */
#include "commands/UpdatesManager.h"

#include "model/Bindings.h"
#include "model/FloorAndCeiling.h"
#include "model/Indicators.h"

namespace tessor {

namespace {

// An event that asks for itself again isn't heard: that would never end.
void SendAndClear(Event<>& event, bool& isDue) {
  if (!isDue) return;
  // The flag is reset after Send by a destructor, so that it is reset even when a handler throws.
  // Until then it stays set, and a request that a handler makes meanwhile is wiped with it.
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

// The first type that fits takes the notice and ends the chain. A SurfaceGroupIdentifier is
// accepted without any notice; whatever fits no type raises the error.
void UpdatesManager::InvalidateObject(const Ref<ModelObject>& object) {
  const bool isKnown = TryInvalidate(Wall(), object) || TryInvalidate(Mural(), object) ||
                       TryInvalidate(Aperture(), object) || TryInvalidate(ConstructionFace(), object) ||
                       TryInvalidate(Floor(), object) || TryInvalidate(Ceiling(), object) ||
                       TryInvalidate(RoofBevel(), object) || TryInvalidate(RoomObject(), object) ||
                       As<SurfaceGroupIdentifier>(object);
  if (!isKnown) throw NotImplementedError();
}

void UpdatesManager::InvalidateRoom() {
  // Notices for single elements are dropped, since the whole room is rebuilt anyway. Those that
  // come after this call are kept as usual.
  ClearEvents();
  _roomInvalidated = true;
}

void UpdatesManager::InvalidateRoomImmidiate() {
  InvalidateRoom();
  // This also resets the flag, so RaiseEvents doesn't send the same event a second time.
  SendAndClear(_roomInvalidatedEvent, _roomInvalidated);
}

void UpdatesManager::ExecuteOnceOnFrameEnd(std::function<void()> frameEndAction) {
  _frameEndActions.push_back(std::move(frameEndAction));
}

void UpdatesManager::FrameEnd() {
  while (!_frameEndActions.empty()) {
    // The action leaves the queue before it runs, so it may add further ones. These still run in
    // this loop, which means that an action that keeps adding itself would never let it end.
    const auto action = std::move(_frameEndActions.front());
    _frameEndActions.pop_front();
    action();
  }
}

void UpdatesManager::UpdateConnectorsAndRaiseEvents(tessor::Room&) { RaiseEvents(); }

void UpdatesManager::ClearEvents() {
  ForEachListener([](auto& listener) { listener.ClearEvents(); });
}

void UpdatesManager::RaiseEvents() {
  ForEachListener([](auto& listener) { listener.RaiseAndFlushEvents(); });
  // The slot is emptied before the call, so a swap requested by the swap itself is kept for the
  // next pass.
  if (const auto toolSwap = std::exchange(_toolSwap, {})) toolSwap();
  SendAndClear(_roomInvalidatedEvent, _roomInvalidated);
  SendAndClear(_changeSelectionEvent, _selectionChanged);
}

}  // namespace tessor
