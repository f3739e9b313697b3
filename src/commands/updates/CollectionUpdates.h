#pragma once
#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "utility/Ref.h"
#include "utility/WeakEvent.h"

namespace tessor {

// The changes of one kind of element. The Notify functions only queue a change; its event is raised at the end of the
// frame, once for each element.
template <class T>
struct ICollectionUpdates {
  virtual ~ICollectionUpdates() = default;
  virtual EventOut<const Ref<T>&>& Added() = 0;
  virtual EventOut<const Ref<T>&>& Invalidated() = 0;
  virtual EventOut<const Ref<T>&>& Removed() = 0;

  virtual void NotifyAdded(Ref<T> item) = 0;
  virtual void NotifyInvalidated(Ref<T> item) = 0;
  virtual void NotifyRemoved(Ref<T> item) = 0;
};

// Calls `handler` with each element that was added, changed or removed. Disposing the result ends this subscription.
template <class T, class Handler>
Ref<IDisposable> SubscribeToChanges(IWeakEventHandleOwner& owner, ICollectionUpdates<T>& updates, Handler handler) {
  return New<MultiDisposable>(std::vector{SubscribeTo(owner, updates.Added(), handler),
                                          SubscribeTo(owner, updates.Invalidated(), handler),
                                          SubscribeTo(owner, updates.Removed(), handler)});
}

// Queues the changes of one kind of element. Repeating a change moves its record to the end of the queue, so each
// element has at most one record of each type.
template <class T>
class CollectionUpdatesListener : public ICollectionUpdates<T> {
 public:
  enum class RecordType { Invalidate = 0, Removed = 1, Added = 2 };
  struct EventRecord {
    Ref<T> Item;
    RecordType Type;
  };

  EventOut<const Ref<T>&>& Added() override { return _added; }
  EventOut<const Ref<T>&>& Invalidated() override { return _invalidated; }
  EventOut<const Ref<T>&>& Removed() override { return _removed; }

  void NotifyAdded(Ref<T> item) override { Record(std::move(item), RecordType::Added); }
  void NotifyInvalidated(Ref<T> item) override { Record(std::move(item), RecordType::Invalidate); }
  void NotifyRemoved(Ref<T> item) override { Record(std::move(item), RecordType::Removed); }

  const std::deque<EventRecord>& Events() const { return _events; }
  void ClearEvents() { _events.clear(); }
  // For each invalidated item that `isUnneeded` accepts, drops the earlier of its Added and Invalidate records.
  template <class Predicate>
  void RemoveInvalidated(Predicate isUnneeded) {
    std::vector<Ref<T>> unneeded;
    for (const EventRecord& record : _events)
      if (record.Type == RecordType::Invalidate && isUnneeded(*record.Item)) unneeded.push_back(record.Item);
    for (const Ref<T>& item : unneeded)
      _events.erase(std::ranges::find_if(_events, [&](const EventRecord& record) {
        return record.Item == item && record.Type != RecordType::Removed;
      }));
  }

  // If a subscriber throws, the records not yet sent stay queued for the next call.
  void RaiseAndFlushEvents() {
    if (_isFlushing) throw InvalidOperationError("Changes are being reported already.");
    const Flushing flushing(_isFlushing);
    while (!_events.empty()) {
      const EventRecord record = std::move(_events.front());
      _events.pop_front();
      EventOf(record.Type).Send(record.Item);
    }
  }

 private:
  struct Flushing {
    explicit Flushing(bool& isFlushing) : IsFlushing(isFlushing) { IsFlushing = true; }
    ~Flushing() { IsFlushing = false; }
    bool& IsFlushing;
  };

  void Record(Ref<T> item, RecordType type) {
    if (!item) throw ArgumentNullError("item");
    if (_isFlushing) throw InvalidOperationError("Trying to add event while flushing!");
    std::erase_if(_events, [&](const EventRecord& record) { return record.Item == item && record.Type == type; });
    _events.push_back({std::move(item), type});
  }

  Event<const Ref<T>&>& EventOf(RecordType type) {
    if (type == RecordType::Added) return _added;
    return type == RecordType::Removed ? _removed : _invalidated;
  }

  Event<const Ref<T>&> _added, _invalidated, _removed;
  std::deque<EventRecord> _events;
  bool _isFlushing = false;
};

}  // namespace tessor
