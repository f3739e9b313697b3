/*
 * Steps back or forward through the commands and then lets UnseenRegions adjust the selection.
 * That has to come second, as it depends on the room the step leaves behind.
 */
#include "viewmodel/commands/UndoCommands.h"

#include "commands/core/CommandsManager.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UnseenRegions.h"

namespace tessor {

void UndoCommands::Undo(UiCommandContext& context) {
  context.CommandsManager().Undo();
  UnseenRegions::DeselectAfterUndoOrRedo(context);
}

void UndoCommands::Redo(UiCommandContext& context) {
  context.CommandsManager().Redo();
  UnseenRegions::DeselectAfterUndoOrRedo(context);
}

}  // namespace tessor
