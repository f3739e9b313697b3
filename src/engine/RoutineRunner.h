#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/Component.h"
#include "utility/Routine.h"

namespace tessor::engine {

// The state of one running routine. The RoutineRunner owns it; a RoutineHandle only holds a weak pointer.
struct RoutineRun {
  RoutineRun(const Component& owner, Routine routine) : Owner(&owner), Steps(std::move(routine)) {}
  void End();

  const Component* Owner;
  std::optional<Routine> Steps;
  const Wait* Waiting = nullptr;  // what the routine awaits; null before its first step
  long DueFrame = 0;
  double DueTime = 0;
  bool Stepping = false, Ended = false;
};

// Runs the routines of all components over the frames.
class RoutineRunner {
 public:
  RoutineHandle Start(const Component& owner, Routine routine);  // runs the first step now
  void StopAll(const Component& owner);

  void BeginFrame(double time);
  void Continue();            // resumes the routines whose frame, time or condition has come
  void ContinueAtFrameEnd();  // resumes the routines that wait for the end of this frame
  // Whether a routine has run or has polled its condition in this frame. A routine that waits for a time doesn't count.
  bool IsBusy() const { return _lastBusyFrame == _frame; }

 private:
  void ContinueDue(bool atFrameEnd);
  void Step(RoutineRun& run);
  void Schedule(RoutineRun& run) const;

  std::vector<std::shared_ptr<RoutineRun>> _runs;
  long _frame = 0, _lastBusyFrame = -1;
  double _time = 0;
  bool _frameEnded = true;
};

}  // namespace tessor::engine
