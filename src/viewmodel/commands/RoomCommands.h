#pragma once
#include "utility/Stream.h"
#include "viewmodel/commands/Command.h"

namespace tessor {

struct Room;

namespace RoomCreationHelper {

// The one way to show another room: in the plan, with nothing selected or to undo from before.
void CreateRoom(UiCommandContext& context, Ref<Room> room);
// Its first half: the same views go on with another room.
void ReplaceRoom(UiCommandContext& context, Ref<Room> room);

}  // namespace RoomCreationHelper

namespace RoomCommands {

void CreateDefaultRoom(UiCommandContext& context);
void CreateTShapeRoom(UiCommandContext& context);
void LoadTemplate(UiCommandContext& context, const Bytes& templateData);  // compressed, as templates are stored
void OpenTemplate(UiCommandContext& context, const std::string& text);    // with walls as high as the settings say
void ClearCaches(UiCommandContext& context);

}  // namespace RoomCommands

using USetDefaultRoom = Command<RoomCommands::CreateDefaultRoom>;
using USetTShapeRoom = Command<RoomCommands::CreateTShapeRoom>;
using ULoadTemplateFromFile = Command<RoomCommands::LoadTemplate>;
using UClearDBCaches = Command<RoomCommands::ClearCaches>;

}  // namespace tessor
