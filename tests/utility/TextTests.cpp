/*
 * Checks lower case, sorting and UTF-8 conversion on text in several scripts. The expected values
 * are spelled out.
 */
#include "utility/Text.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace tessor {
namespace {

TEST(Text, LowersLettersOfEveryScript) { EXPECT_EQ(ToLower("Fliese ÄÖÜ ÉÇ ΣΩ ЖЁ 30X60"), "fliese äöü éç σω жё 30x60"); }

TEST(Text, SortsByLettersThenAccentsThenCase) {
  // Accents count only between equal letters: "côté" follows "cote" but precedes "Cote a", which
  // has more letters. "Straße" sorts like "strasse".
  const std::vector<std::string> sorted = {"",       "30x60",  "Äpfel",   "arbor", "Arbor", "Ärger", "cote", "côté",
                                           "Cote a", "Straße", "strasst", "Zebra", "еж",    "ёж",    "жук"};
  std::vector<std::string> texts = sorted;
  std::reverse(texts.begin(), texts.end());
  std::sort(texts.begin(), texts.end(), [](auto& a, auto& b) { return CompareText(a, b) < 0; });
  EXPECT_EQ(texts, sorted);
  EXPECT_EQ(CompareText("Äpfel", "Äpfel"), 0);
}

TEST(Text, ReplacesBytesThatAreNoUtf8) {
  EXPECT_EQ(ToUtf8(ToUtf32("a€𝄞ß")), "a€𝄞ß");
  // Each bad byte gives its own replacement, so the cut-off sequence E2 82 yields two.
  EXPECT_EQ(ToUtf32("a\xC0\x80z\xE2\x82"), U"a\uFFFD\uFFFDz\uFFFD\uFFFD");
  EXPECT_EQ(ToUtf32("\xED\xA0\x80").size(), 3u);  // half of a surrogate pair
}

}  // namespace
}  // namespace tessor
