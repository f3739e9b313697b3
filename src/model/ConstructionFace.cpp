/*
 * Keeps the surface regions of a face as a stack sorted by ascending Z order, next to a background
 * region that lies outside the stack and reports order 0. AddRegion keeps the order strict and
 * refuses duplicates, and the other members rely on that. Regions are told apart by address, not
 * by content. The free functions at the end lead from a face to the room element it belongs to and
 * reduce its area to a box.
 */
#include "model/ConstructionFace.h"

#include <algorithm>

#include "geometry/shapes/tools/RingTools.h"
#include "math/BoundingBoxExtensions.h"
#include "model/Aperture.h"
#include "model/FloorAndCeiling.h"
#include "model/Mural.h"
#include "model/RoofBevel.h"
#include "model/Wall.h"

namespace tessor {

ConstructionFace::ConstructionFace(Construction& parent, bool canJoin)
    : Parent(parent), BackgroundRegion(New<EmptyRegion>()), _canJoin(canJoin) {}

std::vector<Ref<SurfaceRegion>> ConstructionFace::Regions() const {
  std::vector<Ref<SurfaceRegion>> regions;
  for (const StackedRegion& stacked : _regions) regions.push_back(stacked.Region);
  return regions;
}

void ConstructionFace::AddRegion(Ref<SurfaceRegion> region, int64_t zOrder) {
  if (ContainsRegion(*region)) throw ArgumentError("The face already holds this region.", "region");
  // OnTop is a marker and not a real order, so it must be replaced by the next counter value
  // before the search below.
  if (zOrder == OnTop) zOrder = _nextZOrder++;
  // Finds the first region whose order is not below the new one. With orders 1, 3 and 7, a new 5
  // stops at 7 and goes in before it, while a new 3 stops at its equal and is refused.
  const auto above = std::ranges::lower_bound(_regions, zOrder, {}, &StackedRegion::ZOrder);
  if (above != _regions.end() && above->ZOrder == zOrder)
    throw InvalidOperationError("Multiple regions with same Z Order are detected!");
  _regions.insert(above, {zOrder, std::move(region)});
}

// A region that is not in the stack is ignored, and so is the background region.
void ConstructionFace::RemoveRegion(const SurfaceRegion& region) {
  std::erase_if(_regions, [&](const StackedRegion& stacked) { return stacked.Region.get() == &region; });
}

// The background region and the Z order counter stay as they are.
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

// Background and regions are cloned too, so the copy shares none of them with this face. The stack
// is already sorted and free of duplicates, so its entries are appended directly without
// AddRegion.
Ref<ConstructionFace> ConstructionFace::Clone(Construction& newParent) const {
  Ref<ConstructionFace> clone = New<ConstructionFace>(newParent, true);
  clone->BackgroundRegion = CloneOf(*BackgroundRegion);
  clone->IsReverseIn3D = IsReverseIn3D;
  clone->Area = Area;
  clone->VisibleArea = VisibleArea;
  clone->CoordinateSpace = CoordinateSpace;
  for (const StackedRegion& stacked : _regions)
    clone->_regions.push_back({stacked.ZOrder, CloneOf(*stacked.Region)});
  // Without the counter, a region added on top of the clone could get an order that a copied
  // region already has.
  clone->_nextZOrder = _nextZOrder;
  return clone;
}

namespace ConstructionFaceExtensions {

// Only the front half stands for its aperture. The back half gives null, as does a half without an
// aperture, so callers must check the result.
Ref<ModelObject> GetRoomElementTopLevelParent(const ConstructionFace& face) {
  const Ref<Construction> parent = face.Parent;
  if (const Ref<HalfAperture> half = As<HalfAperture>(parent)) {
    const Ref<Aperture> aperture = half->Aperture;
    return aperture && aperture->FrontHalf == half ? aperture : Ref<Aperture>();
  }
  if (As<Wall>(parent) || As<RoofBevel>(parent) || As<Mural>(parent) || As<Floor>(parent) || As<Ceiling>(parent))
    return parent;
  throw NotImplementedError("ConstructionFace does not have parent element");
}

std::vector<Distance2> GetFaceBackgroundBox(const ConstructionFace& face, double flatness) {
  const Geom2D::RingCollection rings = Geom2D::RingTools::ShapeToRings(face.Area, flatness);
  if (rings.empty()) return {};
  // Only the first ring is measured. Curves have been flattened by then, so flatness affects how
  // closely the box fits them.
  const auto box = BoundingBoxN<Float2>::FromPoints(rings.front().Points.ToZelcraftPointCollection());
  return Distance2::FromNativeArray(GetPolygon(box));
}

}  // namespace ConstructionFaceExtensions

}  // namespace tessor
