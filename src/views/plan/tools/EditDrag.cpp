/*
 * Locks the selection and turns on snapping when a drag begins, and undoes both before it commits
 * the drag's commands.
 */
#include "views/plan/tools/EditDrag.h"

#include "commands/core/CommandBase.h"
#include "views/base/ToolBehavior.h"

namespace tessor {

void EditDrag::Begin(bool isTouch) {
  _isRunning = true;
  _tool.Snap = true;
  _tool.Context().IsSelectionLocked = true;
  _tool.Context().IsOneFingerOffsetLocked = isTouch;
  if (ShowBound) ShowBound(false);
}

void EditDrag::End(Ref<CommandBase> last) {
  if (!_isRunning) return;
  // Cleared first, so that another call while the commands run does nothing.
  _isRunning = false;
  _tool.Snap = false;
  _tool.Context().IsSelectionLocked = false;
  _tool.Context().IsOneFingerOffsetLocked = false;
  if (ShowBound) ShowBound(true);

  ICommandsAcceptor& commands = _tool.Context().CommandsAcceptor();
  if (last) commands.Do(std::move(last));
  commands.Commit();
  if (Ended) Ended();
}

}  // namespace tessor
