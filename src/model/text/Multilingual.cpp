/*
 * Picks the text for the language in the settings and converts multilingual texts to and from
 * their JSON form.
 */
#include "model/text/Multilingual.h"

#include <nlohmann/json.hpp>

#include "model/settings/Settings.h"
#include "model/text/JsonValues.h"
#include "utility/Errors.h"
#include "utility/Text.h"

namespace tessor {

std::string MultilingualStringContainer::ToLocalizedString() const {
  const std::string* text = GetValue(Settings::Language);
  return text ? *text : std::string();
}

bool MultilingualStringContainer::IsEmpty() const { return Trim(ToLocalizedString()).empty(); }

std::string MultilingualStringContainer::Serialize() const {
  Json entries = Json::array();
  // The two pairs become one object with the members l and v.
  for (const auto& [language, text] : Data) entries.push_back({{"l", language}, {"v", text}});
  return WriteJson(entries);
}

MultilingualStringContainer MultilingualStringContainer::Deserialize(std::string_view text) {
  const MultilingualStringContainer plain{std::string(text)};
  // Text that can't be a JSON array skips the parser.
  if (!text.starts_with('[')) return plain;
  try {
    MultilingualStringContainer container;
    for (const Json& entry : ParseJson(text))
      container.Add(JsonExtensions::ReadString(entry, "l"), JsonExtensions::ReadString(entry, "v"));
    return container;
  } catch (const FormatError&) {
    // Ordinary text may begin with a bracket too: "[new] Tile" fails to parse and is kept whole as
    // the English text.
    return plain;
  }
}

}  // namespace tessor
