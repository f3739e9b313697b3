/*
 * Keeps the regions that cover a face in a stack sorted by z-order, and copies a face with its
 * stack. BackgroundRegion is held apart: it counts as contained and has index 0, but listing and
 * removing regions pass over it. Regions are told apart by address, not by content.
 */
#include "model/elements/ConstructionFace.h"

#include <algorithm>

#include "utility/EnumerableExtensions.h"

namespace tessor {

ConstructionFace::ConstructionFace(Construction& parent, bool canJoin)
    : Parent(parent), BackgroundRegion(New<EmptyRegion>()), _canJoin(canJoin) {}

std::vector<Ref<SurfaceRegion>> ConstructionFace::Regions() const {
  return SelectArray(_regions, &StackedRegion::Region);
}

void ConstructionFace::AddRegion(Ref<SurfaceRegion> region, int64_t zOrder) {
  if (ContainsRegion(*region)) throw ArgumentError("The face already holds this region.", "region");
  // Numbers aren't reused: after 1, 2 and 3, with 3 removed, the next is 4, so the removed region
  // can return with its own z-order.
  if (zOrder == OnTop) zOrder = _nextZOrder++;
  // Finds the first region that isn't below zOrder. Among 1, 2 and 4, a 3 goes before the 4, while
  // a 2 meets its equal and throws before the stack changes.
  const auto above = std::ranges::lower_bound(_regions, zOrder, {}, &StackedRegion::ZOrder);
  if (above != _regions.end() && above->ZOrder == zOrder)
    throw InvalidOperationError("Multiple regions with same Z Order are detected!");
  _regions.insert(above, {zOrder, std::move(region)});
}

void ConstructionFace::RemoveRegion(const SurfaceRegion& region) {
  std::erase_if(_regions, [&](const StackedRegion& stacked) { return stacked.Region.get() == &region; });
}

void ConstructionFace::RemoveAllRegions() { _regions.clear(); }

bool ConstructionFace::ContainsRegion(const SurfaceRegion& region) const {
  return BackgroundRegion.get() == &region ||
         std::ranges::any_of(_regions, [&](const StackedRegion& stacked) { return stacked.Region.get() == &region; });
}

int64_t ConstructionFace::GetRegionZIndex(const SurfaceRegion& region) const {
  if (BackgroundRegion.get() == &region) return 0;
  for (const StackedRegion& stacked : _regions)
    if (stacked.Region.get() == &region) return stacked.ZOrder;
  throw InvalidOperationError("Region does not belong to this face!");
}

Ref<ConstructionFace> ConstructionFace::Clone(Construction& newParent) const {
  Ref<ConstructionFace> clone = New<ConstructionFace>(newParent, true);
  clone->BackgroundRegion = CloneOf(*BackgroundRegion);
  clone->IsReverseIn3D = IsReverseIn3D;
  clone->Area = Area;
  clone->BackgroundArea = BackgroundArea;
  clone->VisibleArea = VisibleArea;
  clone->CoordinateSpace = CoordinateSpace;
  // Z-orders are kept with their gaps, and the source's order keeps the copy sorted.
  for (const StackedRegion& stacked : _regions) clone->_regions.push_back({stacked.ZOrder, CloneOf(*stacked.Region)});
  clone->_nextZOrder = _nextZOrder;
  return clone;
}

}  // namespace tessor
