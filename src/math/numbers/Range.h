#pragma once
#include <algorithm>

namespace tessor {

// A minimum and a maximum, stored as given.
template <class T>
struct Range {
  T Min{}, Max{};

  T GetNearest(T value) const { return std::max(Min, std::min(value, Max)); }
  bool operator==(const Range&) const = default;
};

}  // namespace tessor
