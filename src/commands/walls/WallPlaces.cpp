/*
 * Turns wanted wall places into one composite command made of single wall moves.
 */
#include "commands/walls/WallPlaces.h"

#include "commands/core/CompositeCommand.h"
#include "commands/walls/WallCommands.h"
#include "model/room/Room.h"

namespace tessor {

Ref<CommandBase> MakeMoveCommand(Room& room, const WallPlaces& places) {
  const Ref<CompositeCommand> move = New<CompositeCommand>();
  // Walls whose knots are already at both places add no move, so the composite stays empty if
  // nothing differs.
  for (const WallPlace& place : places)
    if (place.Start != place.Wall->StartKnot->Location || place.End != place.Wall->EndKnot->Location)
      move->Add(New<WallMoveCommand>(place.Wall, room.Floor, room.Ceiling, place.Start, place.End));
  return move;
}

}  // namespace tessor
