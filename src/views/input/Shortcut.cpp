/*
 * Tests shortcuts against the keys held now, and turns number keys into characters.
 */
#include "views/input/Shortcut.h"

#include "views/input/IUiAdapter.h"

namespace tessor {

bool Shortcut::IsPressed(const IUiAdapter& adapter) const {
  return adapter.KeyPressed(Key) && adapter.GetKeyModifier() == Modifier;
}

std::optional<char> TryGetNumber(const KeyboardEvent& e) {
  for (const Key zero : {Key::D0, Key::NumPad0}) {
    // For `NumPad7`, which is 81, the first try gives 81 - 34 = 47 and fails; the second gives 81
    // - 74 = 7.
    const int digit = int(e.Key) - int(zero);
    if (digit >= 0 && digit <= 9) return char('0' + digit);
  }
  return std::nullopt;
}

}  // namespace tessor
