#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

// Something that is released by an explicit call. Destroying a disposable never disposes it.
struct IDisposable {
  virtual ~IDisposable() = default;
  virtual void Dispose() = 0;
};

// Disposes each child in order, also after one of them failed; then all failures make one AggregateExceptionCompat.
class MultiDisposable : public IDisposable {
 public:
  explicit MultiDisposable(std::vector<Ref<IDisposable>> children);
  void Dispose() override;

 private:
  std::vector<Ref<IDisposable>> _children;
};

// Not used by the planner:
// Runs an action each time it is disposed.
class LambdaDisposable : public IDisposable {
 public:
  explicit LambdaDisposable(std::function<void()> onDispose) : _onDispose(std::move(onDispose)) {}
  void Dispose() override { _onDispose(); }

 private:
  std::function<void()> _onDispose;
};

// Stands where a disposable is needed and nothing is to be released.
class DummyDisposable : public IDisposable {
 public:
  void Dispose() override {}
};

// Like MultiDisposable, for children that are added one by one.
class DisposableAccumulator : public IDisposable {
 public:
  template <class T>
  Ref<T> Add(Ref<T> item) {
    _children.push_back(item);
    return item;
  }
  void Dispose() override;

 private:
  std::vector<Ref<IDisposable>> _children;
};

}  // namespace tessor
