#pragma once
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "utility/Ref.h"

// Puts items in the order of their dependencies.
// Not used by the planner.
namespace tessor {

template <class T>
struct IWithDependencies {
  virtual ~IWithDependencies() = default;
  // The items that this one depends on.
  virtual std::vector<Ref<T>> GetDependees() const = 0;
};

// Orders items, and all that they depend on, after their dependees.
template <class T>
class Dag {
 public:
  // Raises an InvalidOperationError if items depend on each other in a circle.
  explicit Dag(const std::vector<Ref<T>>& items) {
    const auto all = Reachable(items);
    Items dependees;
    for (const auto& item : items)
      for (const auto& dependee : item->GetDependees()) dependees.insert(dependee);

    Progress progress;
    for (const auto& item : all)
      if (!dependees.contains(item)) AddAfterDependees(item, progress);
    // Ordering starts from the items that nothing depends on, so an item is missing only if there is a dependency
    // cycle.
    if (_ordered.size() != all.size()) ThrowCircle();
  }

  std::vector<Ref<T>> EnumerateDependeesToDependers() const { return _ordered; }

 private:
  using Items = std::unordered_set<Ref<T>>;
  using Progress = std::unordered_map<Ref<T>, bool>;  // the visited items; true once an item is in _ordered

  // The items and all that they depend on, depth first, each where it is first met.
  static std::vector<Ref<T>> Reachable(const std::vector<Ref<T>>& items) {
    std::vector<Ref<T>> reachable, open(items.rbegin(), items.rend());
    Items met;
    while (!open.empty()) {
      const Ref<T> item = open.back();
      open.pop_back();
      if (!met.insert(item).second) continue;
      reachable.push_back(item);
      const auto dependees = item->GetDependees();
      open.insert(open.end(), dependees.rbegin(), dependees.rend());
    }
    return reachable;
  }

  void AddAfterDependees(const Ref<T>& item, Progress& progress) {
    const auto [entry, isNew] = progress.try_emplace(item, false);
    if (!isNew) {
      if (!entry->second) ThrowCircle();
      return;
    }
    for (const auto& dependee : item->GetDependees()) AddAfterDependees(dependee, progress);
    _ordered.push_back(item);
    progress[item] = true;
  }

  [[noreturn]] static void ThrowCircle() { throw InvalidOperationError("Items depend on each other in a circle."); }

  std::vector<Ref<T>> _ordered;
};

}  // namespace tessor
