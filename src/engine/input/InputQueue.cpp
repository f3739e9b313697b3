#include "engine/input/InputQueue.h"

#include <algorithm>

namespace tessor::engine {
namespace {

enum class EventKind { Action, Typing, Wheel, Passing };

EventKind KindOf(const SDL_Event& event) {
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:  // mouse events that SDL synthesises from touches are no actions
      return event.button.which == SDL_TOUCH_MOUSEID ? EventKind::Passing : EventKind::Action;
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_KEYUP:
      return EventKind::Action;
    case SDL_KEYDOWN:
      return event.key.repeat ? EventKind::Typing : EventKind::Action;
    case SDL_TEXTINPUT:
      return EventKind::Typing;
    case SDL_MOUSEWHEEL:
      return EventKind::Wheel;
    case SDL_WINDOWEVENT:
      return event.window.event == SDL_WINDOWEVENT_CLOSE ? EventKind::Action : EventKind::Passing;
    default:
      return EventKind::Passing;
  }
}

// Whether `later` is delivered in the same round of input as `first`. Typed text and key repeats join the round of
// their key press.
bool SharesRound(const SDL_Event& first, const SDL_Event& later) {
  if (first.type == SDL_KEYDOWN) return KindOf(later) == EventKind::Typing;
  return KindOf(first) != EventKind::Action && KindOf(later) == KindOf(first);
}

}  // namespace

std::vector<SDL_Event> InputQueue::TakeRound() {
  const bool isAction = !_events.empty() && KindOf(_events.front()) == EventKind::Action;
  const bool mustWait = (isAction || _wasAction) && _quietRounds < RoundsToCatchUp;
  if (_events.empty() || mustWait) {
    _quietRounds = std::min(_quietRounds + 1, RoundsToCatchUp);
    return {};
  }
  const auto end = std::find_if_not(_events.begin() + 1, _events.end(),
                                    [this](const SDL_Event& later) { return SharesRound(_events.front(), later); });
  std::vector<SDL_Event> round(_events.begin(), end);
  _events.erase(_events.begin(), end);
  _quietRounds = 0;
  _wasAction = isAction;
  return round;
}

}  // namespace tessor::engine
