#pragma once
#include "viewmodel/commands/Command.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {

namespace DimensionCommands {

// Applies a `distance` that was typed into a dimension line of the selected element, where the line measured
// `measured`.
void Edit(UiCommandContext& context, Float2 direction, Distance measured, EditType editType, Distance& distance);

}  // namespace DimensionCommands

using UOnDimensionEditedCommand =
    Command<DimensionCommands::Edit, "objectDirection", "objectMeasured", "objectEditType", "objectDistance">;

}  // namespace tessor
