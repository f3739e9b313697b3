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

// A key that went down, repeated or went up.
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
  std::int64_t Finger;  // the finger's id, or Mouse
  int Button;           // 0 for fingers
  Float2 Position;
  float Steps = 0;  // how many steps the mouse wheel turned, for Kind::Wheel
};

// One event of a round of input (see InputQueue). The string alternative is typed text.
using InputEvent = std::variant<PointerEvent, KeyEvent, std::string>;

// The window's size and density, with which SDL's positions are converted to pixels from the bottom left.
struct InputScale {
  float PixelsPerPoint = 1;
  int Width, Height;  // pixels
};

// The state of mouse, keys and fingers in the current round of input. InputQueue splits a frame's events into rounds
// with at most one press or release each. Positions are pixels from the bottom left.
class InputState {
 public:
  InputState();
  ~InputState();

  Float2 Position() const;                // of the first finger while one is down, else of the mouse
  bool OverWindow() const;                // the mouse is in the window, or a finger touched it in this input round
  bool Button(int button) const;          // held: 0 primary or a finger, 1 secondary, 2 middle
  float Wheel() const { return _wheel; }  // wheel steps in this input round; positive: away from the user
  const std::vector<Finger>& Fingers() const { return _fingers; }

  // When the pointer event of this input round happened, however late the frame runs. In seconds; only differences mean
  // anything.
  double Time() const { return _time; }

  unsigned Modifiers() const { return _modifiers; }  // held now
  // The key events of this input round in order, with repeats, but without those of the modifier keys.
  const std::vector<KeyEvent>& Keys() const { return _keys; }
  bool WentDown(SDL_Keycode key) const;  // whether the key was pressed in this input round; repeats don't count
  bool WentUp(SDL_Keycode key) const;

  // All events of this input round in order, except those of the modifier keys. Consecutive moves are merged into one
  // for each finger.
  const std::vector<InputEvent>& Events() const { return _events; }

  // Sets the mouse cursor; without a picture it is the arrow. Setting the same cursor again costs nothing.
  void ShowCursor(const Ref<Texture>& picture = {}, Float2 hotSpot = {0, 0});  // hotSpot: in the picture's pixels

  // App calls this at the start of each round of input (see InputQueue). Time() advances by `seconds`, unless a pointer
  // event brings its own timestamp.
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
