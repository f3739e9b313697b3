/*
 * Brackets a drag between locking the selection and one commit, with both ways of ending it
 * meeting in `UnlockAndCommit`.
 */
#include "views/base/EditDrag.h"

#include "commands/core/CommandBase.h"
#include "views/base/ToolBehavior.h"

namespace tessor {

void EditDrag::Begin(bool holdsView) {
  _isRunning = true;
  _tool.Snap = true;
  _tool.Context().IsSelectionLocked = true;
  _tool.Context().IsOneFingerOffsetLocked = holdsView;
  if (ShowBound) ShowBound(false);
}

void EditDrag::End(const std::function<Ref<CommandBase>()>& makeLast) {
  if (!_isRunning) return;
  try {
    if (const auto last = makeLast()) _tool.Context().CommandsAcceptor().Do(last);
  } catch (...) {
    UnlockAndCommit();
    throw;
  }
  UnlockAndCommit();
}

void EditDrag::TakeBack() {
  if (!_isRunning) return;
  // Must come before the commit, which would otherwise keep the edits.
  _tool.Context().CommandsAcceptor().Discard();
  UnlockAndCommit();
}

// The flag is cleared first, so a callback that calls `End` or `TakeBack` again does nothing.
// `Ended` is also called after `TakeBack`.
void EditDrag::UnlockAndCommit() {
  _isRunning = false;
  _tool.Snap = false;
  _tool.Context().Lock(false);
  if (ShowBound) ShowBound(true);
  _tool.Context().CommandsAcceptor().Commit();
  if (Ended) Ended();
}

}  // namespace tessor
