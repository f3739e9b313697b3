/*
 * Finds the partner of a face or object in a two-sided relation by comparing addresses, and
 * numbers face groups from one counter shared by the whole process.
 */
#include "model/elements/Indicators.h"

#include <atomic>

namespace tessor {
namespace {

std::atomic<std::uint64_t> nextGroupId = 0;

}  // namespace

// The increment is atomic, so groups made on different threads still get different numbers.
SurfaceGroupIdentifier::SurfaceGroupIdentifier() : Id(nextGroupId++) {}

Ref<ConstructionFace> SurfacePairIndicator::GetOpposite(const ConstructionFace& face) const {
  if (TypedObject1.get() == &face) return TypedObject2;
  if (TypedObject2.get() == &face) return TypedObject1;
  throw InvalidOperationError("This face is not present in this indicator");
}

Ref<ModelObject> IndicatorExtensions::GetOtherObject(const IIndicator& indicator, const ModelObject& object) {
  if (indicator.Object1().get() == &object) return indicator.Object2();
  if (indicator.Object2().get() == &object) return indicator.Object1();
  throw InvalidOperationError("Object does not belong to current indicator!");
}

}  // namespace tessor
