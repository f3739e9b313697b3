#pragma once
#include "commands/core/CompositeCommand.h"
#include "utility/Ref.h"

// Each function makes one command that deletes an element and everything bound to it, the bound children first. They
// raise a NotImplementedError for a child that can't be deleted; the room is unchanged then.
namespace tessor {

struct Mural;
struct RoofBevel;
struct Room;
struct RoomObject;
struct Wall;

namespace WallDeleteCommandMaker {
Ref<CompositeCommand> CreateWallDeleteCommand(const Ref<Wall>& wall, Room& room);
}
namespace RoofBevelDeleteCommandMaker {
Ref<CompositeCommand> CreateRoofBevelDeleteCommand(const Ref<RoofBevel>& roofBevel, Room& room);
}
namespace MuralDeleteCommandMaker {
Ref<CompositeCommand> CreateMuralDeleteCommand(const Ref<Mural>& mural, Room& room);
}
namespace RoomObjectDeleteCommandMaker {
Ref<CompositeCommand> CreateRoomObjectDeleteCommand(Room& room, const Ref<RoomObject>& roomObject);
}

}  // namespace tessor
