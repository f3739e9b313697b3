#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

// Texts are UTF-8. Nothing here depends on the process's locale.
namespace tessor {

// The text without white space at either end.
std::string_view Trim(std::string_view text);

std::string ToLower(std::string_view text);

void ReplaceAll(std::string& text, std::string_view part, std::string_view by);

// Reads "True" or "False" in any case, with white space around it allowed; nothing for any other text.
std::optional<bool> ReadBoolean(std::string_view text);

// Orders texts as people expect in a list: by letters regardless of accents and case, then by accents, then by case.
// Negative, zero or positive; zero only for equal texts.
int CompareText(std::string_view a, std::string_view b);

// These convert between UTF-8 and code points. A byte that is no valid UTF-8 becomes U+FFFD.
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);

// Step over one character: forward from the byte offset `begin`, or backward from `end`.
std::size_t CharacterEnd(std::string_view text, std::size_t begin);
std::size_t CharacterBegin(std::string_view text, std::size_t end);

}  // namespace tessor
