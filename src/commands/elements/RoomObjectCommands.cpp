/*
 * Makes a room object from its data and a box, and passes it to the create command, which also
 * offers it as `NewRoomObject`.
 */
#include "commands/elements/RoomObjectCommands.h"

#include "model/elements/RoomObject.h"

namespace tessor {
namespace {

// Only the location and rotation of `info` are used; the size comes from the data's Dimensions.
// They are read through the object, as `data` has been moved from by then.
Ref<RoomObject> MakeRoomObject(const BoxObjectPositionInfo& info, Ref<RoomObjectData> data) {
  const Ref<RoomObject> object = New<RoomObject>(std::move(data));
  *object->Position = {info.Location, info.Rotation, object->Data->Dimensions};
  return object;
}

}  // namespace

CreateRoomObjectCommand::CreateRoomObjectCommand(Room& room, const BoxObjectPositionInfo& info,
                                                 Ref<RoomObjectData> roomObjectData)
    : CreateRoomObjectCommand(room, MakeRoomObject(info, std::move(roomObjectData))) {}

CreateRoomObjectCommand::CreateRoomObjectCommand(Room& room, const Ref<RoomObject>& object)
    : CreateElementCommand(room, object), NewRoomObject(object) {}

}  // namespace tessor
