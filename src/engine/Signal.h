#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/Log.h"

namespace tessor::engine {

// A list of callbacks. While it is raised, callbacks may add, remove and clear, or destroy the signal's owner: those
// removed meanwhile are not called any more, those added wait for the next time.
template <class... Args>
class Signal {
 public:
  Signal() = default;
  Signal(const Signal&) = delete;
  Signal& operator=(const Signal&) = delete;
  ~Signal() { Clear(); }

  int Add(std::function<void(Args...)> callback) {
    _entries.push_back(std::make_shared<Entry>(Entry{++_lastId, std::move(callback)}));
    return _lastId;
  }

  void Remove(int id) {
    std::erase_if(_entries, [id](const std::shared_ptr<Entry>& entry) {
      if (entry->Id != id) return false;
      entry->Removed = true;
      return true;
    });
  }

  void Clear() {
    for (const auto& entry : _entries) entry->Removed = true;
    _entries.clear();
  }

  bool Empty() const { return _entries.empty(); }

  // Calls the callbacks in the order in which they were added. An error in one is logged, and the next is called.
  void Raise(Args... arguments) {
    const std::vector<std::shared_ptr<Entry>> entries = _entries;
    for (const auto& entry : entries) {
      if (!entry->Removed) Guard([&] { entry->Callback(arguments...); });
    }
  }

 private:
  struct Entry {
    int Id;
    std::function<void(Args...)> Callback;
    bool Removed = false;
  };

  std::vector<std::shared_ptr<Entry>> _entries;
  int _lastId = 0;
};

}  // namespace tessor::engine
