/*
 * Joins snapping constraints into one, and builds the constraint that ties a snap to the allowed
 * places. A composite asks its children in order and stops at the first that forbids the movement,
 * so flattening it beforehand saves nested calls.
 */
#include "views/constraints/Constraint.h"
#include "model/settings/Tolerances.h"

#include <algorithm>

namespace tessor {

bool CompositeConstraint::IsConstrainedPrecise(Float2 delta) {
  return std::ranges::any_of(Children, [&](const auto& child) { return child->IsConstrainedPrecise(delta); });
}

bool CompositeConstraint::MayBeConstrainedFastCheck(Float2 delta) {
  return std::ranges::any_of(Children, [&](const auto& child) { return child->MayBeConstrainedFastCheck(delta); });
}

namespace {

void AppendFlat(const Ref<IConstraint>& constraint, std::vector<Ref<IConstraint>>& flat) {
  if (const auto composite = As<CompositeConstraint>(constraint)) {
    for (const auto& child : composite->Children) AppendFlat(child, flat);
  } else if (!As<EmptyConstraint>(constraint)) {
    flat.push_back(constraint);
  }
}

}  // namespace

Ref<IConstraint> ConstraintsExtensions::OptimizeConstraint(Ref<IConstraint> constraint) {
  if (!As<CompositeConstraint>(constraint)) return constraint;
  std::vector<Ref<IConstraint>> flat;
  AppendFlat(constraint, flat);
  // If only empty constraints were nested inside, the shared empty one is returned; a single
  // survivor needs no wrapper.
  if (flat.empty()) return EmptyConstraint::Instance();
  if (flat.size() == 1) return flat.front();
  return New<CompositeConstraint>(std::move(flat));
}

bool ConstraintsExtensions::SnapsOffItsSide(Float2 heldBack, Float2 delta) {
  // The length is tested first, since a zero vector has no direction to normalize.
  return heldBack.Length() > Tolerances::Unseen && Float2::Dot(delta, heldBack.Normalize()) < -Tolerances::Unseen;
}

Ref<IConstraint> ConstraintsExtensions::ConstrainSnapping(ClampPlace clamp, Float2 wanted) {
  constexpr float Tolerance = 0.02f;  // mm
  // With `wanted` at x = 130 and a clamp that stops at 100, `heldBack` is 30: a delta of -5 leaves
  // the side, and +5 is clamped from 105 back to 100, so both are forbidden.
  const Float2 middle = clamp(wanted), heldBack = wanted - middle;
  return New<LambdaConstraint>([=, clamp = std::move(clamp)](Float2 delta) {
    return SnapsOffItsSide(heldBack, delta) || clamp(middle + delta).DistanceTo(middle + delta) > Tolerance;
  });
}

}  // namespace tessor
