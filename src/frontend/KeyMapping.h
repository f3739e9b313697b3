#pragma once
#include <SDL_keycode.h>

#include "views/input/Keys.h"

// Converts between the platform layer's keys and modifiers and the planner's Key and Modifier.
namespace tessor::UKeyboardShortcuts {

// For a key without a mapping, logs a warning and returns Key::None.
Key GetCoreKey(SDL_Keycode key);
// Converts a set of `engine::KeyEvent::Modifier` flags.
Modifier GetModifier(unsigned modifiers);

// Not used by the planner:
// The first SDL key that maps to `key`. If there is none, logs a warning and returns SDLK_F15.
SDL_Keycode GetFrontendKey(Key key);
bool IsModifierKey(SDL_Keycode key);  // Shift, Control, Alt or Windows, on either side

}  // namespace tessor::UKeyboardShortcuts
