#pragma once
#include <cstdint>
#include <functional>
#include <unordered_set>
#include <utility>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

template <class T>
using ChangeNotificationListener = std::function<void(T& sender)>;

// An item that tells when it changes. Each listener is registered under the address of its owner, as in `Listeners`.
template <class T>
struct ITrackable {
  virtual ~ITrackable() = default;
  virtual std::int64_t Id() const = 0;
  virtual void AddChanged(const void* owner, ChangeNotificationListener<T> listener) = 0;
  virtual void RemoveChanged(const void* owner) = 0;
};

// Turns the items that exist now, given once a frame, into those added, changed and removed since the last time.
template <class T>
class ChangeTracker {
 public:
  using Items = std::vector<Ref<T>>;

  struct UpdateInfo {
    Items AddedItems, ChangedItems;  // in the order of the new items
    Items RemovedItems;              // in the order they had before
  };

  ChangeTracker() = default;
  ChangeTracker(const ChangeTracker&) = delete;
  ChangeTracker& operator=(const ChangeTracker&) = delete;
  ~ChangeTracker() { Reset(); }

  // Calls `update` with the differences since the last call. `update` must not change the items: an item that reports a
  // change meanwhile raises an error. When `update` fails, the next call reports the same differences again.
  void Update(Items newItems, const std::function<void(const UpdateInfo&)>& update) {
    // Most frames bring the same items as the frame before. Comparing the two lists then spares a look-up for each of
    // thousands of items.
    const bool sameItems = newItems == _items;
    auto tracked = sameItems ? Tracked() : DistinctItems(newItems);
    UpdateInfo info;
    for (const auto& item : newItems) {
      if (!sameItems && !_tracked.contains(item.get())) {
        info.AddedItems.push_back(item);
      } else if (!_changed.empty() && _changed.contains(item.get())) {
        info.ChangedItems.push_back(item);
      }
    }
    if (!sameItems) {
      for (const auto& item : _items)
        if (!tracked.contains(item.get())) info.RemovedItems.push_back(item);
    }

    HandOut(info, update);
    _changed.clear();
    if (sameItems) return;
    _items = std::move(newItems);
    _tracked = std::move(tracked);
  }

  // Forgets all items: the next update reports every one as added.
  void Reset() {
    StopListening(_items);
    _items.clear();
    _tracked.clear();
    _changed.clear();
  }

 private:
  using Tracked = std::unordered_set<const T*>;

  static Tracked DistinctItems(const Items& items) {
    Tracked distinct(items.size());
    for (const auto& item : items)
      if (!item || !distinct.insert(item.get()).second) throw InvalidOperationError("shape found multiple times");
    return distinct;
  }

  void HandOut(const UpdateInfo& info, const std::function<void(const UpdateInfo&)>& update) {
    Listen(info.AddedItems);
    StopListening(info.RemovedItems);
    _isHandingOut = true;
    try {
      update(info);
    } catch (...) {
      _isHandingOut = false;
      StopListening(info.AddedItems);
      Listen(info.RemovedItems);
      throw;
    }
    _isHandingOut = false;
  }

  void Listen(const Items& items) {
    for (const auto& item : items) item->AddChanged(this, [this](T& shape) { OnShapeChanged(shape); });
  }
  void StopListening(const Items& items) {
    for (const auto& item : items) item->RemoveChanged(this);
  }

  void OnShapeChanged(const T& shape) {
    if (_isHandingOut) throw InvalidOperationError("A shape changed while the changes were handed out.");
    _changed.insert(&shape);
  }

  Items _items;
  Tracked _tracked;  // the items of _items, as a set
  Tracked _changed;  // the tracked items that reported a change
  bool _isHandingOut = false;
};

}  // namespace tessor
