#pragma once

namespace tessor {

// A minimum and a maximum, stored as given.
template <class T>
struct Range {
  T Min{}, Max{};
  bool operator==(const Range&) const = default;
};

}  // namespace tessor
