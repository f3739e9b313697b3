/*
 * Declares the functions behind the wall tools and wraps each of them in a Command type. The three
 * setters take a Distance by value and name one key for it, "length", "thickness" or "height". The
 * other four take only the context, so their Command types have no key.
 */
#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

namespace WallCommands {

void ToggleDrawing(UiCommandContext& context);
void ToggleOrthogonalMode(UiCommandContext& context);
void EnableLengthInput(UiCommandContext& context);
void CloseRoom(UiCommandContext& context);
void SetLength(UiCommandContext& context, Distance length);  // of the wall being drawn, or of the selected one
void SetThickness(UiCommandContext& context, Distance thickness);
void SetHeight(UiCommandContext& context, Distance height);  // of all walls

}  // namespace WallCommands

using UDrawWallButtonClick = Command<WallCommands::ToggleDrawing>;
using UButtonOrthoModeClick = Command<WallCommands::ToggleOrthogonalMode>;
using UEnableWallLengthInput = Command<WallCommands::EnableLengthInput>;
using UCloseRoom = Command<WallCommands::CloseRoom>;
using USetWallLength = Command<WallCommands::SetLength, "length">;
using USetWallThickness = Command<WallCommands::SetThickness, "thickness">;
using USetWallHeight = Command<WallCommands::SetHeight, "height">;

}  // namespace tessor
