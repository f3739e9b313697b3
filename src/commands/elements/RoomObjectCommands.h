#pragma once
#include "commands/core/ElementCommands.h"

namespace tessor {

struct BoxObjectPositionInfo;
struct RoomObjectData;

class CreateRoomObjectCommand : public CreateElementCommand<RoomObject> {
 public:
  // The object gets its catalogue size; the Scale of `info` is ignored.
  CreateRoomObjectCommand(Room& room, const BoxObjectPositionInfo& info, Ref<RoomObjectData> roomObjectData);

  const Ref<RoomObject> NewRoomObject;

 private:
  CreateRoomObjectCommand(Room& room, const Ref<RoomObject>& object);
};

struct DeleteRoomObjectCommand : DeleteElementCommand<RoomObject> {
  using DeleteElementCommand::DeleteElementCommand;
};

}  // namespace tessor
