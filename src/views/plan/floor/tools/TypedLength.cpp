#include "views/plan/floor/tools/TypedLength.h"

#include "model/text/DistanceParser.h"
#include "views/input/Shortcut.h"

namespace tessor {
namespace {

// What the key types on most keyboards, for a key event without a text.
std::string GetUsualText(const KeyboardEvent& e) {
  switch (e.Key) {
    case Key::Decimal:
    case Key::OemComma:
    case Key::OemPeriod:
      return ".";
    case Key::Space:
      return " ";
    case Key::Oem2:
    case Key::Divide:
      return "/";
    default:
      const std::optional<char> digit = TryGetNumber(e);
      return digit ? std::string(1, *digit) : std::string();
  }
}

void RemoveLastCharacter(std::string& text) {
  const auto isInsideCharacter = [](char byte) { return (byte & 0xC0) == 0x80; };  // in UTF-8
  while (!text.empty() && isInsideCharacter(text.back())) text.pop_back();
  if (!text.empty()) text.pop_back();
}

}  // namespace

void TypedLength::Type(const KeyboardEvent& e) {
  if (e.Key == Key::Back) return RemoveLastCharacter(_text);
  const std::string typed = e.Text.empty() ? GetUsualText(e) : e.Text;
  if (!_text.empty() || typed.find_first_of("0123456789.,-") == 0) _text += typed;
}

std::optional<Distance> TypedLength::Read() const { return DistanceParser::TryParse(_text); }

}  // namespace tessor
