/*
 * Keeps one copied object and leaves to the acceptor of the current view how it is copied and
 * pasted. Whether the content fits is worked out when the content, the acceptor or the open tab
 * changes, and kept in `_accepted`, which CanPasteCurrent reads.
 */
#include "viewmodel/interactions/editing/ClipboardManager.h"

#include "model/elements/SurfaceRegion.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"

namespace tessor {

bool ClipboardManager::CanCopySelection() const {
  const auto selection = _context.Framework.SelectionManager->Selection();
  return selection && !As<Wall>(selection) && !As<RoofBevel>(selection);
}

// Needs a selection and an acceptor. The acceptor gets the original besides the clone, because
// only the original has its place in the room.
void ClipboardManager::Copy() {
  const auto selection = _context.Framework.SelectionManager->Selection();
  _content = _acceptor->Copy(_context, selection, selection->Clone());
  UpdateAcceptance();
}

void ClipboardManager::Paste() {
  if (!CanPasteCurrent()) throw InvalidOperationError("Acceptor can't accept current object!");
  _context.Framework.SelectionManager->QueueForDeselect();
  _acceptor->Paste(_context, _content);
}

void ClipboardManager::SetAcceptor(Ref<ICopyPasteAcceptor> acceptor) {
  _acceptor = std::move(acceptor);
  UpdateAcceptance();
}

// The order of the tests matters: acceptors dereference the copied object, so an empty clipboard
// must be ruled out first.
void ClipboardManager::UpdateAcceptance() {
  _accepted = _acceptor && !ClipboardEmpty() && _acceptor->CanAcceptCurrent(_content, _context);
}

void ClipboardInteractions::Copy(UiCommandContext& context) {
  if (!context.Clipboard->CanCopySelection()) throw InvalidOperationError("Copy is now allowed!");
  context.Clipboard->Copy();
}

void ClipboardInteractions::Paste(UiCommandContext& context) {
  if (!context.Clipboard->CanPasteCurrent()) throw InvalidOperationError("Can't paste object!");
  context.Clipboard->Paste();
}

}  // namespace tessor
