#include "views/plan/region/tools/CoveringTools.h"

#include "commands/ElementFactories.h"
#include "commands/OptimizeTilingCommand.h"
#include "commands/RegionCommands.h"
#include "model/ConstructionFace.h"
#include "model/ISelectionManager.h"
#include "model/Settings.h"
#include "views/Events.h"
#include "views/drawers/TilingDrawer.h"
#include "views/input/InputEvents.h"

namespace tessor {

using namespace CrossBehaviorInteractionEvents;

Ref<SurfaceRegion> CoverRegion(ToolContext& context, const Ref<ConstructionFace>& face,
                               const Ref<SurfaceRegion>& region, const RegionFactory& factory) {
  const auto covered = factory.MakeRegion(region->OriginalArea, region->Transform);
  ICommandsAcceptor& commands = context.CommandsAcceptor();
  commands.Do(
      New<ReplaceRegionCommand>(context.SelectionManager(), region, covered, face, region == face->BackgroundRegion));
  DoAndCommit(commands, New<OptimizeTilingCommand>(covered, face, context.Room()));
  return covered;
}

void CoveringTool::OnActivate() { Lock(true); }

void CoveringTool::OnDeactivate() {
  Lock(false);
  ToolBehaviorBase2D::OnDeactivate();
}

void CoveringTool::Lock(bool isLocked) {
  Context().IsSelectionLocked = isLocked;
  Context().IsOneFingerOffsetLocked = isLocked;
}

void CoveringTool::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) Assign();
}

void CoveringTool::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Move) ShowPreview();
  if (e.Phase == TouchPhase2::End) Assign();
}

Ref<SurfaceRegion> RegionAssignBehavior::GetTarget() const {
  const auto hits = HitTestResultExtensions::GetObjects<SurfaceRegion>(View().HitTestResults2D);
  return hits.empty() ? Ref<SurfaceRegion>() : hits.back().DatamodelItem;
}

void RegionAssignBehavior::ShowPreview() {
  const auto target = GetTarget();
  if (target == _hoveredRegion) return;
  _hoveredRegion = target;
  Preview->Clear();
  if (!target) return;
  const auto covered = _regionFactory->MakeRegion(target->OriginalArea, target->Transform);
  if (const auto tiled = As<TiledSurfaceRegion>(covered))
    Preview->AddItems(TilingDrawer::DrawJoints(*target, *tiled, Settings::TilePreviewGridColor, ZIndexHint::Region));
  if (As<TexturedSurfaceRegion>(covered))
    Preview->AddItem(MakeDrawable(AreaShape(target->FinalArea, {Settings::RegionAssignPreviewColor}, {Colors::Black}),
                                  ZIndexHint::Region, {New<RegionCreationPreviewTag>()}));
}

void RegionAssignBehavior::Assign() {
  const auto target = GetTarget();
  if (target)
    PushEvent(RegionAssignBehaviorDeactivateEvent(CoverRegion(Context(), View().Face(), target, *_regionFactory)));
}

// The lowest tiles there, which a higher region without any may cover.
Ref<TiledSurfaceRegion> GroutColorAssignBehavior::GetTarget() const {
  const auto hit = HitTestResultExtensions::GetSingle<TiledSurfaceRegion>(View().HitTestResults2D);
  return hit ? hit->DatamodelItem : Ref<TiledSurfaceRegion>();
}

void GroutColorAssignBehavior::ShowPreview() {
  Preview->Clear();
  if (const auto target = GetTarget())
    Preview->AddItem(MakeDrawable(
        AreaShape(target->FinalArea, {Settings::RegionAssignPreviewColor}, {Settings::RegionAssignPreviewColor}),
        ZIndexHint::Gizmo, {New<JointPlacementRegionHighlightTag>()}));
}

void GroutColorAssignBehavior::Assign() {
  const auto target = GetTarget();
  if (target) {
    DoAndCommit(Context().CommandsAcceptor(), New<SetTiledRegionGroutCommand>(View().Face(), target, _newGrout));
    Context().SelectionManager().QueueForSelection(target);
  }
  PushEvent(GroutColorAssignBehaviorDeactivateEvent(target));
  Preview->Clear();
}

}  // namespace tessor
