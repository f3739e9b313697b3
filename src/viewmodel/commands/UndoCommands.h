/*
 * Declares undo and redo and binds each to a Command type that takes no further values.
 */
#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

namespace UndoCommands {

void Undo(UiCommandContext& context);
void Redo(UiCommandContext& context);

}  // namespace UndoCommands

using UUndoCommand = Command<UndoCommands::Undo>;
using URedoCommand = Command<UndoCommands::Redo>;

}  // namespace tessor
