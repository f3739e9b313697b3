#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace tessor {

// Callbacks that are called in the order in which they were added. Each is registered under the address of its owner,
// which must remove it before the owner is destroyed. Listeners may be added and removed during Send: a new one is
// first called the next time, a removed one is not called any more.
template <class... Args>
class Listeners {
 public:
  using Listener = std::function<void(Args...)>;

  Listeners() = default;
  Listeners(const Listeners&) = delete;
  Listeners& operator=(const Listeners&) = delete;

  void Add(const void* owner, Listener listener) {
    _entries.push_back(std::make_shared<Entry>(owner, std::move(listener)));
  }

  void Remove(const void* owner) {
    std::erase_if(_entries, [owner](const auto& entry) {
      if (entry->Owner != owner) return false;
      entry->IsRemoved = true;
      return true;
    });
  }

  bool IsEmpty() const { return _entries.empty(); }

  void Send(Args... args) const {
    if (_entries.empty()) return;
    const auto entries = _entries;
    for (const auto& entry : entries)
      if (!entry->IsRemoved) entry->Call(args...);
  }

 private:
  struct Entry {
    Entry(const void* owner, Listener call) : Owner(owner), Call(std::move(call)) {}
    const void* Owner;
    Listener Call;
    bool IsRemoved = false;
  };
  std::vector<std::shared_ptr<Entry>> _entries;
};

}  // namespace tessor
