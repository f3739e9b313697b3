/*
 * Looks up the room and the services in the framework on each call, so that behaviours follow it
 * when these change.
 */
#include "views/base/ToolContext.h"

#include "model/project/Framework.h"
#include "views/input/IUiAdapter.h"

namespace tessor {

Room& ToolContext::Room() const { return Framework.Room(); }
ICommandsAcceptor& ToolContext::CommandsAcceptor() const { return *Framework.CommandsAcceptor; }
ISelectionManager& ToolContext::SelectionManager() const { return *Framework.SelectionManager; }
IUpdatesManager& ToolContext::UpdatesManager() const { return *Framework.UpdatesManager; }

void ToolContext::SetCursor(Cursor cursor) {
  // Without an adapter the request is dropped.
  if (UiAdapter) UiAdapter->SetCursor(cursor);
}

}  // namespace tessor
