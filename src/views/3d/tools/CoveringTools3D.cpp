#include "views/3d/tools/CoveringTools3D.h"

#include "commands/RegionCommands.h"
#include "geometry/Material.h"
#include "model/ConstructionFace.h"
#include "model/ISelectionManager.h"
#include "views/3d/View3D.h"
#include "views/3d/presentation/Face3dBuilder.h"
#include "views/3d/presentation/MaterialManager.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/ToolObjects.h"
#include "views/Events.h"
#include "views/input/InputEvents.h"
#include "views/plan/region/tools/CoveringTools.h"

namespace tessor {

using namespace CrossBehaviorInteractionEvents;

void CoveringTool3D::OnActivate() { Lock(true); }

void CoveringTool3D::OnDeactivate() {
  Lock(false);
  ToolBehaviorBase3D::OnDeactivate();
}

void CoveringTool3D::Lock(bool isLocked) {
  Context().IsSelectionLocked = isLocked;
  Context().IsOneFingerOffsetLocked = isLocked;
}

void CoveringTool3D::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) Assign();
}

void CoveringTool3D::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Move) ShowPreview();
  if (e.Phase == TouchPhase2::End) Assign();
}

CoveringTool3D::Target CoveringTool3D::FindTarget() const {
  for (const HitTestResult3D& hit : View().HitTestResults3D) {
    const auto region = GetCarriedItem<SurfaceRegion>(*hit.BoundObject);
    const auto face = GetCarriedItem<ConstructionFace>(*hit.BoundObject);
    if (region && face && Takes(region)) return {region, face};
  }
  return {};
}

// In front of the surface, where the pointer meets it.
void CoveringTool3D::ShowPreview() {
  const auto [region, face] = FindTarget();
  if (region == _hoveredRegion) return;
  _hoveredRegion = region;
  _preview->Clear();
  if (region)
    _preview->AddItem(ToolObjects::MakeObject(Face3dBuilder::GenerateHullCollision(*region, *face->CoordinateSpace),
                                              Presentation::MaterialManager::CorePreset("REGION_ASSIGN_PREVIEW")));
}

void CoveringTool3D::Assign() {
  _preview->Clear();
  _hoveredRegion = {};
  const auto [region, face] = FindTarget();
  if (region)
    Cover(region, face);
  else
    PushEvent(GroutColorAssignBehaviorDeactivateEvent({}));
}

void RegionAssignBehavior3D::Cover(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) {
  PushEvent(RegionAssignBehaviorDeactivateEvent(CoverRegion(Context(), face, region, *_regionFactory)));
}

bool GroutColorAssignBehavior3D::Takes(const Ref<SurfaceRegion>& region) const {
  return bool(As<TiledSurfaceRegion>(region));
}

void GroutColorAssignBehavior3D::Cover(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) {
  const auto tiled = As<TiledSurfaceRegion>(region);
  DoAndCommit(Context().CommandsAcceptor(), New<SetTiledRegionGroutCommand>(face, tiled, _newGrout));
  Context().SelectionManager().QueueForSelection(tiled);
  PushEvent(GroutColorAssignBehaviorDeactivateEvent(tiled));
}

}  // namespace tessor
