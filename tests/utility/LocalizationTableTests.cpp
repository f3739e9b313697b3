// Checks that every localization key has a text: a key without one would be shown to users as it is, in capitals.
#include <gtest/gtest.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <string>
#include <string_view>

namespace {

std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// Every string in the sources that is a whole key, such as "UI_SAVE_TITLE".
std::set<std::string> KeysUsedIn(const std::string& source) {
  constexpr std::array<std::string_view, 4> groups{"\"CORE_", "\"UI_", "\"OUTPUT_", "\"LANGUAGE_"};
  std::set<std::string> keys;
  for (std::string_view group : groups)
    for (std::size_t at = source.find(group); at != std::string::npos; at = source.find(group, at + 1)) {
      std::size_t end = source.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_", at + 1);
      if (end != std::string::npos && source[end] == '"' && source[end - 1] != '_')
        keys.insert(source.substr(at + 1, end - at - 1));
    }
  return keys;
}

TEST(LocalizationTable, HasATextInEachLanguageForEveryKeyInTheSources) {
  const std::string table = ReadFile("assets/Localization.csv");
  ASSERT_TRUE(table.starts_with("KEY,English,German\n"));
  for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file()) continue;
    for (const std::string& key : KeysUsedIn(ReadFile(entry.path()))) {
      const std::size_t row = table.find("\n" + key + ",");
      if (row == std::string::npos) {
        ADD_FAILURE() << entry.path() << " uses " << key << ", which has no row";
        continue;
      }
      const std::string_view texts = std::string_view(table).substr(row + 1, table.find('\n', row + 1) - row - 1);
      EXPECT_TRUE(texts.find(",,") == texts.npos && !texts.ends_with(',')) << key << " lacks a text";
    }
  }
}

}  // namespace
