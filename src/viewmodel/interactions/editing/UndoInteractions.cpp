#include "viewmodel/interactions/editing/UndoInteractions.h"

#include "commands/core/CommandsManager.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UnseenRegions.h"

namespace tessor {

void UndoInteractions::Undo(UiCommandContext& context) {
  context.CommandsManager().Undo();
  UnseenRegions::DeselectAfterUndoOrRedo(context);
}

void UndoInteractions::Redo(UiCommandContext& context) {
  context.CommandsManager().Redo();
  UnseenRegions::DeselectAfterUndoOrRedo(context);
}

}  // namespace tessor
