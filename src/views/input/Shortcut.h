#pragma once
#include <optional>

#include "views/input/InputEvents.h"

namespace tessor {

struct IUiAdapter;

// A key with exactly these modifiers: Z doesn't match Shift+Z.
struct Shortcut {
  tessor::Key Key;
  tessor::Modifier Modifier = tessor::Modifier::None;

  bool operator==(const Shortcut&) const = default;
  bool Matches(const KeyboardEvent& e) const { return e.Key == Key && e.Modifier == Modifier; }
  // Whether the key and exactly its modifiers are held down now.
  bool IsPressed(const IUiAdapter& adapter) const;
};

// The digit of a number key, on either part of the keyboard.
std::optional<char> TryGetNumber(const KeyboardEvent& e);

}  // namespace tessor
