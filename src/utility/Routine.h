#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <optional>
#include <type_traits>
#include <utility>

namespace tessor {

// What a routine waits for: co_await Wait::Seconds(1);
struct Wait {
  enum class Kind { NextFrame, EndOfFrame, Seconds, Until };
  static Wait NextFrame() { return {Kind::NextFrame}; }
  static Wait EndOfFrame() { return {Kind::EndOfFrame}; }
  // Until the present frame has been drawn. Wait for this before you count the seconds that something is to be seen,
  // because the frame that shows it can take long.
  static Wait Drawn() { return Seconds(1e-4); }
  static Wait Seconds(double time) { return {Kind::Seconds, time}; }

  // Waits until the condition holds, and not at all if it holds already.
  template <class Condition>
  static Wait Until(Condition&& holds) {
    static_assert(std::is_lvalue_reference_v<Condition> || std::is_trivially_destructible_v<Condition>,
                  "g++ 12 would destroy this lambda twice inside a co_await: put it into a variable first.");
    return {Kind::Until, 0, holds};
  }

  Kind What;
  double Time = 0;
  std::function<bool()> Done = {};
};

// A function that runs step by step, each step up to its next wait. It may co_await a Wait, or another routine that
// has not begun yet: that one runs to its end, and its error passes on. Give a routine its arguments by value, and
// never make one of a lambda with captures: both would end before the routine does.
// g++ 12 destroys two things twice when they are written inside a co_await expression: a lambda that captures more
// than plain values, and a struct made by braces. Put them into variables first.
class [[nodiscard]] Routine {
 public:
  struct promise_type;

  Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(_handle, other._handle);
    return *this;
  }
  ~Routine() {
    if (_handle) _handle.destroy();
  }

  // Runs to the next wait; null when the routine has ended. Rethrows the error that ended it.
  const Wait* Step();

 private:
  using Handle = std::coroutine_handle<promise_type>;
  struct Call;
  struct Pause;
  explicit Routine(Handle handle) : _handle(handle) {}

  Handle _handle;
};

using StartRoutine = std::function<void(Routine)>;

// A routine that awaits another one. The caller's frame holds the called routine until it has ended.
struct Routine::Call {
  Routine Called;

  bool await_ready() const noexcept { return !Called._handle || Called._handle.done(); }
  void await_suspend(Handle caller) noexcept;
  void await_resume() const;
};

struct Routine::Pause {
  bool Over;

  bool await_ready() const noexcept { return Over; }
  void await_suspend(Handle) const noexcept {}
  void await_resume() const noexcept {}
};

struct Routine::promise_type {
  promise_type* Outermost = this;  // the first caller in a chain of awaiting routines
  // The routine to resume: the last in a chain of awaiting routines. Like Waiting, it is valid only in the Outermost
  // promise.
  Handle Innermost = Handle::from_promise(*this);
  std::optional<Wait> Waiting;
  Handle Caller;
  std::exception_ptr Error;

  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { Error = std::current_exception(); }

  Pause await_transform(Wait wait) {
    if (wait.What == Wait::Kind::Until && wait.Done()) return {true};
    Outermost->Waiting = std::move(wait);
    return {false};
  }
  Call await_transform(Routine called) { return {std::move(called)}; }
};

inline void Routine::Call::await_suspend(Handle caller) noexcept {
  promise_type& called = Called._handle.promise();
  called.Caller = caller;
  called.Outermost = caller.promise().Outermost;
  called.Outermost->Innermost = Called._handle;
}

inline void Routine::Call::await_resume() const {
  if (Called._handle && Called._handle.promise().Error) std::rethrow_exception(Called._handle.promise().Error);
}

// Step resumes the routines in a loop, and they never resume each other: so any number of them may end at once without
// growing the stack.
inline const Wait* Routine::Step() {
  if (!_handle || _handle.done()) return nullptr;
  promise_type& run = _handle.promise();
  run.Waiting.reset();
  while (!_handle.done()) {
    const Handle current = run.Innermost;
    current.resume();
    if (run.Waiting) return &*run.Waiting;
    if (current.done() && current != _handle) run.Innermost = current.promise().Caller;
  }
  if (run.Error) std::rethrow_exception(run.Error);
  return nullptr;
}

}  // namespace tessor
