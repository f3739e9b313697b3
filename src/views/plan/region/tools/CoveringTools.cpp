/*
 * Gives a region that already exists a new covering or a new grout, and previews the result. Both
 * tools look for their target among the hits under the pointer. The preview is drawn from the
 * region as it lies in the view, whereas the change is made to the region itself, together with
 * the face that holds it.
 */
#include "views/plan/region/tools/CoveringTools.h"

#include "commands/core/ElementFactories.h"
#include "model/elements/ConstructionFace.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/drawers/TilingDrawer.h"

namespace tessor {

Ref<SurfaceRegion> RegionAssignBehavior::GetTarget() const {
  const auto hits = HitTestResultExtensions::GetObjects<SurfaceRegion>(View().HitTestResults2D);
  // RegionView sorts the hits by height, and the topmost comes last.
  return hits.empty() ? Ref<SurfaceRegion>() : hits.back().DatamodelItem;
}

void RegionAssignBehavior::ShowPreview() {
  const auto target = GetTarget();
  if (target == _hoveredRegion) return;
  // Null is stored too, so that coming back to the same region after leaving it draws the preview
  // again.
  _hoveredRegion = target;
  Preview->Clear();
  if (!target) return;
  const auto seen = View().AsSeen(target);
  // This region serves the preview only. If it has neither tiles nor a texture, the preview stays
  // empty.
  const auto covered = _regionFactory->MakeRegion(seen->OriginalArea, seen->Transform);
  if (const auto tiled = As<TiledSurfaceRegion>(covered))
    Preview->AddItems(TilingDrawer::DrawJoints(*seen, *tiled, Settings::TilePreviewGridColor, ZIndexHint::Region));
  if (As<TexturedSurfaceRegion>(covered))
    Preview->AddItem(MakeDrawable(AreaShape(seen->FinalArea, {Settings::RegionAssignPreviewColor}, {Colors::Black}),
                                  ZIndexHint::Region, {New<RegionCreationPreviewTag>()}));
}

void RegionAssignBehavior::Assign() {
  if (const auto target = GetTarget()) CoverRegion(*this, View().FaceOf(*target), target, *_regionFactory);
}

// Takes the lowest tiled region under the pointer, even where a higher region covers it.
Ref<TiledSurfaceRegion> GroutColorAssignBehavior::GetTarget() const {
  const auto hit = HitTestResultExtensions::GetSingle<TiledSurfaceRegion>(View().HitTestResults2D);
  return hit ? hit->DatamodelItem : Ref<TiledSurfaceRegion>();
}

void GroutColorAssignBehavior::ShowPreview() {
  Preview->Clear();
  if (const auto target = GetTarget())
    Preview->AddItem(MakeDrawable(AreaShape(View().AsSeen(target)->FinalArea, {Settings::RegionAssignPreviewColor},
                                            {Settings::RegionAssignPreviewColor}),
                                  ZIndexHint::Gizmo, {New<JointPlacementRegionHighlightTag>()}));
}

void GroutColorAssignBehavior::Assign() {
  Preview->Clear();
  if (const auto target = GetTarget()) return FillJoints(*this, View().FaceOf(*target), target, _newGrout);
  // Reached only with no tiled region under the pointer: the tool then asks to be ended.
  PushEvent(CrossBehaviorInteractionEvents::GroutColorAssignBehaviorDeactivateEvent({}));
}

}  // namespace tessor
