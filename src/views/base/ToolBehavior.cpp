/*
 * Holds the defaults of a behaviour: it has no points to snap, moves freely and has no constraint
 * until a subclass says otherwise. `SetBus` must come before `PushEvent`, and `Activate` before
 * `Context`.
 */
#include "views/base/ToolBehavior.h"

#include "views/constraints/Constraint.h"
#include "views/input/InputEvents.h"
#include "views/snapping/SnappingSources.h"

namespace tessor {

ToolContext& ToolBehaviorBase::Context() const {
  if (!_context) throw InvalidOperationError("Tool must be activated.");
  return *_context;
}

void ToolBehaviorBase::Activate(ToolContext& context) {
  // The context is stored first, so that `OnActivate` can already use `Context()`.
  _context = &context;
  OnActivate();
}

void ToolBehaviorBase::OnDeactivate() {
  _handle.UnsubscribeAll();
  // The disposed handle is also what makes `ToolManager` skip this behaviour from now on, even in
  // a loop that is already running.
  _handle.Dispose();
}

void ToolBehaviorBase::PushEvent(const IEvent& busEvent) {
  if (!_bus) throw InvalidOperationError("The tool belongs to no view.");
  _bus->PushEvent(busEvent);
}

void ToolBehaviorBase::RegisterSnapping(Ref<ISnappingFactory> factory) { _snappings.push_back(std::move(factory)); }

std::vector<Distance2> ToolBehaviorBase::GetSnappingPoints(const PointEventPosition&) { return {}; }

std::unique_ptr<ISnapMovementProvider> ToolBehaviorBase::GetSnapMovementProvider(const PointEventPosition&) {
  return std::make_unique<FreeMovementProvider>();
}

Ref<IConstraint> ToolBehaviorBase::GetConstraint(const PointEventPosition&) { return EmptyConstraint::Instance(); }

SnapInformation ToolBehaviorBase::GetSnapInformation(const PointEventPosition& pointer) {
  return {GetSnappingFactories(), Distance2::ToMmArray(GetSnappingPoints(pointer)), GetSnapMovementProvider(pointer)};
}

}  // namespace tessor
