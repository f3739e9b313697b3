#pragma once
#include <string>
#include <type_traits>

#include "utility/NumberText.h"

namespace tessor {

// Two values that belong together. A Tuple has no operator==: compare Item1 and Item2 yourself.
template <class T1, class T2>
struct Tuple {
  T1 Item1{};
  T2 Item2{};
};

template <class T>
using Pair = Tuple<T, T>;

// Not used by the planner:
template <class TKey, class TValue>
struct KeyValuePair {
  TKey Key{};
  TValue Value{};

  // "Key: 3 Value: tile". An empty reference or optional has no text.
  std::string ToString() const { return "Key: " + TextOf(Key) + " Value: " + TextOf(Value); }

 private:
  template <class T>
  static std::string TextOf(const T& item) {
    if constexpr (std::is_convertible_v<T, std::string>) {
      return item;
    } else if constexpr (std::is_integral_v<T>) {
      return std::to_string(item);
    } else if constexpr (std::is_floating_point_v<T>) {
      return NumberText::Shortest(item);
    } else if constexpr (requires { *item; }) {
      return item ? TextOf(*item) : "";
    } else {
      return item.ToString();
    }
  }
};

}  // namespace tessor
