#include "views/plan/floor/tools/TypedLength.h"

#include "model/text/DistanceParser.h"
#include "views/drawing/CoordinateSpaceConverter.h"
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

// Whether a digit can only go on with the figure that was begun, as after "2." or "1/".
bool EndsInsideFigure(const std::string& text) {
  return text.size() > 1 && std::string_view(".,/").find(text.back()) != std::string_view::npos &&
         std::string_view("0123456789").find(text[text.size() - 2]) != std::string_view::npos;
}

}  // namespace

// The mouse drifts while the other hand types, farther than a hand trembles.
void TypedLength::Follow(Float2 mouse) {
  constexpr Distance away = Distance::FromMM(10);  // on the screen
  _mouse = mouse;
  _wasMouseAway |= CoordinateSpaceConverter::PixelToScreen(mouse).DistanceTo(
                       CoordinateSpaceConverter::PixelToScreen(_mouseAtLastKey)) > away;
}

void TypedLength::Type(const KeyboardEvent& e, TimePoint now) {
  constexpr Seconds pause(1);
  const bool isBack = e.Key == Key::Back;
  const std::string typed = isBack || !e.Text.empty() ? e.Text : GetUsualText(e);
  if (!isBack && typed.empty()) return;
  const bool isDigit = typed.find_first_of("0123456789") == 0;
  if (isDigit && _wasMouseAway && now - _lastKey >= pause && !EndsInsideFigure(_text)) _text.clear();
  if (isBack)
    RemoveLastCharacter(_text);
  else if (!_text.empty() || typed.find_first_of("0123456789.,-") == 0)
    _text += typed;
  _mouseAtLastKey = _mouse;
  _wasMouseAway = false;
  _lastKey = now;
}

std::optional<Distance> TypedLength::Read() const { return DistanceParser::TryParse(_text); }

}  // namespace tessor
