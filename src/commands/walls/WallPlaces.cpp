#include "commands/walls/WallPlaces.h"

#include "commands/core/CompositeCommand.h"
#include "commands/walls/WallCommands.h"
#include "model/room/Room.h"

namespace tessor {

Ref<CommandBase> MakeMoveCommand(Room& room, const WallPlaces& places) {
  const Ref<CompositeCommand> move = New<CompositeCommand>();
  for (const auto& [wall, start, end, runsOn] : places)
    if (start != wall->StartKnot->Location || end != wall->EndKnot->Location)
      move->Add(New<WallMoveCommand>(wall, room.Floor, room.Ceiling, start, end));
  return move;
}

}  // namespace tessor
