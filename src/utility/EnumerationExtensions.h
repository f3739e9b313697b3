#pragma once
#include <type_traits>

namespace tessor {

// Whether every bit of `value` is set in `flags`, which is always so for a value of 0.
template <class T>
requires std::is_enum_v<T>
constexpr bool Has(T flags, std::type_identity_t<T> value) {
  using Bits = std::underlying_type_t<T>;
  return (Bits(flags) & Bits(value)) == Bits(value);
}

}  // namespace tessor
