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

  // Catalogues differ in the languages they carry, so the English values decide, or the first ones without any.
  bool operator==(const MultilingualContainer& other) const {
    if (Data.empty() || other.Data.empty()) return Data.empty() == other.Data.empty();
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

struct MultilingualStringContainer : MultilingualContainer<std::string> {
  using MultilingualContainer::MultilingualContainer;

  // What people see in the current language; empty if GetValue has nothing.
  std::string ToLocalizedString() const;
  // Whether that is nothing but white space.
  bool IsEmpty() const;

  // The form in which files keep texts: [{"l":"English","v":"Tile"}]. Any other text is read as the English one.
  std::string Serialize() const;
  static MultilingualStringContainer Deserialize(std::string_view text);
};

}  // namespace tessor
