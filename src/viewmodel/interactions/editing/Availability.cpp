/*
 * Decides whether an editing command may be used at this moment, from the state of the tools, the
 * locks of the top strip, the selection and the clipboard. IsOffered only asks and changes
 * nothing, so it can be called at any time, for instance to refresh a button.
 */
#include "viewmodel/interactions/editing/Availability.h"
#include "viewmodel/UiCommandContext.h"

#include "commands/core/CommandsManager.h"
#include "model/elements/SurfaceRegion.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "viewmodel/ElementKinds.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"

namespace tessor {

namespace {

// Without a selection every cast gives null, so the answer is false.
bool CanBeDeleted(const IPickableItem* selection) {
  return dynamic_cast<const SurfaceRegion*>(selection) ||
         AnyKind([&]<class T>(const ElementKind<T>&) { return dynamic_cast<const T*>(selection) != nullptr; });
}

bool CanBeCentred(const IPickableItem* selection) {
  // A corner mural is a Mural too, so it has to be ruled out here, before the general test below.
  if (dynamic_cast<const Mural*>(selection)) return !dynamic_cast<const CornerMural*>(selection);
  return dynamic_cast<const RoomObject*>(selection) || dynamic_cast<const Aperture*>(selection);
}

}  // namespace

bool IsOffered(const UiCommandContext& context, Edit edit) {
  const bool isCreating = context.UiState.IsCreateModeToolActive;
  // An active creation tool blocks undo, redo, copy and paste, whatever the locks say.
  const bool isUndoLocked = isCreating || context.UiState.TopStrip.UndoRedoLocked;
  const bool isCopyLocked = isCreating || context.UiState.TopStrip.CopyPasteLocked;
  const auto selection = context.Framework.SelectionManager->Selection();
  switch (edit) {
    case Edit::Undo:
      return !isUndoLocked && context.CommandsManager().CanUndo();
    case Edit::Redo:
      return !isUndoLocked && context.CommandsManager().CanRedo();
    case Edit::Copy:
      return !isCopyLocked && context.Clipboard->CanCopySelection();
    case Edit::Paste:
      return !isCopyLocked && context.Clipboard->CanPasteCurrent();
    case Edit::Delete:
      return isCreating || CanBeDeleted(selection.get());  // without a selection, Delete ends the tool
    case Edit::Center:
      return CanBeCentred(selection.get());
  }
  // Each value of Edit returns above, so only a value outside the enumeration gets here.
  throw NotImplementedError();
}

}  // namespace tessor
