/*
 * Both kinds of group pass their child list to one loop, so they fail alike, and they keep the
 * list, so a second Dispose calls the children again.
 */
#include "utility/Disposable.h"

#include "utility/AggregateException.h"

namespace tessor {
namespace {

void DisposeAll(const std::vector<Ref<IDisposable>>& children) {
  std::vector<std::exception_ptr> errors;
  for (const auto& child : children) {
    try {
      child->Dispose();
    } catch (...) {
      errors.push_back(std::current_exception());
    }
  }
  if (!errors.empty()) throw AggregateExceptionCompat(std::move(errors));
}

}  // namespace

MultiDisposable::MultiDisposable(std::vector<Ref<IDisposable>> children) : _children(std::move(children)) {
  // Checked up front, because DisposeAll dereferences each child without a test.
  for (const auto& child : _children)
    if (!child) throw ArgumentNullError("children");
}

void MultiDisposable::Dispose() { DisposeAll(_children); }

void DisposableAccumulator::Dispose() { DisposeAll(_children); }

}  // namespace tessor
