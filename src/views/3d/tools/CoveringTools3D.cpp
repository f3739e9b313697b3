#include "views/3d/tools/CoveringTools3D.h"

#include "geometry/Material.h"
#include "model/elements/ConstructionFace.h"
#include "views/3d/View3D.h"
#include "views/3d/presentation/Face3dBuilder.h"
#include "views/3d/presentation/MaterialManager.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/ToolObjects.h"
#include "views/base/Events.h"

namespace tessor {

using namespace CrossBehaviorInteractionEvents;

TilingHelper::Target AssignToRegionBehaviorBase3D::FindTarget() const {
  for (const HitTestResult3D& hit : View().HitTestResults3D) {
    const auto region = GetCarriedItem<SurfaceRegion>(*hit.BoundObject);
    const auto face = GetCarriedItem<ConstructionFace>(*hit.BoundObject);
    if (!region || !face) continue;
    if (const TilingHelper::Target target = GetTarget(region, face); target.Region) return target;
  }
  return {};
}

// The preview uses the region's collision hull, which lies just in front of the tiles.
void AssignToRegionBehaviorBase3D::ShowPreview() {
  const auto [region, face] = FindTarget();
  if (region == _hoveredRegion) return;
  _hoveredRegion = region;
  _preview->Clear();
  if (region)
    _preview->AddItem(ToolObjects::MakeObject(Face3dBuilder::GenerateHullCollision(*region, *face->CoordinateSpace),
                                              Presentation::MaterialManager::CorePreset("REGION_ASSIGN_PREVIEW")));
}

void AssignToRegionBehaviorBase3D::Assign() {
  _preview->Clear();
  _hoveredRegion = {};
  const auto [region, face] = FindTarget();
  if (region)
    PlaceToThisRegion(region, face);
  else
    PushEvent(GroutColorAssignBehaviorDeactivateEvent({}));
}

TilingHelper::Target RegionAssignBehavior3D::GetTarget(const Ref<SurfaceRegion>& region,
                                                       const Ref<ConstructionFace>& face) const {
  return TilingHelper::GetTarget(Context().Room(), region, face);
}

void RegionAssignBehavior3D::PlaceToThisRegion(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) {
  CoverRegion(*this, face, region, *_regionFactory);
}

TilingHelper::Target GroutColorAssignBehavior3D::GetTarget(const Ref<SurfaceRegion>& region,
                                                           const Ref<ConstructionFace>& face) const {
  return As<TiledSurfaceRegion>(region) ? TilingHelper::Target{region, face} : TilingHelper::Target{};
}

void GroutColorAssignBehavior3D::PlaceToThisRegion(const Ref<SurfaceRegion>& region,
                                                   const Ref<ConstructionFace>& face) {
  FillJoints(*this, face, As<TiledSurfaceRegion>(region), _newGrout);
}

}  // namespace tessor
