/*
 * Places a new catalogue object, shown beforehand as a picture and an outline at the pointer.
 * `GetSnappingPoints` tells `_plugging` where the pointer is; `FindPosition` then prefers a socket
 * and otherwise leaves the place to `BoxPlacingTool`. On placing, `Create` adds the object, and
 * its plug if there is one, in a single undo step.
 */
#include "views/plan/floor/tools/RoomObjectCreateBehavior.h"

#include "commands/core/EditInfos.h"
#include "commands/elements/RoomObjectCommands.h"
#include "model/elements/RoomObject.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/constraints/Constraint.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/plan/floor/tools/ObjectSnapping.h"

namespace tessor::FloorBehaviors {
namespace {

Ref<UiAdapterShape<Image>> MakePicture(const RoomObjectData& data) {
  Image picture;
  picture.Texture = data.TopPreviewDescriptor();
  picture.Scale = data.Dimensions.ToMM().XY();
  return MakeDrawable(std::move(picture), ZIndexHint::RoomObjectHighlight, {New<RoomObjectPreviewTag>()});
}

Ref<UiAdapterShape<PolygonShape>> MakeObjectOutline() {
  return MakeDrawable(PolygonShape({}, {Settings::FloorViewRoomObjectFillColor}, {Settings::ConstructionStrokeColor}),
                      ZIndexHint::Gizmo, {New<RoomObjectPreviewTag>()});
}

// The box takes its size from the catalogue data, and its location starts from the mounting
// position for that data.
Ref<RoomObject> MakePreview(Ref<RoomObjectData> data) {
  const auto object = New<RoomObject>(std::move(data));
  object->Position->Scale = object->Data->Dimensions;
  object->Position->Location = RoomObjectPlacementHelper::GetRoomObjectMountingPosition({}, *object->Data);
  return object;
}

}  // namespace

// Delegates so that the base class, `_preview` and the picture all share one preview object.
RoomObjectCreateBehavior::RoomObjectCreateBehavior(Ref<RoomObjectData> roomObjectData)
    : RoomObjectCreateBehavior(MakePreview(std::move(roomObjectData))) {}

RoomObjectCreateBehavior::RoomObjectCreateBehavior(const Ref<RoomObject>& preview)
    : BoxPlacingTool(preview, {preview, preview->Data->DimensioningType}, MakeObjectOutline()),
      _preview(preview),
      _picture(MakePicture(*preview->Data)) {
  Preview->AddItem(_picture);
  ObjectSnapping::Register(*this, [this] { return _preview; });
}

void RoomObjectCreateBehavior::OnActivate() {
  BoxPlacingTool::OnActivate();
  _plugging.ShowMarkersIn(*Overlay);
}

void RoomObjectCreateBehavior::MovePreview(Distance2 snapped, Distance2 unsnapped) {
  // The base goes first, since the picture is laid over the box that `Position()` reports.
  BoxPlacingTool::MovePreview(snapped, unsnapped);
  Image& picture = *_picture->Change();
  picture.Location = Position().Location.XY().ToMM();
  picture.Rotation = Position().Rotation;
}

std::optional<BoxObjectPositionInfo> RoomObjectCreateBehavior::FindPosition(Distance2 snapped,
                                                                            Distance2 unsnapped) const {
  // A socket wins over the usual place. Without either, the result is empty.
  const auto pluggedIn = _plugging.TryPlugIn(snapped);
  return pluggedIn ? pluggedIn : BoxPlacingTool::FindPosition(snapped, unsnapped);
}

void RoomObjectCreateBehavior::Create() {
  Room& room = Context().Room();
  UndoStep step(Context().CommandsAcceptor());
  const auto creation = New<CreateRoomObjectCommand>(room, Position(), _preview->Data);
  step.Do(creation);
  // Made after the creation has run and within the same step, so undoing removes the object
  // together with its binding.
  if (const auto plugging = _plugging.TryMakeRebindCommand(creation->NewRoomObject)) step.Do(plugging);
  step.Commit();
  Context().SelectionManager().QueueForSelection(creation->NewRoomObject);
  PushEvent(CrossBehaviorInteractionEvents::RoomObjectPlaceBehaviorDeactivateEvent(creation->NewRoomObject));
}

void RoomObjectCreateBehavior::Cancel() {
  PushEvent(CrossBehaviorInteractionEvents::RoomObjectPlaceBehaviorDeactivateEvent({}));
}

std::vector<Distance2> RoomObjectCreateBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  const Distance2 place = pointer.World2DPosition;
  // Must precede `IsOverSocket` and `FindPosition`, which both depend on the pointer set here.
  // Over a socket the pointer itself is the only point, so corners cannot pull the object away.
  _plugging.SetPointer(place);
  if (_plugging.IsOverSocket()) return {place};
  const auto position = FindPosition(place, place);
  // Passing the same place twice gives the position without snapping. If there is none, nothing
  // snaps.
  return position ? ObjectSnapping::GetPoints(*_preview, *position, Context().Room()) : std::vector<Distance2>();
}

Ref<IConstraint> RoomObjectCreateBehavior::GetConstraint(const PointEventPosition& pointer) {
  // The place in a socket is fixed by the other object, so the limits of the base class are lifted
  // there.
  if (_plugging.IsOverSocket()) return EmptyConstraint::Instance();
  return BoxPlacingTool::GetConstraint(pointer);
}

}  // namespace tessor::FloorBehaviors
