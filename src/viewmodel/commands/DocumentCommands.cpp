/*
 * Starts, opens and saves projects by showing pages and dialogs and acting on their callbacks. New
 * and Open first go through AskToSave and do their work in the function given to it, so a
 * cancelled question leaves the project as it was. DeleteAll does not ask, and it leaves the
 * attachments alone; New removes those itself.
 */
#include "viewmodel/commands/DocumentCommands.h"

#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "model/settings/Settings.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/CommandTools.h"
#include "viewmodel/commands/RoomCommands.h"
#include "viewmodel/commands/StorageCommands.h"
#include "viewmodel/commands/TabCommands.h"
#include "viewmodel/commands/ViewCommands.h"

namespace tessor {

namespace {

// A new project must not inherit the previous customer's photos and notes.
void RemoveAttachments(UiCommandContext& context) {
  Document& document = *context.Framework.Document;
  document.Attachments.clear();
  document.AttachmentCollection.clear();
  // Sent after both lists are cleared, so that listeners receive the empty collection.
  context.UiState.Events.DocumentAttachments.DocumentAttachmentsChanged.Send(document.AttachmentCollection);
}

void ShowOpenPage(UiCommandContext& context) {
  MiscStates& misc = context.UiState.Misc;
  OpenRoomUICallbacks page;
  // The callbacks can run after this function has returned. They hold references to the context
  // and its UI state, which must outlive the page. If opening throws, HideOpenUI is not reached.
  page.OpenCallback = [&context, &misc](std::shared_ptr<Stream> data) {
    context.Framework.SelectionManager->QueueForDeselect();
    StorageCommands::OpenProject(context, Ref<Stream>(std::move(data)));
    misc.HideOpenUI();
  };
  page.CancelCallback = [&misc] { misc.HideOpenUI(); };
  misc.ShowOpenUI(page);
}

}  // namespace

void DocumentCommands::New(UiCommandContext& context) {
  AskToSave(context, [&context] {
    DeleteAll(context);
    RemoveAttachments(context);
    context.UiState.Saved.Become();
  });
}

void DocumentCommands::Open(UiCommandContext& context) {
  AskToSave(context, [&context] { ShowOpenPage(context); });
}

void DocumentCommands::Save(UiCommandContext& context) {
  SaveRoomUICallbacks page;
  page.SaveCallback = page.CancelCallback = [&context] { context.UiState.Misc.HideSaveUI(); };
  context.UiState.Misc.ShowSaveUI(page);
}

void DocumentCommands::DeleteAll(UiCommandContext& context) {
  UHelper::SetEmptyTool(context);
  RoomCreationHelper::ReplaceRoom(context, New<Room>(Settings::DefaultWallHeight));
  context.UiState.HideDialog();
  ViewCommands::SetFloorView(context);
  TabCommands::OpenWallMural(context, false);
}

}  // namespace tessor
