/*
 * Decides what a pressed key does, in a fixed order. Undo, redo, copy, paste and Delete come first
 * and are skipped in the middle of a drag. The key then goes to the view, unless undo or redo has
 * replaced that view. Escape and Tab are handled last, so that the view's own tools can react
 * before the selection or the active tool changes.
 */
#include "commands/updates/UpdatesManager.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/editing/Availability.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "viewmodel/interactions/editing/SelectionInteractions.h"
#include "viewmodel/interactions/editing/UndoInteractions.h"
#include "viewmodel/interactions/input/InputInteractions.h"
#include "views/base/Events.h"
#include "views/base/View2DBase.h"
#include "views/input/KeyboardShortcuts.h"

namespace tessor {

namespace {

// Whether a tool is dragging an element and has uncommitted changes. Undo, paste and Delete are ignored then, or they
// would pull the element from under the tool.
bool IsInMidDrag(const UiCommandContext& context) {
  // False whenever a create tool is active, even with uncommitted changes; whether undo or paste
  // is possible is then up to `IsOffered`.
  return !context.UiState.IsCreateModeToolActive &&
         !As<UpdatesManager>(context.Framework.UpdatesManager)->ChangesCommited();
}

void ProcessCopyPasteKeyboardEvent(UiCommandContext& context, const KeyboardEvent& e) {
  if (KeyboardShortcuts::Copy.Matches(e) && IsOffered(context, Edit::Copy)) context.Clipboard->Copy();
  if (KeyboardShortcuts::Paste.Matches(e) && IsOffered(context, Edit::Paste)) context.Clipboard->Paste();
}

// Drops the selection and ends a create tool, panning or the ruler, whichever are active. Each of
// these reports the key as handled, so one press can send the event several times.
void Cancel(UiCommandContext& context) {
  UiState& state = context.UiState;
  Event<>& handled = state.Events.Misc.EscapeKeyHandledInCore;
  // Asked before the deselection is queued, so that Escape counts as handled only if something was
  // selected.
  if (context.Framework.SelectionManager->Selection()) handled.Send();
  context.Framework.SelectionManager->QueueForDeselect();
  if (state.IsCreateModeToolActive) {
    handled.Send();
    // With the wall tab open on the left, the right panel goes back to its wall page; otherwise it
    // keeps the page it shows.
    const bool isOfWalls = state.LeftPanel.ActiveTab() == UiTab::WallMural;
    const UiTabPage page = isOfWalls ? UiTabPage::Wall : state.RightPanel.ActiveTabPage();
    UHelper::LeaveCreateTool(context, page, UHelper::Reselect::Last);
  }
  if (state.BottomStrip.PanButtonState() || state.BottomStrip.RulerButtonState()) {
    UHelper::SetEmptyTool(context);
    handled.Send();
  }
  // Sent even if nothing was ended, so that the view's tools have the current right-angle setting.
  if (const auto view = context.CurrentView2D())
    view->ToolManager().EventBus.PushEvent(
        OrthogonalModeChangeEvent(state.RightPanel.WallTab.WallOrthogonalModeEnabled()));
}

void SelectNextWall(UiCommandContext& context) {
  const auto wall = context.Framework.SelectionManager->GetSelection<Wall>();
  // Without a selected wall, or after the last wall of an open outline, the selection stays as it
  // is.
  if (const auto next = wall ? WallExtensions::NextWall(*wall) : nullptr)
    context.Framework.SelectionManager->QueueForSelection(next);
}

}  // namespace

void UndoRedoHelper::ProcessUndoRedoKeyboardEvent(UiCommandContext& context, const KeyboardEvent& e) {
  if (KeyboardShortcuts::Undo.Matches(e) && IsOffered(context, Edit::Undo)) UndoInteractions::Undo(context);
  if (KeyboardShortcuts::Redo.Matches(e) && IsOffered(context, Edit::Redo)) UndoInteractions::Redo(context);
}

void InputInteractions::PressKey(UiCommandContext& context, const KeyboardEvent& e) {
  // Set before any shortcut runs, and also if the key goes no further.
  context.UiState.HeldModifiers = e.Modifier;
  // Kept for the comparison below, as a shortcut may switch to another view.
  const Ref<IView> view = context.CurrentView();
  // In the middle of a drag only these shortcuts are left out; the key still reaches the view.
  if (!IsInMidDrag(context)) {
    UndoRedoHelper::ProcessUndoRedoKeyboardEvent(context, e);
    ProcessCopyPasteKeyboardEvent(context, e);
    // Returns at once, so the view never receives this key outside a drag.
    if (KeyboardShortcuts::DeleteSelection.Matches(e)) return SelectionInteractions::Delete(context);
  }
  if (context.CurrentView() != view) return;  // undo has opened another one, to show what it changed
  // The view gets the key first and may end its own tool on Escape; Cancel then ends whatever tool is still active.
  Send<&IInputEventsListener::OnKeyDown>(context, e);
  if (KeyboardShortcuts::Cancel.Matches(e)) Cancel(context);
  if (KeyboardShortcuts::Tab.Matches(e)) SelectNextWall(context);
}

}  // namespace tessor
