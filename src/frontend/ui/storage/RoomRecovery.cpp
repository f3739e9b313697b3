#include "frontend/ui/storage/RoomRecovery.h"

#include "frontend/storage/IFileSaveProvider.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/ProjectStores.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Document.h"
#include "model/text/Localization.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/SavedProject.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/document/StorageInteractions.h"

namespace tessor {

void RoomRecovery::Offer(OnRestored onRestored) {
  _onRestored = std::move(onRestored);
  engine::Guard([this] { _copies = AutosaveSlot::TakeCopies(); });
  OfferNext();
}

void RoomRecovery::OnDestroyed() {
  _copies.clear();  // the planner's next scene takes them
  Panel::OnDestroyed();
}

void RoomRecovery::OfferNext() {
  if (_copies.empty()) return;
  const Bytes room = _copies.front().Read();
  const ProjectPlace place = FindProject(room);
  const ProjectNow now = place.Now();
  const bool isNew = place.Address.empty() || now == ProjectNow::Gone || now == ProjectNow::Changed;
  const char* text = now == ProjectNow::Changed ? "CORE_MESSAGEBOX_AUTO_SAVE_CHANGED_TEXT"
                     : isNew                    ? "CORE_MESSAGEBOX_AUTO_SAVE_TEXT"
                                                : "CORE_MESSAGEBOX_AUTO_SAVE_PROJECT_TEXT";
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::YesNoCancel;
  dialog.DialogTitle = Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TITLE");
  dialog.DialogText = Localization::Format(text, {place.Name});
  dialog.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  dialog.DialogCancelButtonText = {};
  dialog.DialogConfirmAction = WhileAlive([this, room, place = isNew ? ProjectPlace() : place] {
    Hub().HideDialog();
    Restore(room, place);
  });
  dialog.DialogNoAction = WhileAlive([this] {
    engine::Guard([this] { _copies.front().Remove(); });  // a leftover copy does no harm
    Hub().HideDialog();
    Run(GoOnToNext());
  });
  dialog.DialogCancelAction = WhileAlive([this] {
    Hub().HideDialog();
    _copies.clear();  // so that another planner can offer them
  });
  Hub().DisplayDialog(dialog);
}

// Waits until no message or dialog is open, and a little longer, so that a double click on an answer doesn't answer the
// next question, too. Nothing is offered in place of a room that was begun meanwhile.
Routine RoomRecovery::GoOnToNext() {
  _copies.pop_front();
  do {
    co_await Wait::Until([] { return !UiHelper::Covered(); });
    co_await Wait::Seconds(0.6);
  } while (UiHelper::Covered());
  if (RoomExtensions::IsEmpty(Proxy().Framework.Room())) OfferNext();
}

// The stored project that an autosaved room changes, in the state that it had then. Without an address for a new
// project.
ProjectPlace RoomRecovery::FindProject(const Bytes& room) {
  ProjectPlace place = StorageInteractions::PlaceOfRoom(room);
  const auto store = place.Address.empty() ? nullptr : ProjectStores::Of(place, Starter(), [] {});
  if (store) place.ReadState = store->PlaceOf(place.Name).ReadState;
  return place;
}

// Opens the project that the room belongs to, and puts the room into it. Otherwise, saving the room under the project's
// name would delete the project's photos and notes.
void RoomRecovery::Restore(const Bytes& room, const ProjectPlace& place) {
  if (place.Address.empty()) return RestoreAlone(room, place);
  const auto alone = WhileAlive([this, room, place] {
    Hub().HideLoadingWindow();
    RestoreAlone(room, place, Localization::Format("CORE_MESSAGEBOX_AUTO_SAVE_ALONE_TEXT", {place.Name}));
  });
  Hub().DisplayLoadingWindow("UI_LOADING_LOADING_SAVED_ROOM");
  try {
    const Ref<IFileSaveProvider> store = ProjectStores::Of(place, Starter(), alone);
    if (!store) return alone();
    // The callback keeps the store, which would otherwise be gone before the cloud answers.
    store->OpenFile(place.Name, WhileAlive([this, room, place, store](const Ref<Stream>& project) {
                      PutBack(room, project, place);
                      Hub().HideLoadingWindow();
                    }));
  } catch (...) {
    engine::LogCurrentException();
    alone();
  }
}

// If the copy can't be read, it stays, and a message says why. Otherwise, `message` is shown unless it is empty.
void RoomRecovery::RestoreAlone(const Bytes& room, const ProjectPlace& place, const std::string& message) {
  UiCommandContext& context = Proxy().Actions.Context;
  try {
    Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(room, {});
  } catch (const std::exception& error) {
    StorageInteractions::TellWhyNotOpened(context, error);
    Run(GoOnToNext());
    return;
  }
  End(place);
  if (!message.empty()) ShowText(context, "CORE_MESSAGEBOX_AUTO_SAVE_ALONE_TITLE", message);
}

void RoomRecovery::PutBack(const Bytes& room, const Ref<Stream>& project, ProjectPlace place) {
  const std::string state = ProjectPlace::StateOf(*project);
  // A cloud only tells now that others have saved the project since.
  if (!place.State.empty() && place.State != state)
    return RestoreAlone(room, {}, Localization::Format("CORE_MESSAGEBOX_AUTO_SAVE_ALONE_CHANGED_TEXT", {place.Name}));
  Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(room, project);
  place.State = state;
  End(place);
}

void RoomRecovery::End(const ProjectPlace& place) {
  AutosaveSlot copy = std::move(_copies.front());
  _copies.clear();
  Hub().HideOverlayHelpElements();
  _onRestored(std::move(copy), place);
}

}  // namespace tessor
