#pragma once
#include <functional>
#include <utility>

#include "utility/Ref.h"

namespace tessor {

// Something that is released by an explicit call. Destroying a disposable never disposes it.
struct IDisposable {
  virtual ~IDisposable() = default;
  virtual void Dispose() = 0;
};

// Runs an action each time it is disposed.
class LambdaDisposable : public IDisposable {
 public:
  explicit LambdaDisposable(std::function<void()> onDispose) : _onDispose(std::move(onDispose)) {}
  void Dispose() override { _onDispose(); }

 private:
  std::function<void()> _onDispose;
};

}  // namespace tessor
