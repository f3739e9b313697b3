/*
 * Feeds hand-made SDL events to InputState and checks the keys, buttons, fingers and pointer
 * position it derives from them. The helpers build zeroed events with just the fields a case
 * needs, and Update takes a batch of them together with the scale of the window. State lasts from
 * one Update to the next, so tests either take a fresh InputState or go on from the batch before.
 */
#include "engine/input/InputState.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace tessor::engine {
namespace {

constexpr InputScale Doubled{2, 200, 100};  // a window of 100 × 50 points

SDL_Event KeyPress(SDL_EventType type, SDL_Scancode scancode, SDL_Keycode key, int modifiers = 0, bool repeat = false) {
  SDL_Event event{};
  event.type = type;
  event.key.keysym.scancode = scancode;
  event.key.keysym.sym = key;
  event.key.keysym.mod = Uint16(modifiers);
  event.key.repeat = repeat;
  return event;
}

SDL_Event MouseButton(SDL_EventType type, Uint8 button, Uint32 which = 0) {
  SDL_Event event{};
  event.type = type;
  event.button.button = button;
  event.button.which = which;
  event.button.x = 10;
  event.button.y = 20;
  return event;
}

SDL_Event Touch(SDL_EventType type, SDL_FingerID finger, float x, float y) {
  SDL_Event event{};
  event.type = type;
  event.tfinger.fingerId = finger;
  event.tfinger.x = x;
  event.tfinger.y = y;
  return event;
}

TEST(InputState, KeysComeInOrderAsLatinLettersWithoutShift) {
  struct Case {
    SDL_Event Event;
    std::string Expected;  // empty if no key event is expected
    unsigned Modifiers;
  };
  // The key 0x436 is a Cyrillic letter, so the key's place on the keyboard decides and gives "Z".
  // Latin layouts keep their own letter: the key at Q that types "a" stays "A", and 0xF6 stays
  // "ö". Num Lock is dropped from the modifiers, Caps Lock is kept, and Shift alone gives no key
  // event.
  const std::vector<Case> cases = {
      {KeyPress(SDL_KEYDOWN, SDL_SCANCODE_LCTRL, SDLK_LCTRL, KMOD_LCTRL), "Left Ctrl", KeyEvent::Control},
      {KeyPress(SDL_KEYDOWN, SDL_SCANCODE_Z, 0x436, KMOD_LCTRL | KMOD_NUM), "Z", KeyEvent::Control},
      {KeyPress(SDL_KEYDOWN, SDL_SCANCODE_Z, 0x436, KMOD_LCTRL, true), "Z", KeyEvent::Control},
      {KeyPress(SDL_KEYDOWN, SDL_SCANCODE_Q, SDLK_a), "A", 0},
      {KeyPress(SDL_KEYDOWN, SDL_SCANCODE_Q, SDLK_QUOTE), "'", 0},
      {KeyPress(SDL_KEYDOWN, SDL_SCANCODE_SEMICOLON, 0xF6), "\xC3\xB6", 0},
      {KeyPress(SDL_KEYDOWN, SDL_SCANCODE_LSHIFT, SDLK_LSHIFT, KMOD_LSHIFT), "", KeyEvent::Shift},
      {KeyPress(SDL_KEYDOWN, SDL_SCANCODE_KP_5, SDLK_KP_5, KMOD_CAPS), "Keypad 5", KeyEvent::Caps | KeyEvent::Keypad},
  };
  for (const Case& each : cases) {
    InputState input;
    input.Update(std::span(&each.Event, 1), Doubled);
    ASSERT_EQ(input.Keys().size(), each.Expected.empty() ? 0u : 1u) << each.Expected;
    // A repeat gives a key event but doesn't count as going down. SDLK_z stands in for the
    // Cyrillic rows, whose own symbol has been replaced.
    EXPECT_EQ(input.WentDown(each.Event.key.keysym.sym) || input.WentDown(SDLK_z), !each.Event.key.repeat);
    // Keypad belongs to a single key event and not to the modifiers being held.
    EXPECT_EQ(input.Modifiers(), each.Modifiers & ~KeyEvent::Keypad);
    if (input.Keys().empty()) continue;
    EXPECT_EQ(SDL_GetKeyName(input.Keys()[0].Key), each.Expected);
    EXPECT_EQ(input.Keys()[0].Modifiers, each.Modifiers);
  }
}

TEST(InputState, OnlyTheRealMouseHoldsButtons) {
  InputState input;
  const SDL_Event presses[] = {MouseButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT),
                               MouseButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, SDL_TOUCH_MOUSEID)};
  input.Update(presses, Doubled);
  EXPECT_TRUE(input.Button(1));
  EXPECT_FALSE(input.Button(0)) << "a finger's own event tells that";
  // The point (10, 20) is the pixel (20, 40) from the top, which is 100 - 40 = 60 from the bottom.
  EXPECT_EQ(input.Position(), Float2(20, 60));
}

TEST(InputState, TheFirstFingerIsThePointer) {
  InputState input;
  const SDL_Event down[] = {Touch(SDL_FINGERDOWN, 7, 0.5f, 0.25f), Touch(SDL_FINGERDOWN, 8, 0, 0),
                            Touch(SDL_FINGERMOTION, 7, 0.25f, 0.25f)};
  input.Update(down, Doubled);
  EXPECT_EQ(input.Fingers().size(), 2u);
  // Finger 7 is at 0.25 × 200 = 50 and 100 - 0.25 × 100 = 75; finger 8 in the corner doesn't
  // count.
  EXPECT_EQ(input.Position(), Float2(50, 75));
  EXPECT_TRUE(input.Button(0));

  const SDL_Event up[] = {Touch(SDL_FINGERUP, 8, 0, 0), Touch(SDL_FINGERUP, 7, 0.25f, 0.25f)};
  input.Update(up, Doubled);
  // The pointer stays where the last finger left it.
  EXPECT_EQ(input.Position(), Float2(50, 75));
  EXPECT_FALSE(input.Button(0));
}

}  // namespace
}  // namespace tessor::engine
