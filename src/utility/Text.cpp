/*
 * Decodes UTF-8 into code points and back, and builds lower-casing, accent-blind ordering and
 * character stepping on that. ToLower and CompareText go through ToUtf32, whose loop calls
 * TakeCodePoint until the text is used up. CharacterEnd and CharacterBegin work on the bytes
 * directly and need no decoding. The letter tables and the character locale are set up once, on
 * first use, and then only read.
 */
#include "utility/Text.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <unordered_map>

namespace tessor {
namespace {

constexpr char32_t Replacement = 0xFFFD;

// A letter's plain form, then the letters that differ from it by an accent alone.
constexpr std::u32string_view Accented[] = {
    U"aàáâãäåāăąǎǻ", U"cçćĉċč", U"dďđð",   U"eèéêëēĕėęě",   U"gĝğġģ", U"hĥħ",    U"iìíîïĩīĭįı", U"jĵ",
    U"kķ",           U"lĺļľŀł", U"nñńņňŉ", U"oòóôõöøōŏőơǿ", U"rŕŗř",  U"sśŝşšș", U"tţťŧț",      U"uùúûüũūŭůűųư",
    U"wŵẁẃẅ",        U"yýÿŷỳ",  U"zźżž",   U"αά",           U"εέ",    U"ηή",     U"ιίϊΐ",       U"οό",
    U"υύϋΰ",         U"ωώ",     U"σς",     U"еѐё",          U"иѝй",   U"іїї",    U"гґ",
};

// Letters that are sorted as two.
constexpr std::pair<char32_t, std::u32string_view> Ligatures[] = {
    {U'ß', U"ss"}, {U'æ', U"ae"}, {U'ǽ', U"ae"}, {U'œ', U"oe"}, {U'þ', U"th"}};

// The views point into string literals, so the map may keep them for the whole run.
std::unordered_map<char32_t, std::u32string_view> MakePlainLetters() {
  std::unordered_map<char32_t, std::u32string_view> plain(std::begin(Ligatures), std::end(Ligatures));
  for (auto row : Accented)
    for (char32_t letter : row.substr(1)) plain[letter] = row.substr(0, 1);
  return plain;
}

// Expects lower case, as the tables hold no capitals. The result can be longer than the input:
// "straße" becomes "strasse".
std::u32string WithoutAccents(std::u32string_view lowerCase) {
  static const auto plain = MakePlainLetters();
  std::u32string result;
  for (char32_t letter : lowerCase) {
    auto found = letter < 128 ? plain.end() : plain.find(letter);
    if (found == plain.end())
      result += letter;
    else
      result += found->second;
  }
  return result;
}

char32_t LowerCase(char32_t letter) {
  static const locale_t utf8 = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  // Without the locale, only A to Z are lowered and other letters stay as they are.
  if (letter < 128 || !utf8) return letter >= 'A' && letter <= 'Z' ? letter + 32 : letter;
  return char32_t(towlower_l(wint_t(letter), utf8));
}

std::u32string LowerCase(std::u32string text) {
  for (char32_t& letter : text) letter = LowerCase(letter);
  return text;
}

// Reads the code point at the text's start and removes its bytes.
char32_t TakeCodePoint(std::string_view& text) {
  auto byte = [&](size_t i) { return uint8_t(text[i]); };
  uint8_t first = byte(0);
  size_t size = first < 0x80 ? 1 : first >> 5 == 0b110 ? 2 : first >> 4 == 0b1110 ? 3 : first >> 3 == 0b11110 ? 4 : 0;
  // The mask keeps the payload bits of the lead byte: 0x1F for two bytes, 0x0F for three, 0x07 for
  // four.
  char32_t point = size == 1 ? first : first & (0x7F >> size);
  for (size_t i = 1; i < size; i++) {
    // A missing or wrong continuation byte sets the size to 0, which ends the loop and marks the
    // sequence as invalid.
    if (i >= text.size() || byte(i) >> 6 != 0b10)
      size = 0;
    else
      point = point << 6 | (byte(i) & 0x3F);
  }
  // Refuses code points written with more bytes than they need, such as C0 80 for zero.
  constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
  bool surrogate = point >= 0xD800 && point < 0xE000;
  if (size == 0 || point < smallest[size] || surrogate || point > 0x10FFFF) {
    // Dropping a single byte lets reading resume at the next valid character. A cut-off E2 82 thus
    // yields two replacements.
    text.remove_prefix(1);
    return Replacement;
  }
  text.remove_prefix(size);
  return point;
}

bool IsInsideCharacter(std::string_view text, std::size_t position) {
  return position > 0 && position < text.size() && (text[position] & 0xC0) == 0x80;
}

}  // namespace

std::string_view Trim(std::string_view text) {
  constexpr std::string_view space = " \t\r\n\v\f";
  size_t start = text.find_first_not_of(space);
  // For a text of nothing but white space, substr would throw at npos.
  if (start == std::string_view::npos) return {};
  return text.substr(start, text.find_last_not_of(space) - start + 1);
}

void ReplaceAll(std::string& text, std::string_view part, std::string_view by) {
  // The search goes on behind the inserted text, so replacing "a" by "aa" ends.
  for (std::size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + by.size()))
    text.replace(at, part.size(), by);
}

std::string ToLower(std::string_view text) { return ToUtf8(LowerCase(ToUtf32(text))); }

std::optional<bool> ReadBoolean(std::string_view text) {
  const std::string word = ToLower(Trim(text));
  if (word == "true") return true;
  if (word == "false") return false;
  return {};
}

int CompareText(std::string_view a, std::string_view b) {
  // "Zoë" and "zoe" tie without accents, then "zoë" sorts after "zoe" by its last letter.
  std::u32string lowerA = LowerCase(ToUtf32(a)), lowerB = LowerCase(ToUtf32(b));
  if (int order = WithoutAccents(lowerA).compare(WithoutAccents(lowerB))) return order;
  if (int order = lowerA.compare(lowerB)) return order;
  return b.compare(a);  // the texts differ at most in case; reversed, so that lower case sorts first
}

std::u32string ToUtf32(std::string_view text) {
  std::u32string result;
  result.reserve(text.size());
  while (!text.empty()) result += TakeCodePoint(text);
  return result;
}

std::string ToUtf8(std::u32string_view text) {
  std::string result;
  result.reserve(text.size());
  for (char32_t point : text) {
    if (point < 0x80) {
      result += char(point);
      continue;
    }
    int tail = point < 0x800 ? 1 : point < 0x10000 ? 2 : 3;
    // The shifted 0xFF00 leaves the lead byte's marker in the low eight bits: 0xC0, 0xE0 or 0xF0.
    // U+00E9 has one tail byte and becomes C3 A9.
    result += char(0xFF00 >> (tail + 1) | point >> 6 * tail);
    while (tail-- > 0) result += char(0x80 | (point >> 6 * tail & 0x3F));
  }
  return result;
}

// At or behind the end of the text this returns its length.
std::size_t CharacterEnd(std::string_view text, std::size_t begin) {
  std::size_t end = std::min(begin + 1, text.size());
  while (IsInsideCharacter(text, end)) ++end;
  return end;
}

// Position 0 never counts as inside a character, so the loop can't run below the start.
std::size_t CharacterBegin(std::string_view text, std::size_t end) {
  std::size_t begin = end > 0 ? end - 1 : 0;
  while (IsInsideCharacter(text, begin)) --begin;
  return begin;
}

}  // namespace tessor
