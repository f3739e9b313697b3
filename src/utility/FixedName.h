#pragma once
#include <cstddef>
#include <string_view>

namespace tessor {

// A text as a template argument, so that types which differ only in their name are one line each:
//   template <FixedName Name> struct MarkerTag : IShapeTag {};
//   using GridTag = MarkerTag<"GridTag">;
template <std::size_t Size>
struct FixedName {
  consteval FixedName(const char (&text)[Size]) {
    for (std::size_t i = 0; i < Size; ++i) Text[i] = text[i];
  }
  constexpr std::string_view View() const { return {Text, Size - 1}; }
  constexpr operator std::string_view() const { return View(); }

  char Text[Size]{};
};

}  // namespace tessor
