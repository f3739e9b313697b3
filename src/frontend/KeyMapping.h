#pragma once
#include <SDL_keycode.h>

#include "views/input/Keys.h"

// Keys and modifiers of the platform layer, as the planner's tools know them.
namespace tessor::UKeyboardShortcuts {

// A key that tools don't know gives a warning and F15.
Key GetCoreKey(SDL_Keycode key);
// The first key of the platform layer that stands for this one. Without any: a warning, and F15.
SDL_Keycode GetFrontendKey(Key key);
bool IsModifierKey(SDL_Keycode key);  // Shift, Control, Alt or Windows, on either side
// Of a set of `engine::KeyEvent::Modifier`.
Modifier GetModifier(unsigned modifiers);

}  // namespace tessor::UKeyboardShortcuts
