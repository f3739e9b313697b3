/*
 * Lets the user place a new aperture with a preview that follows the pointer. MovePreview looks
 * for a placement, keeps it in `_placement` and brings the preview to it; Place then turns that
 * stored placement into a command. The preview aperture is never added to the room, so the command
 * gets the data, size and placement instead. Both Place and Cancel finish by pushing the same kind
 * of event, with the new aperture or with none.
 */
#include "views/plan/floor/tools/ApertureCreateBehavior.h"

#include <algorithm>

#include "commands/elements/ApertureCommands.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/input/InputEvents.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor::FloorBehaviors {

// Members are initialised in the order of their declaration: `_data` has to come before
// `_preview`, which is built from it, and `_preview` before its dimensioned shape.
ApertureCreateBehavior::ApertureCreateBehavior(Ref<const ConstructiveAperture> data, Distance3 size)
    : PlacingTool(true),
      _data(std::move(data)),
      _size(size),
      _preview(New<Aperture>(_data)),
      _previewDimensionedShape(_preview) {
  _preview->FrontHalf->FrontFace = New<ConstructionFace>(*_preview->FrontHalf, true);
  RegisterSnapping(GridSnappingFactory());
  // The snapping factories get functions instead of lists, so the room's elements are read when
  // they are needed and not when the tool is made.
  RegisterSnapping(MuralSnappingFactory([this] { return GetMuralsToSnapTo(Context().Room()); }));
  RegisterSnapping(FloorViewApertureSnappingFactory([this] { return Context().Room().Apertures; }));
  RegisterSnapping(FloorViewAperturePlacableRegionSnappingFactory([this] { return Context().Room().Walls; }));
}

bool ApertureCreateBehavior::HasApplicableLocationForAperture(const Room& room, Distance length) {
  // An exact fit counts: an opening of 900 mm passes with a wall of 900 mm. A room without walls
  // gives false. Height and free space aren't looked at.
  return std::ranges::any_of(room.Walls,
                             [&](const Ref<Wall>& wall) { return WallExtensions::Length(*wall) >= length; });
}

void ApertureCreateBehavior::OnActivate() {
  PlacingTool::OnActivate();
  const Room& room = Context().Room();
  const Distance2 center = RoomExtensions::GetTopViewRoomCenter(room).XY();
  // Shows a first preview before the pointer has moved, starting from the middle of the room. It
  // is left out if no wall is long enough.
  if (HasApplicableLocationForAperture(room, _size.X)) MovePreview(center, center);
}

void ApertureCreateBehavior::OnTap(const TouchEvent& e) {
  // The preview goes to the tapped point first, so that the opening isn't placed where the pointer
  // was before.
  FollowPointer(e);
  TryPlace();
}

void ApertureCreateBehavior::MovePreview(Distance2 snapped, Distance2) {
  auto placement = FindPlacement(snapped);
  // Where nothing fits, the preview and `_placement` stay as they were, so Place still uses the
  // last placement found.
  if (!placement) return;
  _placement = std::move(placement);
  _preview->Scale = _placement->Info.Size;
  _preview->SetFrontHalfCoordinateSpace(_placement->Info.CoordinateSpace);
  ShowDimensions(_previewDimensionedShape);

  const auto drawn =
      ApertureDrawer::GetApertureShapeContainer(*_preview, View().ApertureLook(), View().GetCoordinateSpace());
  // The shapes are made, tagged and added on the first successful move; from then on they are only
  // updated, as adding them again would duplicate them.
  if (!_previewShapes.Polygons.empty()) return _previewShapes.UpdateShapes(drawn);
  _previewShapes = ApertureDrawer::ApertureUIAdapterShapeContainer(drawn);
  _previewShapes.AddPrimaryShapeTags(New<PickableShapeTag>(_preview, Settings::AperturePickTolerance));
  _previewShapes.AddSecondaryShapeTags(New<ApertureCreationPreviewTag>());
  Preview->AddItems(_previewShapes.GetAllShapes());
}

std::optional<AperturePlacement> ApertureCreateBehavior::FindPlacement(Distance2 position) const {
  return AperturePlacementHelper::FindPlacement(Context().Room(), *_data, _size, position, _data->OpeningType);
}

bool ApertureCreateBehavior::Place() {
  // Until a placement has been found there is nothing to build, and false tells the caller so.
  if (!_placement) return false;
  const auto creation =
      New<CreateApertureCommand>(Context().Room(), _placement->Info.Size, _data, _placement->Info.CoordinateSpace,
                                 _placement->Host, *_placement->Face);
  // The command has to run before its new aperture is queued for selection and sent with the
  // event.
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewAperture);
  PushEvent(CrossBehaviorInteractionEvents::AperturePlacedBehaviorDeactivateEvent(creation->NewAperture));
  return true;
}

void ApertureCreateBehavior::Cancel() {
  PushEvent(CrossBehaviorInteractionEvents::AperturePlacedBehaviorDeactivateEvent({}));
}

std::vector<Distance2> ApertureCreateBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  // The search starts from the pointer's own position, not from the stored placement, since
  // snapping has yet to decide where the preview goes.
  const auto placement = FindPlacement(pointer.World2DPosition);
  return placement && !IsOver() ? placement->GetOutline() : std::vector<Distance2>();
}

std::unique_ptr<ISnapMovementProvider> ApertureCreateBehavior::GetSnapMovementProvider(
    const PointEventPosition& pointer) {
  const auto placement = FindPlacement(pointer.World2DPosition);
  // With a placement, the movement follows what its host allows; without one, the base tool
  // decides.
  return placement ? placement->GetMovementProvider() : PlacingTool::GetSnapMovementProvider(pointer);
}

}  // namespace tessor::FloorBehaviors
