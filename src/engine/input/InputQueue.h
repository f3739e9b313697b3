#pragma once
#include <SDL_events.h>

#include <deque>
#include <vector>

namespace tessor::engine {

// Deals out the waiting SDL events in rounds, so that their effect doesn't depend on how many of them pile up in one
// frame.
//
// A round holds one action (a press or release of a button, a finger or a key), or a run of moves, or a run of wheel
// steps. Code that polls the input once a round thus sees each action with the pointer where it happened. Before and
// after an action there are empty rounds, in which the selection, the tools and the panels catch up.
class InputQueue {
 public:
  // How often TakeRound returns no events before and after a press or release. The planner needs one update to announce
  // a new selection, and a second to activate the tool that goes with it.
  static constexpr int RoundsToCatchUp = 2;

  void Add(const SDL_Event& event) { _events.push_back(event); }
  bool IsEmpty() const { return _events.empty(); }
  std::vector<SDL_Event> TakeRound();  // the next events to handle together; may be empty although events wait

 private:
  std::deque<SDL_Event> _events;
  // How many TakeRound calls in a row have returned no events, up to RoundsToCatchUp.
  int _quietRounds = RoundsToCatchUp;
  bool _wasAction = false;  // whether the last event taken was a press or a release
};

}  // namespace tessor::engine
