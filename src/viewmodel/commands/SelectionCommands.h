#pragma once
#include "viewmodel/commands/Command.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {

struct Room;

// What is done with the selected element, whatever it is.
namespace SelectionCommands {

// Without a selection, leaves the tool that draws, places or covers something.
void Delete(UiCommandContext& context);
void SelectNext(UiCommandContext& context);
void SelectPrevious(UiCommandContext& context);
// Shows the wall beside the one that is shown.
void SwitchWall(UiCommandContext& context, WallIterationType direction);

// To the middle of its wall
void Center(UiCommandContext& context);
void CenterAperture(UiCommandContext& context);

// Gives all walls and murals the covering that was laid last on one wall.
void ApplyToAllWalls(UiCommandContext& context);
// Not when that covering has been undone, or when the last one was laid on something else than a wall.
bool CanApplyToAllWalls(const Room& room, const UiState& state);

}  // namespace SelectionCommands

using UDeleteButtonClick = Command<SelectionCommands::Delete>;
using UNextItemButtonClick = Command<SelectionCommands::SelectNext>;
using UPreviousItemButtonClick = Command<SelectionCommands::SelectPrevious>;
using UNextPreviousWallIterationCommand = Command<SelectionCommands::SwitchWall, "IterationType">;
using UCenterSelectionCommand = Command<SelectionCommands::Center>;
using UCenterSelectedApertureCommand = Command<SelectionCommands::CenterAperture>;
using UApplyToAllWalls = Command<SelectionCommands::ApplyToAllWalls>;

}  // namespace tessor
