#include "engine/RoutineRunner.h"

#include <utility>

#include "engine/Log.h"

namespace tessor::engine {

// Freeing a coroutine destroys its locals, so a routine that is executing right now is freed only after its next
// co_await.
void RoutineRun::End() {
  if (std::exchange(Ended, true)) return;
  if (!Stepping) Steps.reset();
}

void RoutineHandle::Stop() {
  if (const auto run = _run.lock()) run->End();
}

bool RoutineHandle::Running() const {
  const auto run = _run.lock();
  return run && !run->Ended;
}

RoutineHandle RoutineRunner::Start(const Component& owner, Routine routine) {
  const auto run = std::make_shared<RoutineRun>(owner, std::move(routine));
  _runs.push_back(run);
  Step(*run);
  return RoutineHandle(run);
}

void RoutineRunner::StopAll(const Component& owner) {
  for (std::size_t i = 0; i < _runs.size(); ++i) {  // by index: a routine that ends may start and stop others
    const auto run = _runs[i];
    if (run->Owner == &owner) run->End();
  }
}

void RoutineRunner::BeginFrame(double time) {
  std::erase_if(_runs, [](const auto& run) { return run->Ended; });
  ++_frame;
  _time = time;
  _frameEnded = false;
}

void RoutineRunner::Continue() { ContinueDue(false); }

void RoutineRunner::ContinueAtFrameEnd() {
  _frameEnded = true;
  ContinueDue(true);
}

void RoutineRunner::ContinueDue(bool atFrameEnd) {
  const std::size_t count = _runs.size();
  for (std::size_t i = 0; i < count; ++i) {
    const auto run = _runs[i];
    if (run->Ended || run->Stepping || atFrameEnd != (run->Waiting->What == Wait::Kind::EndOfFrame)) continue;
    if (run->DueFrame <= _frame && run->DueTime <= _time) Step(*run);
  }
}

void RoutineRunner::Step(RoutineRun& run) {
  _lastBusyFrame = _frame;
  run.Stepping = true;
  bool goesOn = false;
  Guard([&] {
    const bool holdsOn = run.Waiting && run.Waiting->What == Wait::Kind::Until && !run.Waiting->Done();
    if (!holdsOn) {
      run.Waiting = run.Steps->Step();
      if (run.Waiting) Schedule(run);
    }
    goesOn = run.Waiting && !run.Ended;
  });
  run.Stepping = false;
  if (!goesOn) {
    run.Ended = true;
    run.Steps.reset();
  }
}

// A wait is due in the next frame at the earliest. Only a wait for the end of the frame can be due in this one.
void RoutineRunner::Schedule(RoutineRun& run) const {
  const bool thisFrame = run.Waiting->What == Wait::Kind::EndOfFrame && !_frameEnded;
  run.DueFrame = thisFrame ? _frame : _frame + 1;
  // Frame times add up with rounding errors. The microsecond of slack lets five frames of 0.02 s end a wait of 0.1 s.
  run.DueTime = run.Waiting->What == Wait::Kind::Seconds ? _time + run.Waiting->Time - 1e-6 : 0;
}

}  // namespace tessor::engine
