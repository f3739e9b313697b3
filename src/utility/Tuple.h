#pragma once

namespace tessor {

// Two values that belong together. They have no equality of their own: compare what is meant.
template <class T1, class T2>
struct Tuple {
  T1 Item1{};
  T2 Item2{};
};

template <class T>
using Pair = Tuple<T, T>;

template <class TKey, class TValue>
struct KeyValuePair {
  TKey Key{};
  TValue Value{};
};

}  // namespace tessor
