#include "views/3d/tools/TransformHelpers3D.h"

#include "model/products/ConstructiveAperture.h"
#include "model/room/Room.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {

std::optional<AperturePlacement> ApertureTransformHelper3D::TryPlaceAperture(const Room& room,
                                                                             const ConstructiveAperture& data,
                                                                             Distance3 size, const Float3& point) {
  // `OpeningType::Door` is passed even for a window, to rule out roof slopes as hosts. Seen from above a slope covers
  // its wall, so it would always be chosen instead of the wall.
  return AperturePlacementHelper::FindPlacement(room, data, size, Distance2::FromMM(point.XY()), OpeningType::Door);
}

std::optional<AperturePlacement> ApertureTransformHelper3D::TryPlaceAperture(const Room& room,
                                                                             const ConstructiveAperture& data,
                                                                             Distance3 size,
                                                                             const std::vector<HitTestResult3D>& hits) {
  for (const HitTestResult3D& hit : hits) {
    if (!GetCarriedItem<ModelObject>(*hit.BoundObject)) continue;
    if (auto placement = TryPlaceAperture(room, data, size, hit.IntersectionPoint)) return placement;
  }
  return std::nullopt;
}

}  // namespace tessor
