#include "viewmodel/commands/RoomCommands.h"

#include "commands/CommandsManager.h"
#include "commands/UpdatesManager.h"
#include "model/Framework.h"
#include "model/ISelectionManager.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"

namespace tessor {

void RoomCreationHelper::ReplaceRoom(UiCommandContext& context, Ref<Room> room) {
  IUpdatesManager& updates = *context.Framework.UpdatesManager;
  CommandsManager& commands = context.CommandsManager();
  commands.Discard();
  // Everybody still hears what became of the old room.
  updates.UpdateConnectorsAndRaiseEvents(context.Framework.Room());
  commands.Clear();
  context.Framework.SelectionManager->QueueForDeselect();
  context.Framework.Document->Room = std::move(room);
  updates.InvalidateRoom();

  MiscStates& misc = context.UiState.Misc;
  misc.LastSelectedAperture = {};
  misc.LastSelectedRoofBevel = {};
  misc.LastSelectedMural = {};
  misc.LastSelectedRoomObject = {};
  misc.LastSelectedWall = {};
}

}  // namespace tessor
