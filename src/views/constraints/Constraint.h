#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "math/vectors/Float2.h"
#include "utility/Ref.h"

namespace tessor {

// Tells the snapping solver which movements of the dragged element are forbidden. Both checks return true for a
// forbidden movement.
struct IConstraint {
  virtual ~IConstraint() = default;
  // The exact test, run only on the few movements that the snapping solver ranks best.
  virtual bool IsConstrainedPrecise(Float2 delta) = 0;
  // The cheap test, run on every movement. True only for what is certainly forbidden.
  virtual bool MayBeConstrainedFastCheck(Float2 delta) = 0;
};

struct EmptyConstraint : IConstraint {
  static const Ref<EmptyConstraint>& Instance() {
    static const auto instance = New<EmptyConstraint>();
    return instance;
  }
  bool IsConstrainedPrecise(Float2) override { return false; }
  bool MayBeConstrainedFastCheck(Float2) override { return false; }
};

class LambdaConstraint : public IConstraint {
 public:
  using IsConstrainedDelegate = std::function<bool(Float2 delta)>;

  // Without a slow check the fast one decides alone.
  explicit LambdaConstraint(IsConstrainedDelegate fastCheck, IsConstrainedDelegate slowCheck = {})
      : _slowCheck(std::move(slowCheck)), _fastCheck(std::move(fastCheck)) {}
  bool IsConstrainedPrecise(Float2 delta) override { return _slowCheck && _slowCheck(delta); }
  bool MayBeConstrainedFastCheck(Float2 delta) override { return _fastCheck(delta); }

 private:
  IsConstrainedDelegate _slowCheck, _fastCheck;
};

// Forbids what any of its children does.
class CompositeConstraint : public IConstraint {
 public:
  explicit CompositeConstraint(std::vector<Ref<IConstraint>> children) : Children(std::move(children)) {}
  bool IsConstrainedPrecise(Float2 delta) override;
  bool MayBeConstrainedFastCheck(Float2 delta) override;

  const std::vector<Ref<IConstraint>> Children;
};

namespace ConstraintsExtensions {
// Flattens nested composites and drops the empty constraints. The result forbids the same movements.
Ref<IConstraint> OptimizeConstraint(Ref<IConstraint> constraint);

// Whether a snap by `delta` would take an element off the side against which the pointer presses it. `heldBack` is how
// much farther the pointer wants the element.
bool SnapsOffItsSide(Float2 heldBack, Float2 delta);

// Takes the middle of a dragged element to the nearest place where it may be.
using ClampPlace = std::function<Float2(Float2 middle)>;
// For an element whose middle the pointer wants at `wanted`: forbids to snap it to where it may not be, or off the side
// against which the pointer presses it.
Ref<IConstraint> ConstrainSnapping(ClampPlace clamp, Float2 wanted);
}  // namespace ConstraintsExtensions

}  // namespace tessor
