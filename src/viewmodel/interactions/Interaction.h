#pragma once
#include <concepts>
#include <tuple>
#include <type_traits>
#include <utility>

#include "utility/FixedName.h"
#include "viewmodel/InteractionCommand.h"
#include "viewmodel/interactions/RecordedValues.h"

namespace tessor {

template <auto Function>
struct Arguments;
template <class... A, void (*Function)(UiCommandContext&, A...)>
struct Arguments<Function> {
  using Values = std::tuple<std::remove_cvref_t<A>...>;
};

// A function as an interaction that can be kept and recorded:
//   void SetHeight(UiCommandContext& context, Distance height);
//   using USetWallHeight = Interaction<SetHeight, "height">;
// Recordings hold each argument under its key; without keys they hold none. A function that takes its argument by
// reference can correct it there, and the corrected value is recorded.
template <auto Function, FixedName... Keys>
class Interaction : public InteractionCommand {
 public:
  using Values = typename Arguments<Function>::Values;
  static_assert(sizeof...(Keys) == 0 || sizeof...(Keys) == std::tuple_size_v<Values>, "one key for each argument");

  Interaction() = default;
  template <class... A>
  requires(sizeof...(A) > 0 && std::constructible_from<Values, A...>) explicit Interaction(A&&... values)
      : _values(std::forward<A>(values)...) {}

  void Run(UiCommandContext& context) override {
    std::apply([&](auto&... values) { Function(context, values...); }, _values);
  }

  void Init(const nlohmann::ordered_json& data) override {
    if constexpr (sizeof...(Keys) > 0)
      std::apply([&](auto&... values) { (ReadValue(data, Keys, values), ...); }, _values);
  }
  void SerializeData(nlohmann::ordered_json& data) const override {
    if constexpr (sizeof...(Keys) > 0)
      std::apply([&](const auto&... values) { (WriteValue(data, Keys, values), ...); }, _values);
  }

 protected:
  Values _values{};
};

}  // namespace tessor
