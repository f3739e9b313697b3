/*
 * Checks which of a text's languages is shown and how such a text is stored as a string. The
 * choice depends on the global Settings::Language, while storing keeps all languages in their
 * order.
 */
#include "model/text/Multilingual.h"

#include <gtest/gtest.h>

#include "model/settings/Settings.h"

namespace tessor {
namespace {

using Texts = std::vector<std::pair<std::string, std::string>>;

TEST(MultilingualStringContainer, ShowsTheNearestLanguage) {
  // The old language is kept here and put back at the end, as other tests share the setting.
  const std::string language = std::exchange(Settings::Language, "French");
  struct {
    Texts Data;
    const char* Shown;
  } const cases[] = {{{{"German", "Fliese"}, {"English", "Tile"}, {"French", "Carreau"}}, "Carreau"},
                     {{{"German", "Fliese"}, {"English", "Tile"}}, "Tile"},
                     {{{"German", "Fliese"}, {"Italian", "Piastrella"}}, "Fliese"},
                     {{{"German", "Fliese"}}, ""}};
  for (const auto& [data, shown] : cases) {
    MultilingualStringContainer text;
    text.Data = data;
    EXPECT_EQ(text.ToLocalizedString(), shown);
    EXPECT_EQ(text.IsEmpty(), *shown == 0);
  }
  Settings::Language = language;
}

TEST(MultilingualStringContainer, IsStoredAsText) {
  const std::string stored = R"([{"l":"German","v":"Größe \"M\""},{"l":"English","v":"Size"}])";
  EXPECT_EQ(MultilingualStringContainer::Deserialize(stored).Serialize(), stored);
  EXPECT_EQ(MultilingualStringContainer::Deserialize("[]").Data, Texts());
  // What isn't a list of complete records becomes English text as a whole, even if it starts like
  // a list or, as "42", is valid JSON.
  for (const char* plain : {"Tile", "[30x60]", R"([{"l":"German"}])", "42"})
    EXPECT_EQ(MultilingualStringContainer::Deserialize(plain).Data, (Texts{{"English", plain}}));
}

}  // namespace
}  // namespace tessor
