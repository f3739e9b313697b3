#pragma once
#include "utility/Stream.h"
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

struct Room;

namespace RoomCreationHelper {

// Replaces the room and shows it in a new plan view. The old selection and the undo stack are cleared.
void CreateRoom(UiCommandContext& context, Ref<Room> room);
// The first step of CreateRoom: swaps the room and clears the selection and the undo stack, but keeps the views.
void ReplaceRoom(UiCommandContext& context, Ref<Room> room);

}  // namespace RoomCreationHelper

namespace RoomInteractions {

void CreateDefaultRoom(UiCommandContext& context);
void CreateTShapeRoom(UiCommandContext& context);
void LoadTemplate(UiCommandContext& context, const Bytes& templateData);  // `templateData` is compressed JSON
// Replaces the room by the one in the JSON `text`, with its wall height set to Settings::DefaultWallHeight.
void OpenTemplate(UiCommandContext& context, const std::string& text);
void ClearCaches(UiCommandContext& context);

}  // namespace RoomInteractions

using USetDefaultRoom = Interaction<RoomInteractions::CreateDefaultRoom>;
using USetTShapeRoom = Interaction<RoomInteractions::CreateTShapeRoom>;
using ULoadTemplateFromFile = Interaction<RoomInteractions::LoadTemplate>;
using UClearDBCaches = Interaction<RoomInteractions::ClearCaches>;

}  // namespace tessor
