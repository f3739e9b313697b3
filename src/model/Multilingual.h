#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace tessor {

inline constexpr std::string_view DefaultLanguage = "English";

// One value a language, in the order of adding. Languages go by their English names ("German").
template <class T>
class MultilingualContainer {
 public:
  MultilingualContainer() = default;
  explicit MultilingualContainer(T value) { Add(std::string(DefaultLanguage), std::move(value)); }

  // The first value of a language stays.
  void Add(std::string language, T value) {
    if (!Find(language)) Data.emplace_back(std::move(language), std::move(value));
  }

  // The value in this language, else the English one, else the first of several, else null.
  const T* GetValue(std::string_view language) const {
    if (const T* value = Find(language)) return value;
    if (const T* value = Find(DefaultLanguage)) return value;
    return Data.size() > 1 ? &Data.front().second : nullptr;
  }

  bool IsEmpty() const { return Data.empty(); }

  // Catalogues differ in the languages they carry, so the English values decide, or the first ones without any.
  bool operator==(const MultilingualContainer& other) const {
    if (IsEmpty() || other.IsEmpty()) return IsEmpty() == other.IsEmpty();
    const T *mine = Find(DefaultLanguage), *theirs = other.Find(DefaultLanguage);
    return mine && theirs ? *mine == *theirs : Data.front().second == other.Data.front().second;
  }

  std::vector<std::pair<std::string, T>> Data;

 private:
  const T* Find(std::string_view language) const {
    for (const auto& [name, value] : Data)
      if (name == language) return &value;
    return nullptr;
  }
};

using MultilingualStringContainer = MultilingualContainer<std::string>;

}  // namespace tessor
