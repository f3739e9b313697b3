/*
 * Turns mouse movements and touch drags into a moving preview and, on release, into a placed
 * element. Both kinds of input meet in `FollowPointer` and `TryPlace`, which leave the work on the
 * element itself to the derived class through `MovePreview` and `Place`. Once `Place` succeeds,
 * `End` sets `_isOver`, and from then on both do nothing. The dimension lines last from activation
 * until `End` or deactivation.
 */
#include "views/plan/tools/PlacingTool.h"

#include "commands/updates/UpdatesManager.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "utility/EnumerationExtensions.h"
#include "views/base/Events.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/dimensions/IDimensionDrawer.h"
#include "views/input/InputEvents.h"

namespace tessor {
namespace {

constexpr int PreviewSlot = 0;

}  // namespace

PlacingTool::PlacingTool(bool snaps)
    : Preview(New<SimpleDrawingLayer2D>("preview")),
      Overlay(New<CompositeDrawingLayer2D>("placing tool")),
      _snaps(snaps) {
  Snap = snaps && !Settings::IsHandHeldDevice;  // on hand-held devices `OnDrag` turns snapping on
}

void PlacingTool::OnActivate() {
  if (IDimensionDrawer* drawer = View().GetDimensionDrawer()) _dimensions = drawer->AddLines(DimensionRank::Preview);
  SubscribeTo(*this, Context().UpdatesManager().Wall().Removed(), [this](const Ref<Wall>&) {
    // The exchange runs only when no wall is left, and `Cancel` only if `_isOver` wasn't set
    // before. So the tool isn't cancelled twice, nor after it has placed its element.
    if (Context().Room().Walls.empty() && !std::exchange(_isOver, true)) Cancel();
  });
  Context().SelectionManager().QueueForDeselect();
  Context().IsSelectionLocked = true;
}

void PlacingTool::OnDeactivate() {
  ToolBehaviorBase2D::OnDeactivate();
  Context().Lock(false);
  _dimensions.reset();
}

void PlacingTool::OnEvent(const IEvent& busEvent) { FreeMovement.OnEvent(busEvent); }

void PlacingTool::OnMouseMove(const ToolMouseEvent& e) { FollowPointer(e); }

void PlacingTool::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) TryPlace();
}

void PlacingTool::OnPointerLeft() {
  // An empty slot hides the preview but keeps its drawing. The next `FollowPointer` fills the slot
  // again.
  Overlay->SetChildNode(PreviewSlot, {});
  ShowDimensions(std::vector<DimensionParameters>());
}

void PlacingTool::OnDrag(const TouchEvent& e) {
  // The position where the finger is lifted isn't followed: `TryPlace` works with the preview as
  // the last movement left it.
  const bool isCanceled = e.Phase == TouchPhase2::Canceled, isOver = isCanceled || e.Phase == TouchPhase2::End;
  if (e.Phase == TouchPhase2::Start || isOver) {
    Snap = _snaps && !isOver;
    Context().IsOneFingerOffsetLocked = !isOver;
  }
  if (isCanceled)
    End();
  else if (isOver)
    TryPlace();
  else if (e.Phase == TouchPhase2::Start || e.Phase == TouchPhase2::Move)
    FollowPointer(e);
}

void PlacingTool::FollowPointer(const PointerPositions& pointer) {
  // Without this, a movement after `End` would let `MovePreview` draw the cleared preview again.
  if (_isOver) return;
  Overlay->SetChildNode(PreviewSlot, Preview);
  MovePreview(pointer.World2DPosition(), pointer.UnsnappedPosition.World2DPosition);
}

void PlacingTool::TryPlace() {
  // `_isOver` is tested first, so a second release can't place the element twice.
  if (!_isOver && Place()) End();
}

void PlacingTool::End() {
  _isOver = true;
  Preview->Clear();
  _dimensions.reset();
}

void PlacingTool::ShowDimensions(std::vector<DimensionParameters> lines) {
  for (DimensionParameters& line : lines) line.OnEdited = false;
  if (_dimensions) _dimensions->SetDrawnParameters(lines);
}

void PlacingTool::ShowDimensions(CompositeDimensionedShape& preview) {
  preview.UpdateShape(View().GetDimensionDrawer()->GetAllShapes(), Context().Room());
  ShowDimensions(MakeDimensionParameters(preview.Lines));
}

}  // namespace tessor
