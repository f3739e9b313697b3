/*
 * Puts a new room into the document in place of the old one, and builds the default and T-shaped
 * rooms to start from. The makers only build a Room; ReplaceRoom then ends all work on the old
 * room before it swaps, and makes the views take up the new one.
 */
#include "viewmodel/commands/RoomCommands.h"

#include "commands/CommandsManager.h"
#include "commands/UpdatesManager.h"
#include "model/Framework.h"
#include "model/ISelectionManager.h"
#include "model/RoomsMaker.h"
#include "model/Settings.h"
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
  // These would still refer to elements of the old room. LastOrFirstWall in ViewCommands.cpp, for
  // one, returns the remembered wall without looking for it in the room.
  misc.LastSelectedAperture = {};
  misc.LastSelectedRoofBevel = {};
  misc.LastSelectedMural = {};
  misc.LastSelectedRoomObject = {};
  misc.LastSelectedWall = {};
}

void RoomCommands::CreateDefaultRoom(UiCommandContext& context) {
  RoomCreationHelper::CreateRoom(context, New<Room>(Settings::DefaultWallHeight));
}

void RoomCommands::CreateTShapeRoom(UiCommandContext& context) {
  const auto make = [](auto from, float barLength, float barDepth, float stemOffset, float stemLength,
                       float stemWidth) {
    return RoomsMaker::MakeTShapeRoom(from(barLength), from(barDepth), from(stemOffset), from(stemLength),
                                      from(stemWidth));
  };
  // Each unit system has its own round sizes rather than converted ones: the bar is 400 cm long in
  // metric, but 168 inches, about 427 cm, otherwise.
  const bool isMetric = Settings::OutputUnits == Settings::Units::Metric;
  RoomCreationHelper::CreateRoom(context, isMetric ? make(Distance::FromCM, 400, 140, 150, 100, 150)
                                                   : make(Distance::FromInches, 168, 60, 48, 48, 72));
}

}  // namespace tessor
