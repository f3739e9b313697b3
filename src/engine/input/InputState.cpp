/*
 * Translates one round of SDL events into the state that the engine polls and the list of events
 * that it walks through. Update clears what belongs to the previous round and then takes the
 * events in order; held buttons, fingers, the mouse position and the modifiers carry over. Mouse
 * events that SDL makes from touches are dropped, because the fingers are tracked themselves.
 * ShowCursor works apart from the rounds and owns the cursor that it gives to SDL.
 */
#include "engine/input/InputState.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/graphics/Surface.h"

namespace tessor::engine {
namespace {

unsigned ModifiersOf(const SDL_Keysym& key) {
  static constexpr struct {
    int State;
    KeyEvent::Modifier Modifier;
  } Table[] = {{KMOD_SHIFT, KeyEvent::Shift},
               {KMOD_CTRL, KeyEvent::Control},
               {KMOD_ALT, KeyEvent::Alt},
               {KMOD_GUI, KeyEvent::Command},
               {KMOD_CAPS, KeyEvent::Caps}};
  unsigned modifiers = 0;
  for (const auto& row : Table) {
    if (key.mod & row.State) modifiers |= row.Modifier;
  }
  return modifiers;
}

// Relies on SDL numbering these scancodes in one run, from Num Lock, which counts too, to the
// keypad's period.
bool IsOnKeypad(SDL_Scancode key) { return key >= SDL_SCANCODE_NUMLOCKCLEAR && key <= SDL_SCANCODE_KP_PERIOD; }

// Greek and Cyrillic keyboards give their own letters: shortcuts go by the Latin letter at the same place.
SDL_Keycode LatinKey(const SDL_Keysym& key) {
  // The letter й at the place of Q has the code 0x439, above 0x7F, and Q comes 16 after A, so the
  // result is SDLK_a + 16, which is q. ASCII letters stay as they are, and so do keys without a
  // character, which SDLK_SCANCODE_MASK marks.
  const bool letter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
  const bool foreign = key.sym > 0x7F && !(key.sym & SDLK_SCANCODE_MASK);
  if (!letter || !foreign) return key.sym;
  return SDLK_a + (key.scancode - SDL_SCANCODE_A);
}

int IndexOfButton(std::uint8_t button) {  // -1 for a button that the engine doesn't use
  switch (button) {
    case SDL_BUTTON_LEFT:
      return 0;
    case SDL_BUTTON_RIGHT:
      return 1;
    case SDL_BUTTON_MIDDLE:
      return 2;
    default:
      return -1;
  }
}

// SDL counts points from the top: y 10 at 2 pixels per point and a height of 600 becomes 600 - 20
// = 580.
Float2 MousePosition(int x, int y, const InputScale& scale) {
  return {std::floor(x * scale.PixelsPerPoint), scale.Height - std::floor(y * scale.PixelsPerPoint)};
}

}  // namespace

InputState::InputState() = default;
InputState::~InputState() = default;

Float2 InputState::Position() const { return _fingers.empty() ? _mouse : _fingers.front().Position; }

// _touched covers the round in which the last finger lifts, when the list is already empty.
bool InputState::OverWindow() const { return _mouseOver || _touched || !_fingers.empty(); }

bool InputState::Button(int button) const { return _held.at(button) || (button == 0 && !_fingers.empty()); }

bool InputState::WentDown(SDL_Keycode key) const { return std::ranges::count(_wentDown, key) > 0; }
bool InputState::WentUp(SDL_Keycode key) const { return std::ranges::count(_wentUp, key) > 0; }

void InputState::Update(std::span<const SDL_Event> events, const InputScale& scale, double seconds) {
  _time += seconds;
  _touched = false;
  _wheel = 0;
  _keys.clear();
  _wentDown.clear();
  _wentUp.clear();
  _events.clear();

  for (const SDL_Event& event : events) {
    switch (event.type) {
      case SDL_MOUSEMOTION:
        if (event.motion.which == SDL_TOUCH_MOUSEID) break;
        _mouse = MousePosition(event.motion.x, event.motion.y, scale);
        _mouseOver = true;
        TakeTime(event);
        TakeMove(PointerEvent::Mouse, _mouse);
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: {
        const int button = IndexOfButton(event.button.button);
        if (event.button.which == SDL_TOUCH_MOUSEID || button < 0) break;
        const bool down = event.type == SDL_MOUSEBUTTONDOWN;
        _mouse = MousePosition(event.button.x, event.button.y, scale);
        _mouseOver = true;
        _held[button] = down;
        TakeTime(event);
        _events.push_back(PointerEvent{down ? PointerEvent::Kind::Press : PointerEvent::Kind::Release,
                                       PointerEvent::Mouse, button, _mouse});
        break;
      }
      case SDL_MOUSEWHEEL:
        if (event.wheel.which == SDL_TOUCH_MOUSEID) break;
        _wheel += event.wheel.preciseY;
        _events.push_back(
            PointerEvent{PointerEvent::Kind::Wheel, PointerEvent::Mouse, 0, _mouse, event.wheel.preciseY});
        break;
      case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_LEAVE) _mouseOver = false;
        break;
      case SDL_TEXTINPUT:
        _events.push_back(std::string(event.text.text));
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP:
        TakeTime(event);
        TakeFinger(event, scale);
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        TakeKey(event.key);
        break;
    }
  }
}

void InputState::TakeTime(const SDL_Event& event) {
  // SDL's milliseconds replace the time that Update has just advanced; a timestamp of 0 leaves
  // that in place.
  if (event.common.timestamp != 0) _time = event.common.timestamp / 1000.0;
}

void InputState::TakeFinger(const SDL_Event& event, const InputScale& scale) {
  const SDL_TouchFingerEvent& touch = event.tfinger;
  const auto known = std::ranges::find(_fingers, touch.fingerId, &Finger::Id);
  _touched = true;
  if (event.type == SDL_FINGERUP) {
    if (known == _fingers.end()) return;
    _mouse = known->Position;  // the pointer rests where the last finger was
    _mouseOver = false;
    _fingers.erase(known);
    _events.push_back(PointerEvent{PointerEvent::Kind::Release, touch.fingerId, 0, _mouse});
    return;
  }
  // SDL gives touches as fractions of the window, so PixelsPerPoint plays no part: y 0.25 at a
  // height of 600 becomes 450.
  const Float2 position{std::floor(touch.x * scale.Width), scale.Height - std::floor(touch.y * scale.Height)};
  if (known == _fingers.end()) {
    _fingers.push_back({touch.fingerId, position});
    _events.push_back(PointerEvent{PointerEvent::Kind::Press, touch.fingerId, 0, position});
  } else {
    known->Position = position;
    TakeMove(touch.fingerId, position);
  }
}

void InputState::TakeMove(std::int64_t finger, Float2 position) {
  // Searches just the run of moves at the end of the list: a press, release, wheel step, key or
  // text stops it, so that no move is shifted ahead of one of those. Moves of fingers 1, 2 and 1
  // leave two entries, the first with the latest position.
  for (auto last = _events.rbegin(); last != _events.rend(); ++last) {
    auto* move = std::get_if<PointerEvent>(&*last);
    if (!move || move->What != PointerEvent::Kind::Move) break;
    if (move->Finger != finger) continue;
    move->Position = position;
    return;
  }
  _events.push_back(PointerEvent{PointerEvent::Kind::Move, finger, 0, position});
}

void InputState::TakeKey(const SDL_KeyboardEvent& event) {
  const bool down = event.type == SDL_KEYDOWN;
  const SDL_Keycode key = LatinKey(event.keysym);
  _modifiers = ModifiersOf(event.keysym);
  // A repeat isn't a new press, so WentDown ignores it, but it still reaches the key events below.
  if (!event.repeat) (down ? _wentDown : _wentUp).push_back(key);
  if (key == SDLK_LSHIFT || key == SDLK_RSHIFT) return;
  const unsigned keypad = IsOnKeypad(event.keysym.scancode) ? unsigned(KeyEvent::Keypad) : 0;
  // The keypad bit says where this key lies, not what is held, so it stays out of _modifiers.
  _keys.push_back({key, down, _modifiers | keypad});
  _events.push_back(_keys.back());
}

void InputState::CursorDeleter::operator()(SDL_Cursor* cursor) const { SDL_FreeCursor(cursor); }

void InputState::ShowCursor(const Ref<Texture>& picture, Float2 hotSpot) {
  if (picture == _cursorPicture && hotSpot == _hotSpot) return;
  _cursorPicture = picture;
  _hotSpot = hotSpot;
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  if (!picture) {
    SDL_SetCursor(SDL_GetDefaultCursor());
    _cursor.reset();
    return;
  }

  const Surface surface = ToSurface(*picture);
  std::unique_ptr<SDL_Cursor, CursorDeleter> cursor(
      SDL_CreateColorCursor(surface.get(), int(hotSpot.X), int(hotSpot.Y)));
  // The new cursor is set before the assignment below frees the old one, so SDL isn't left showing
  // a freed cursor. If none could be created, the default one appears.
  SDL_SetCursor(cursor ? cursor.get() : SDL_GetDefaultCursor());
  _cursor = std::move(cursor);
}

}  // namespace tessor::engine
