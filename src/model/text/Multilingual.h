#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace tessor {

inline constexpr std::string_view DefaultLanguage = "English";

// Holds one value for each language, in the order of adding. Languages go by their English names ("German").
template <class T>
class MultilingualContainer {
 public:
  MultilingualContainer() = default;
  explicit MultilingualContainer(T value) { Add(std::string(DefaultLanguage), std::move(value)); }

  // Does nothing if the language already has a value.
  void Add(std::string language, T value) {
    if (!Find(language)) Data.emplace_back(std::move(language), std::move(value));
  }

  // The value in this language, else the English one, else the first of several, else null.
  const T* GetValue(std::string_view language) const {
    if (const T* value = Find(language)) return value;
    if (const T* value = Find(DefaultLanguage)) return value;
    return Data.size() > 1 ? &Data.front().second : nullptr;
  }

  // Catalogues differ in the languages they carry, so only the English values are compared, or the first values if
  // either side lacks English.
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

  // The text in Settings::Language, with the fallbacks of GetValue; empty if there is none.
  std::string ToLocalizedString() const;
  // Whether ToLocalizedString is empty or only white space.
  bool IsEmpty() const;

  // The form in which files keep texts: [{"l":"English","v":"Tile"}]. Any other text is read as the English one.
  std::string Serialize() const;
  static MultilingualStringContainer Deserialize(std::string_view text);
};

}  // namespace tessor
