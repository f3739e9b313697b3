#include "viewmodel/interactions/document/RoomInteractions.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "catalogue/resources/ResourceDownloadManager.h"
#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "commands/walls/WallCommands.h"
#include "files/RoomJson.h"
#include "files/StringCompressor.h"
#include "model/elements/Wall.h"
#include "model/elements/WallKnot.h"
#include "model/project/Attachments.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/RoomsMaker.h"
#include "model/settings/Settings.h"
#include "model/text/JsonValues.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/document/StorageInteractions.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "viewmodel/interactions/sidebrowser/SidebrowserPopulation.h"
#include "viewmodel/interactions/sidebrowser/TabInteractions.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/navigation/NavigationView.h"

namespace tessor {
namespace {

// Drops the attachments of the old room's elements, which no panel could show or delete once that room is gone.
void KeepOnlyOwnAttachments(Document& document) {
  std::erase_if(document.AttachmentCollection, [&](const Ref<IAttachment>& attachment) {
    return std::ranges::count(document.Attachments, attachment->AttachmentId) == 0;
  });
}

// Gives a ready-made room the walls that the settings name for new rooms, as if they were typed into its panel. Walls
// of several thicknesses keep them, since a partition is thinner than an outer wall.
void TakeWallsFromSettings(UiCommandContext& context, Room& room) {
  // Tiles keep their place only on surfaces that are built already.
  context.Framework.UpdatesManager->UpdateConnectorsAndRaiseEvents(room);
  CommandsManager& commands = context.CommandsManager();
  commands.Do(New<SetWallHeightCommand>(room, Settings::DefaultWallHeight));
  const auto isLikeFirst = [&](const Ref<Wall>& wall) { return wall->Thickness == room.Walls.front()->Thickness; };
  if (std::ranges::all_of(room.Walls, isLikeFirst))
    for (const Ref<Wall>& wall : room.Walls)
      commands.Do(New<SetWallParametersCommand>(wall, wall->EndKnot->Location, Settings::DefaultWallThickness, room));
  commands.Commit();
  commands.Clear();
}

}  // namespace

void RoomCreationHelper::ReplaceRoom(UiCommandContext& context, Ref<Room> room) {
  IUpdatesManager& updates = *context.Framework.UpdatesManager;
  CommandsManager& commands = context.CommandsManager();
  commands.Discard();
  // Pending update events of the old room are raised before it is replaced, so that no subscriber misses them.
  updates.UpdateConnectorsAndRaiseEvents(context.Framework.Room());
  commands.Clear();
  context.Framework.SelectionManager->QueueForDeselect();
  context.Framework.Document->Room = std::move(room);
  KeepOnlyOwnAttachments(*context.Framework.Document);
  updates.InvalidateRoom();
}

void RoomCreationHelper::CreateRoom(UiCommandContext& context, Ref<Room> room) {
  UHelper::SetEmptyTool(context);
  ReplaceRoom(context, room);

  UiState& state = context.UiState;
  state.SetView(ViewTypes::Floor, MakeView<FloorView>(context.Framework, &state.UiAdapter()));
  state.SetNavigationView(MakeView<NavigationView>(context.Framework, &state.UiAdapter()),
                          Settings::NavigationViewAdditionalScale);
  context.Clipboard->SetAcceptor(MakeFloorViewAcceptor());
  state.RightPanel.WallTab.CloseRoomButtonEnabled.Set(true);
  state.RightPanel.WallTab.WallOrthogonalModeButtonEnabled.Set(true);
  state.Misc.MainUiVisible.Set(true);

  if (!room->Walls.empty()) {
    state.Misc.WallOfNewRoom = room->Walls.front();
    context.Framework.SelectionManager->QueueForSelection(room->Walls.front());
  }
  TabInteractions::OpenWallMural(context, false);
  context.CurrentView2D()->FrameAll(false);
}

void RoomInteractions::CreateDefaultRoom(UiCommandContext& context) {
  RoomCreationHelper::CreateRoom(context, New<Room>(Settings::DefaultWallHeight));
}

void RoomInteractions::CreateTShapeRoom(UiCommandContext& context) {
  const auto make = [](auto from, float barLength, float barDepth, float stemOffset, float stemLength,
                       float stemWidth) {
    return RoomsMaker::MakeTShapeRoom(from(barLength), from(barDepth), from(stemOffset), from(stemLength),
                                      from(stemWidth));
  };
  const bool isMetric = Settings::OutputUnits == Settings::Units::Metric;
  RoomCreationHelper::CreateRoom(context, isMetric ? make(Distance::FromCM, 400, 140, 150, 100, 150)
                                                   : make(Distance::FromInches, 168, 60, 48, 48, 72));
}

void RoomInteractions::LoadTemplate(UiCommandContext& context, const Bytes& templateData) {
  RoomCreationHelper::CreateRoom(context, ParseRoom(ParseJson(StringCompressor::Decompress(templateData))));
}

void RoomInteractions::OpenTemplate(UiCommandContext& context, const std::string& text) {
  Ref<Room> room;
  try {
    room = ParseRoom(ParseJson(text));
  } catch (const std::exception& error) {
    return StorageInteractions::TellWhyNotOpened(context, error);
  }
  RoomCreationHelper::CreateRoom(context, room);
  TakeWallsFromSettings(context, *room);
  // With photos or notes that stay, it is still the same project.
  if (!HasPhotosOrNotes(*context.Framework.Document)) context.UiState.Saved.Become();
}

void RoomInteractions::ClearCaches(UiCommandContext& context) {
  if (const auto downloads = context.Framework.ResourceDownloadManager) downloads->ClearCaches();
  // The catalogue lists will be reloaded as new nodes, so each tab's remembered manufacturer and series must go too.
  context.CatalogueRequests->ClearCaches();
  context.UiState.Sidebrowser.ForgetTabInfo();
}

}  // namespace tessor
