#include "views/plan/floor/tools/RoomObjectCreateBehavior.h"

#include "commands/EditInfos.h"
#include "commands/RoomObjectCommands.h"
#include "model/ISelectionManager.h"
#include "model/RoomObject.h"
#include "model/Settings.h"
#include "views/Events.h"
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

Ref<UiAdapterShape<PolygonShape>> MakeOutline() {
  return MakeDrawable(PolygonShape({}, {Settings::FloorViewRoomObjectFillColor}, {Settings::ConstructionStrokeColor}),
                      ZIndexHint::Gizmo, {New<RoomObjectPreviewTag>()});
}

Ref<RoomObject> MakePreview(Ref<RoomObjectData> data) {
  const auto object = New<RoomObject>(std::move(data));
  object->Position->Scale = object->Data->Dimensions;
  object->Position->Location = RoomObjectPlacementHelper::GetRoomObjectMountingPosition({}, *object->Data);
  return object;
}

}  // namespace

RoomObjectCreateBehavior::RoomObjectCreateBehavior(Ref<RoomObjectData> roomObjectData)
    : RoomObjectCreateBehavior(MakePreview(std::move(roomObjectData))) {}

RoomObjectCreateBehavior::RoomObjectCreateBehavior(const Ref<RoomObject>& preview)
    : BoxPlacingTool(preview, preview, preview->Data->DimensioningType, MakeOutline()),
      _preview(preview),
      _picture(MakePicture(*preview->Data)) {
  Preview->AddItem(_picture);
  ObjectSnapping::Register(*this, [this] { return _preview; });
}

void RoomObjectCreateBehavior::MovePreview(Distance2 snapped, Distance2 unsnapped) {
  BoxPlacingTool::MovePreview(snapped, unsnapped);
  Image& picture = *_picture->Change();
  picture.Location = Position().Location.XY().ToMM();
  picture.Rotation = Position().Rotation;
}

bool RoomObjectCreateBehavior::Place() {
  const auto creation = New<CreateRoomObjectCommand>(Context().Room(), Position(), _preview->Data);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewRoomObject);
  PushEvent(CrossBehaviorInteractionEvents::RoomObjectPlaceBehaviorDeactivateEvent(creation->NewRoomObject));
  return true;
}

void RoomObjectCreateBehavior::Cancel() {
  PushEvent(CrossBehaviorInteractionEvents::RoomObjectPlaceBehaviorDeactivateEvent({}));
}

std::vector<Distance2> RoomObjectCreateBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  return ObjectSnapping::GetPoints(*_preview, GetPositionAt(pointer.World2DPosition, pointer.World2DPosition),
                                   Context().Room());
}

}  // namespace tessor::FloorBehaviors
