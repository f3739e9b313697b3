#pragma once
#include "viewmodel/interactions/Interaction.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {

class Framework;
class UiState;

// Interactions that work on the selected element, whatever its type.
namespace SelectionInteractions {

// Deletes the selection; of a covered area only the covering, which leaves the bare area selected. Without a selection,
// leaves the tool that draws, places or covers something. Nothing else is selected afterwards.
void Delete(UiCommandContext& context);
void SelectNext(UiCommandContext& context);
void SelectPrevious(UiCommandContext& context);
// Switches the view to the next or previous wall.
void SwitchWall(UiCommandContext& context, WallIterationType direction);

// Center moves the selected mural, object or aperture to the middle of its wall.
void Center(UiCommandContext& context);
void CenterAperture(UiCommandContext& context);

// Gives all walls and murals the covering that was laid last on one wall.
void ApplyToAllWalls(UiCommandContext& context);
// False if the covering that was laid last has been undone or doesn't cover a whole wall.
bool HasCoveringForAllWalls(const Framework& planner, const UiState& state);
// Also false while something else is selected.
bool CanApplyToAllWalls(const Framework& planner, const UiState& state);

}  // namespace SelectionInteractions

using UDeleteButtonClick = Interaction<SelectionInteractions::Delete>;
using UNextItemButtonClick = Interaction<SelectionInteractions::SelectNext>;
using UPreviousItemButtonClick = Interaction<SelectionInteractions::SelectPrevious>;
using UNextPreviousWallIterationCommand = Interaction<SelectionInteractions::SwitchWall, "IterationType">;
using UCenterSelectionCommand = Interaction<SelectionInteractions::Center>;
using UCenterSelectedApertureCommand = Interaction<SelectionInteractions::CenterAperture>;
using UApplyToAllWalls = Interaction<SelectionInteractions::ApplyToAllWalls>;

}  // namespace tessor
