/*
 * Declares undo and redo of one step, each wrapped in an Interaction type for the user interface.
 */
#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

namespace UndoInteractions {

void Undo(UiCommandContext& context);
void Redo(UiCommandContext& context);

}  // namespace UndoInteractions

using UUndoCommand = Interaction<UndoInteractions::Undo>;
using URedoCommand = Interaction<UndoInteractions::Redo>;

}  // namespace tessor
