#pragma once
#include "viewmodel/commands/Command.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {

namespace DimensionCommands {

// Applies a `distance` that was typed into a dimension line of the selected element. `text` is the line's old text.
void Edit(UiCommandContext& context, Float2 direction, const std::string& text, EditType editType, Distance& distance);

}  // namespace DimensionCommands

using UOnDimensionEditedCommand =
    Command<DimensionCommands::Edit, "objectDirection", "objectText", "objectEditType", "objectDistance">;

}  // namespace tessor
