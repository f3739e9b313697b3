#pragma once
#include <SDL_keycode.h>

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "engine/graphics/Texture.h"
#include "math/vectors/Float2.h"
#include "utility/Ref.h"

struct SDL_Cursor;
struct SDL_KeyboardEvent;
union SDL_Event;

namespace tessor::engine {

struct KeyEvent {
  // Function stands for a held Fn key, which desktops never report.
  enum Modifier : unsigned { Shift = 1, Control = 2, Alt = 4, Command = 8, Function = 16, Keypad = 32, Caps = 64 };
  SDL_Keycode Key;  // SDL_GetKeyName names it; no key: SDLK_UNKNOWN
  bool Down;
  unsigned Modifiers;
};

struct Finger {
  std::int64_t Id;
  Float2 Position;
};

// What the mouse or a finger did.
struct PointerEvent {
  enum class Kind { Press, Move, Release, Wheel };
  static constexpr std::int64_t Mouse = -1;
  Kind What;
  std::int64_t Finger;  // Mouse: none
  int Button;           // 0 for fingers
  Float2 Position;
  float Steps = 0;  // of the wheel
};

// The last kind is typed text.
using InputEvent = std::variant<PointerEvent, KeyEvent, std::string>;

// The window's measures that positions are read by.
struct InputScale {
  float PixelsPerPoint = 1;
  int Width, Height;  // pixels
};

// Mouse, keys and fingers of this round of the frame, which has at most one press or release (InputQueue). Positions
// are pixels from the bottom left.
class InputState {
 public:
  InputState();
  ~InputState();

  Float2 Position() const;                // the first finger while there is one
  bool OverWindow() const;                // the mouse, or a finger that is or was down this round
  bool Button(int button) const;          // held: 0 primary or a finger, 1 secondary, 2 middle
  float Wheel() const { return _wheel; }  // this round; positive: away from the user
  const std::vector<Finger>& Fingers() const { return _fingers; }

  // Seconds, for comparing only: when the pointer did what this round tells of, however late the frame is.
  double Time() const { return _time; }

  unsigned Modifiers() const { return _modifiers; }            // held now
  const std::vector<KeyEvent>& Keys() const { return _keys; }  // in order, repeats too, none for the shift keys
  bool WentDown(SDL_Keycode key) const;                        // this round, no repeats
  bool WentUp(SDL_Keycode key) const;

  // All of this round in order, without the shift keys. Movements that follow each other are one for each finger.
  const std::vector<InputEvent>& Events() const { return _events; }

  void ShowCursor(const Ref<Texture>& picture = {},
                  Float2 hotSpot = {0, 0});  // none: the arrow; the same again is free

  // App begins a round with its events. The seconds pass unless a pointer event tells its own time.
  void Update(std::span<const SDL_Event> events, const InputScale& scale, double seconds = 0);

 private:
  struct CursorDeleter {
    void operator()(SDL_Cursor* cursor) const;
  };

  void TakeTime(const SDL_Event& event);
  void TakeKey(const SDL_KeyboardEvent& event);
  void TakeFinger(const SDL_Event& event, const InputScale& scale);
  void TakeMove(std::int64_t finger, Float2 position);

  Float2 _mouse;
  bool _mouseOver = false, _touched = false;
  std::array<bool, 3> _held{};
  double _time = 0;
  float _wheel = 0;
  std::vector<Finger> _fingers;
  unsigned _modifiers = 0;
  std::vector<KeyEvent> _keys;
  std::vector<SDL_Keycode> _wentDown, _wentUp;
  std::vector<InputEvent> _events;
  Ref<Texture> _cursorPicture;
  Float2 _hotSpot;
  std::unique_ptr<SDL_Cursor, CursorDeleter> _cursor;
};

}  // namespace tessor::engine
