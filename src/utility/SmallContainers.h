#pragma once
#include <algorithm>
#include <atomic>
#include <cstdint>
#include <deque>
#include <optional>
#include <random>
#include <string>
#include <utility>
#include <vector>

#include "utility/Errors.h"

// Small containers and counters of objects.
// Not used by the planner.
namespace tessor {

// Objects that wait to be used again, first in, first out.
template <class TItem>
class Pool {
 public:
  void Put(TItem item) { _items.push_back(std::move(item)); }
  std::optional<TItem> TryGet() {
    if (_items.empty()) return std::nullopt;
    std::optional<TItem> item = std::move(_items.front());
    _items.pop_front();
    return item;
  }
  void Clear() { _items.clear(); }

 private:
  std::deque<TItem> _items;
};

// Keeps the latest items, the oldest of them first.
template <class T>
class LimitedList {
 public:
  explicit LimitedList(int max) : _max(max) {
    if (max < 1) throw ArgumentOutOfRangeError("max");
  }
  void Put(T item) {
    if (Count() == _max) _items.pop_front();
    _items.push_back(std::move(item));
  }
  int Count() const { return int(_items.size()); }
  auto begin() const { return _items.begin(); }
  auto end() const { return _items.end(); }

 private:
  int _max;
  std::deque<T> _items;
};

// Hands out its items in a random order, which is the same in each run.
template <class T>
class RandomBox {
 public:
  void Put(T item) { _items.push_back(std::move(item)); }
  T Take() {
    if (IsEmpty()) throw ArgumentOutOfRangeError("index", "The box is empty.");
    const auto index = std::uniform_int_distribution<std::size_t>(0, _items.size() - 1)(_random);
    T item = std::move(_items[index]);
    _items.erase(_items.begin() + std::ptrdiff_t(index));
    return item;
  }
  bool IsEmpty() const { return _items.empty(); }

 private:
  std::mt19937 _random{42};
  std::vector<T> _items;
};

// Counts for each place in the code how many objects it has made, to find where they come from. Each T has its own
// counts.
template <class T>
class BirthControl {
 public:
  // The builtins stand for std::source_location, which clang 14, and so its clang-tidy, doesn't have.
  explicit BirthControl(const char* function = __builtin_FUNCTION(), const char* file = __builtin_FILE(),
                        int line = __builtin_LINE()) {
    const std::string text = std::string(function) + " (" + file + ":" + std::to_string(line) + ")";
    const auto known =
        std::find_if(BirthBook.begin(), BirthBook.end(), [&](auto& entry) { return entry.Place == text; });
    if (known == BirthBook.end()) {
      BirthBook.push_back({text, 1});
    } else {
      ++known->Count;
    }
  }

  // The places with their counts, the busiest first.
  static std::string Data() {
    auto entries = BirthBook;
    std::stable_sort(entries.begin(), entries.end(), [](auto& a, auto& b) { return a.Count > b.Count; });
    std::string text;
    for (const auto& entry : entries)
      text += (text.empty() ? "" : "\n\n") + std::to_string(entry.Count) + ": " + entry.Place;
    return text;
  }

 private:
  struct Entry {
    std::string Place;
    int Count;
  };
  inline static std::vector<Entry> BirthBook;
};

// A serial number among those of the same T, from 1.
template <class T>
class Id {
 public:
  const std::int64_t Value = ++_current;
  std::string ToString() const { return std::to_string(Value); }

 private:
  inline static std::atomic<std::int64_t> _current = 0;
};

}  // namespace tessor
