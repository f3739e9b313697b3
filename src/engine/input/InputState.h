#pragma once
#include <SDL_keycode.h>

#include <cstdint>
#include <vector>

#include "engine/graphics/Texture.h"
#include "math/Float2.h"
#include "utility/Ref.h"

namespace tessor::engine {

struct KeyEvent {
  enum Modifier : unsigned { Shift = 1, Control = 2, Alt = 4, Command = 8, Function = 16, Keypad = 32, Caps = 64 };
  SDL_Keycode Key;  // SDL_GetKeyName names it; no key: SDLK_UNKNOWN
  bool Down;
  unsigned Modifiers;
};

struct Finger {
  std::int64_t Id;
  Float2 Position;
};

// Mouse, keys and fingers of this frame. Positions are pixels from the bottom left.
class InputState {
 public:
  Float2 Position() const;        // the first finger on touch devices
  bool Button(int button) const;  // held: 0 primary, 1 secondary, 2 middle; one frame also for a quicker click
  float Wheel() const;            // this frame; positive: away from the user
  const std::vector<Finger>& Fingers() const;

  unsigned Modifiers() const;                 // held now
  const std::vector<KeyEvent>& Keys() const;  // in order, repeats too, none for the shift keys
  bool WentDown(SDL_Keycode key) const;       // this frame, no repeats
  bool WentUp(SDL_Keycode key) const;

  void ShowCursor(const Ref<Texture>& picture = {},
                  Float2 hotSpot = {0, 0});  // none: the arrow; the same again is free
};

}  // namespace tessor::engine
