/*
 * Handles the start, opening and saving of a project as far as the user sees it: the question, the
 * pages and the clearing of the old room. New and Open put their work into a callback for
 * AskToSave, so they replace nothing themselves before it runs. DeleteAll does not ask, so a
 * caller that needs the question must put it first, as New does.
 */
#include "viewmodel/interactions/document/DocumentInteractions.h"

#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "model/settings/Settings.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/document/StorageInteractions.h"
#include "viewmodel/interactions/sidebrowser/TabInteractions.h"
#include "viewmodel/interactions/views/ViewInteractions.h"

namespace tessor {

namespace {

// A new project must not inherit the previous customer's photos and notes.
void RemoveAttachments(UiCommandContext& context) {
  Document& document = *context.Framework.Document;
  document.Attachments.clear();
  document.AttachmentCollection.clear();
  // Sends the list just emptied, so that the panels stop showing the old entries.
  context.UiState.Events.DocumentAttachments.DocumentAttachmentsChanged.Send(document.AttachmentCollection);
}

void ShowOpenPage(UiCommandContext& context) {
  MiscStates& misc = context.UiState.Misc;
  OpenRoomUICallbacks page;
  // The callbacks are stored in the page and can run after this function has returned, so
  // `context` must live as long as the page is open.
  page.OpenCallback = [&context, &misc](std::shared_ptr<Stream> data) {
    // The selection belongs to the room that is about to be replaced.
    context.Framework.SelectionManager->QueueForDeselect();
    StorageInteractions::OpenProject(context, Ref<Stream>(std::move(data)));
    misc.HideOpenUI();
  };
  page.CancelCallback = [&misc] { misc.HideOpenUI(); };
  misc.ShowOpenUI(page);
}

}  // namespace

void DocumentInteractions::New(UiCommandContext& context) {
  AskToSave(context, [&context] {
    DeleteAll(context);
    // DeleteAll is not enough, because ReplaceRoom keeps the attachments that the project itself
    // lists.
    RemoveAttachments(context);
    context.UiState.Saved.Become();
  });
}

void DocumentInteractions::Open(UiCommandContext& context) {
  AskToSave(context, [&context] { ShowOpenPage(context); });
}

void DocumentInteractions::Save(UiCommandContext& context) {
  SaveRoomUICallbacks page;
  page.SaveCallback = page.CancelCallback = [&context] { context.UiState.Misc.HideSaveUI(); };
  context.UiState.Misc.ShowSaveUI(page);
}

void DocumentInteractions::DeleteAll(UiCommandContext& context) {
  // The tool goes first, while the room it may be working on still exists.
  UHelper::SetEmptyTool(context);
  RoomCreationHelper::ReplaceRoom(context, New<Room>(Settings::DefaultWallHeight));
  context.UiState.HideDialog();
  // ReplaceRoom leaves the views alone, so the view and the tab are set here.
  ViewInteractions::SetFloorView(context);
  TabInteractions::OpenWallMural(context, false);
}

}  // namespace tessor
