#pragma once
#include <SDL_events.h>

#include <deque>
#include <vector>

namespace tessor::engine {

// Deals out the events that wait in rounds, so that their effect doesn't depend on how many of them a frame finds.
//
// A round has one action (a press or release of a button, a finger or a key), or a run of moves, or a run of wheel
// steps. Whoever looks at the input once a round thus sees each action at its own place. Before and after an action
// there are rounds without input, in which selection, tools and panels catch up with what went before.
class InputQueue {
 public:
  // The first round tells of a new selection, and the second brings the tool that goes with it.
  static constexpr int RoundsToCatchUp = 2;

  void Add(const SDL_Event& event) { _events.push_back(event); }
  bool IsEmpty() const { return _events.empty(); }
  std::vector<SDL_Event> TakeRound();  // may be empty although events wait

 private:
  std::deque<SDL_Event> _events;
  int _quietRounds = RoundsToCatchUp;  // since the last input
  bool _wasAction = false;             // the last input
};

}  // namespace tessor::engine
