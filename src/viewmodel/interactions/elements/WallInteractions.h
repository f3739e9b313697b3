/*
 * Declares the actions of the wall panel and binds each one to a command type. The string in a
 * binding is the key under which the command's value is recorded.
 */
#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

namespace WallInteractions {

void ToggleDrawing(UiCommandContext& context);
void ToggleOrthogonalMode(UiCommandContext& context);
// Does nothing unless a create tool is active.
void EnableLengthInput(UiCommandContext& context);
// Tells the user why if the outline can't be closed.
void CloseRoom(UiCommandContext& context);
void SetLength(UiCommandContext& context, Distance length);  // of the wall being drawn, or of the selected one
// While walls are drawn it sets the tool's thickness, otherwise that of the selected wall.
void SetThickness(UiCommandContext& context, Distance thickness);
void SetHeight(UiCommandContext& context, Distance height);  // of all walls

}  // namespace WallInteractions

using UDrawWallButtonClick = Interaction<WallInteractions::ToggleDrawing>;
using UButtonOrthoModeClick = Interaction<WallInteractions::ToggleOrthogonalMode>;
using UEnableWallLengthInput = Interaction<WallInteractions::EnableLengthInput>;
using UCloseRoom = Interaction<WallInteractions::CloseRoom>;
using USetWallLength = Interaction<WallInteractions::SetLength, "length">;
using USetWallThickness = Interaction<WallInteractions::SetThickness, "thickness">;
using USetWallHeight = Interaction<WallInteractions::SetHeight, "height">;

}  // namespace tessor
