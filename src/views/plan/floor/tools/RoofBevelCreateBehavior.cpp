/*
 * Previews a roof slope at the wall nearest to the pointer and creates it there on a click.
 * `MovePreview` chooses the wall and keeps it in `_wall`, which `Place` then uses without
 * searching again. Both placing and cancelling finish with the same event, which carries the new
 * slope or null.
 */
#include "views/plan/floor/tools/RoofBevelCreateBehavior.h"

#include "commands/core/CommandsManager.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/RoofBevelCommands.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "model/derived/RoofBevelHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

using CrossBehaviorInteractionEvents::RoofBevelPlaceBehaviorDeactivateEvent;

RoofBevelCreateBehavior::RoofBevelCreateBehavior() : PlacingTool(false), _preview(New<RoofBevel>()) {}

void RoofBevelCreateBehavior::OnActivate() {
  PlacingTool::OnActivate();
  // Set on activation because the height depends on the room, which is reached through the
  // context.
  _preview->DistanceFromWallTop = Context().Room().WallHeight * Settings::RoofBevelDefaultMountingHeightMultiplier;
  _preview->Angle = Settings::RoofBevelDefaultAngle;
}

void RoofBevelCreateBehavior::MovePreview(Distance2, Distance2 unsnapped) {
  const Room& room = Context().Room();
  // Cleared before the early return, so no outline stays behind when the pointer leaves for a wall
  // that cannot take a slope.
  Preview->Clear();
  _wall = RoomExtensions::TryGetNearestWall(room, unsnapped);
  if (_wall && !BindingExtensions::GetBoundChildren<RoofBevel>(*_wall, room).empty()) _wall = {};
  if (!_wall) return;
  // The front area is given in the plane of the slope's face, so it has to be projected into the
  // view's plane to be drawn in the plan.
  const Area seenFromAbove = Geom2D::AreaTools::ReprojectAreaOnTarget(
      RoofBevelHelper::GetRoofFrontArea(*_preview, *_wall, room),
      RoofBevelExtensions::GetRoofBevelFrontFaceCoordinateSpace(*_preview, room, *_wall), View().GetCoordinateSpace());
  Preview->AddItem(
      MakeDrawable(AreaShape(seenFromAbove, {Settings::ConstructionFillColor}, {Settings::ConstructionStrokeColor}),
                   ZIndexHint::HighlightedGizmo, {New<RoofBevelCreationPreviewTag>()}));
}

bool RoofBevelCreateBehavior::Place() {
  if (!_wall) {
    Cancel();
    return true;
  }
  Room& room = Context().Room();
  const auto creation = New<CreateRoofBevelCommand>(room, _preview->DistanceFromWallTop, _preview->Angle);
  // The command already holds its new slope before it is run, so the later commands can refer to
  // it.
  const Ref<RoofBevel> slope = creation->NewRoofBevel;
  // All three commands belong to one step. The slope must be in the room before it is bound to the
  // wall, and the neighbours are invalidated once it has its place there.
  UndoStep step(Context().CommandsAcceptor());
  step.Do(creation);
  step.Do(BindingHelper::MakeObjectBindingCommand(room, _wall, New<RoofBevelBindingChild>(slope)));
  step.Do(New<InvalidateRoofBevelNeighborsCommand>(slope, room));
  step.Commit();
  Context().SelectionManager().QueueForSelection(slope);
  PushEvent(RoofBevelPlaceBehaviorDeactivateEvent(slope));
  return true;
}

void RoofBevelCreateBehavior::Cancel() { PushEvent(RoofBevelPlaceBehaviorDeactivateEvent({})); }

}  // namespace tessor
