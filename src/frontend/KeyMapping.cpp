/*
 * Translates key codes and modifier flags between SDL and the planner. One table of key ranges
 * serves both directions: a search takes the first row that contains the key, then carries the
 * key's distance from the start of the range over to the other side. The functions keep no state.
 * A key outside the table gives a warning in the log and a fixed fallback.
 */
#include "frontend/KeyMapping.h"

#include <SDL_keyboard.h>

#include <algorithm>
#include <string>

#include "engine/input/InputState.h"
#include "model/services/OrvLogger.h"

namespace tessor {
namespace {

// Maps `Count` consecutive SDL key codes, from `Engine` on, to as many consecutive Keys, from `Core` on.
struct Row {
  SDL_Keycode Engine;
  Key Core;
  int Count = 1;
};

// Order matters where rows share a key: Key::Enter stands in two, and the reverse search returns
// SDLK_RETURN because that row comes first. A range may only span keys that are consecutive on
// both sides. SDL puts the keypad's 0 after its 9, so the 0 has its own row.
constexpr Row Rows[] = {
    {SDLK_UNKNOWN, Key::None},
    {SDLK_BACKSPACE, Key::Back},
    {SDLK_TAB, Key::Tab},
    {SDLK_CLEAR, Key::Clear},
    {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter},
    {SDLK_PAUSE, Key::Pause},
    {SDLK_ESCAPE, Key::Escape},
    {SDLK_SPACE, Key::Space},
    {SDLK_EXCLAIM, Key::D1},
    {SDLK_a, Key::A, 26},
    {SDLK_DELETE, Key::Delete},
    {SDLK_KP_0, Key::NumPad0},
    {SDLK_KP_1, Key::NumPad1, 9},
    {SDLK_KP_PERIOD, Key::Decimal},
    {SDLK_KP_DIVIDE, Key::Divide},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_RIGHT, Key::Right},
    {SDLK_LEFT, Key::Left},
    {SDLK_INSERT, Key::Insert},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::Next},
    {SDLK_F1, Key::F1, 12},
    {SDLK_F13, Key::F13, 3},
    {SDLK_NUMLOCKCLEAR, Key::NumLock},
    {SDLK_CAPSLOCK, Key::Capital},
    {SDLK_RSHIFT, Key::RightShift},
    {SDLK_LSHIFT, Key::LeftShift},
    {SDLK_RCTRL, Key::RightCtrl},
    {SDLK_LCTRL, Key::LeftCtrl},
    {SDLK_RALT, Key::RightAlt},
    {SDLK_LALT, Key::LeftAlt},
    {SDLK_LGUI, Key::LWin},
    {SDLK_RGUI, Key::RWin},
    {SDLK_PERIOD, Key::OemPeriod},
    {SDLK_COMMA, Key::OemComma},
    {SDLK_SLASH, Key::Oem2},
    {SDLK_0, Key::D0, 10},
};

}  // namespace

Key UKeyboardShortcuts::GetCoreKey(SDL_Keycode key) {
  const auto row = std::ranges::find_if(Rows, [key](const Row& candidate) {
    return key >= candidate.Engine && key < candidate.Engine + candidate.Count;
  });
  // SDLK_F3 is 2 past SDLK_F1, so its result is 2 past Key::F1.
  if (row != std::end(Rows)) return Key(int(row->Core) + key - row->Engine);
  OrvLogger::Warn("Key code " + std::string(SDL_GetKeyName(key)) + " was not found in binding list!");
  return Key::None;
}

SDL_Keycode UKeyboardShortcuts::GetFrontendKey(Key key) {
  for (const Row& row : Rows) {
    // Negative for keys below the row's first one, hence the check against 0 too.
    const int index = int(key) - int(row.Core);
    if (index >= 0 && index < row.Count) return row.Engine + index;
  }
  OrvLogger::Warn("Key code " + std::to_string(int(key)) + " was not found in reverse binding list!");
  return SDLK_F15;
}

bool UKeyboardShortcuts::IsModifierKey(SDL_Keycode key) {
  constexpr SDL_Keycode modifiers[] = {SDLK_LSHIFT, SDLK_RSHIFT, SDLK_LCTRL, SDLK_RCTRL,
                                       SDLK_LALT,   SDLK_RALT,   SDLK_LGUI,  SDLK_RGUI};
  return std::ranges::count(modifiers, key) > 0;
}

Modifier UKeyboardShortcuts::GetModifier(unsigned modifiers) {
  using Engine = engine::KeyEvent;
  Modifier result = Modifier::None;
  if (modifiers & Engine::Shift) result = result | Modifier::Shift;
  // The Function flag counts as Control, so Shift with Function gives Shift and Control.
  if (modifiers & (Engine::Control | Engine::Function)) result = result | Modifier::Control;
  if (modifiers & Engine::Alt) result = result | Modifier::Alt;
  if (modifiers & Engine::Command) result = result | Modifier::Windows;
  return result;
}

}  // namespace tessor
