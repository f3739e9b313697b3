/*
 * Finds the surface region under the pointer, previews it and, on assignment, passes it to the
 * derived tool. The preview covers the region that was hit, while the covering goes to the one
 * that `TilingHelper::GetTarget` returns for it.
 */
#include "views/3d/tools/CoveringTools3D.h"

#include "commands/coverings/TilingHelper.h"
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

// Passes over hits that lack a region or a face, or whose target the tool doesn't take, so a
// suitable region behind them can still be found. It returns the region that was hit, not its
// target.
AssignToRegionBehaviorBase3D::Target AssignToRegionBehaviorBase3D::FindTarget() const {
  for (const HitTestResult3D& hit : View().HitTestResults3D) {
    const auto region = GetCarriedItem<SurfaceRegion>(*hit.BoundObject);
    const auto face = GetCarriedItem<ConstructionFace>(*hit.BoundObject);
    if (region && face && Takes(TilingHelper::GetTarget(Context().Room(), region, face).Region)) return {region, face};
  }
  return {};
}

// The preview uses the region's collision hull, which lies just in front of the tiles.
void AssignToRegionBehaviorBase3D::ShowPreview() {
  const auto [region, face] = FindTarget();
  // The hull is rebuilt only when another region is hovered, not at each call.
  if (region == _hoveredRegion) return;
  _hoveredRegion = region;
  _preview->Clear();
  if (region)
    _preview->AddItem(ToolObjects::MakeObject(Face3dBuilder::GenerateHullCollision(*region, *face->CoordinateSpace),
                                              Presentation::MaterialManager::CorePreset("REGION_ASSIGN_PREVIEW")));
}

void AssignToRegionBehaviorBase3D::Assign() {
  _preview->Clear();
  // Must be forgotten along with the preview, or `ShowPreview` would return early over the same
  // region and show nothing.
  _hoveredRegion = {};
  if (const auto [region, face] = FindTarget(); region) {
    const TilingHelper::Target target = TilingHelper::GetTarget(Context().Room(), region, face);
    PlaceToThisRegion(target.Region, target.Face);
  } else {
    PushEvent(GroutColorAssignBehaviorDeactivateEvent({}));
  }
}

void RegionAssignBehavior3D::PlaceToThisRegion(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) {
  CoverRegion(*this, face, region, *_regionFactory);
}

bool GroutColorAssignBehavior3D::Takes(const Ref<SurfaceRegion>& region) const {
  return bool(As<TiledSurfaceRegion>(region));
}

void GroutColorAssignBehavior3D::PlaceToThisRegion(const Ref<SurfaceRegion>& region,
                                                   const Ref<ConstructionFace>& face) {
  // The cast succeeds, as `FindTarget` has already put this target region through `Takes`.
  FillJoints(*this, face, As<TiledSurfaceRegion>(region), _newGrout);
}

}  // namespace tessor
