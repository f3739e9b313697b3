#include "views/plan/floor/tools/TypedLength.h"

#include "model/text/DistanceParser.h"
#include "views/input/Shortcut.h"

namespace tessor {

std::optional<Distance> TypedLength::Type(const KeyboardEvent& e) {
  switch (e.Key) {
    case Key::Back:
      if (!_text.empty()) _text.pop_back();
      break;
    case Key::Decimal:
    case Key::OemComma:
    case Key::OemPeriod:
      _text += '.';
      break;
    case Key::Space:
      _text += ' ';
      break;
    case Key::Oem2:
    case Key::Divide:
      _text += '/';
      break;
    default:
      if (const std::optional<char> digit = TryGetNumber(e)) _text += *digit;
  }
  return DistanceParser::TryParse(_text);
}

}  // namespace tessor
