#include "views/3d/tools/TransformHelpers3D.h"

#include "model/derived/AperturableHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/products/ConstructiveAperture.h"
#include "model/room/Room.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

// The wall or block that the pointer is on; null for anything else. Seen from above, a block lies as near to a point of
// the wall above it as the wall itself.
Ref<IAperturable> FindPointedHost(const Room& room, const HitTestResult3D& hit) {
  const auto face = GetCarriedItem<ConstructionFace>(*hit.BoundObject);
  const auto element = face ? ConstructionFaceExtensions::GetRoomElementTopLevelParent(*face)
                            : GetCarriedItem<ModelObject>(*hit.BoundObject);
  if (As<Block>(element)) return AperturableHelper::GetAperturable(element);
  const auto wall = As<Wall>(element);
  if (!wall) return {};
  // What covers several walls in line belongs to the first of them, so another wall can be nearer. Where both walls of
  // a corner are equally near, as at the cut end of one whose neighbour is hidden, it is the one that was hit.
  const auto position = Distance2::FromMM(hit.IntersectionPoint.XY());
  const Ref<Wall> nearest = RoomExtensions::TryGetNearestWall(room, position);
  const bool isNearer = WallExtensions::DistanceTo(*nearest, position) < WallExtensions::DistanceTo(*wall, position);
  return AperturableHelper::GetAperturable(isNearer ? nearest : wall);
}

}  // namespace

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
    const Ref<IAperturable> host = FindPointedHost(room, hit);
    const auto position = Distance2::FromMM(hit.IntersectionPoint.XY());
    auto placement = host ? AperturePlacementHelper::FindPlacement(*host, data, size, position)
                          : TryPlaceAperture(room, data, size, hit.IntersectionPoint);
    if (placement) return placement;
  }
  return std::nullopt;
}

}  // namespace tessor
