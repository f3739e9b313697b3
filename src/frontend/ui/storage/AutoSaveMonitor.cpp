#include "frontend/ui/storage/AutoSaveMonitor.h"

#include "commands/core/CommandsManager.h"
#include "engine/App.h"
#include "frontend/storage/IFileSaveProvider.h"
#include "frontend/ui/dialogs/GenericAttachmentsUI.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/ProjectStores.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Document.h"
#include "model/services/OrvLogger.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/CommandTools.h"
#include "viewmodel/commands/StorageCommands.h"

namespace tessor {

SavedProject& AutoSaveMonitor::Saved() const { return Proxy().Actions.Context.UiState.Saved; }

void AutoSaveMonitor::OnStarted() {
  UiProxyWeakEvents& events = Proxy().WeakEvents;
  On(events.Misc.DocumentContentsChanged, [this] { _documentInvalidated = true; });
  On(events.SaveUI.RecieveRoomDataEvent, [this](const Bytes& roomData) { StoreAutosaveData(roomData); });
  FollowStoredProject();
  engine::Guard([this] {
    _copies = AutosaveSlot::TakeCopies();
    if (auto taken = AutosaveSlot::TakeEmpty()) _slot.emplace(std::move(*taken));
  });
  OfferNextCopy();
}

void AutoSaveMonitor::OnDestroyed() {
  _copies.clear();  // the planner's next scene takes them
  _slot.reset();
  Panel::OnDestroyed();
}

// Keeps track of where the open project is stored.
void AutoSaveMonitor::FollowStoredProject() {
  _dialog = engine::SceneObject::FindFirst<SaveOpenUI>();
  _dialog->ProjectOpened.Add(WhileAlive([this](const ProjectPlace& place) {
    Saved().Become(place);
    _notingOpenedProject = Run(NoteOpenedProject());
  }));
  _dialog->ProjectStored.Add(WhileAlive([this](const ProjectPlace& place) {
    Saved().Become(place);
    DocumentSaved();
  }));
  _dialog->ProjectRenamed.Add(WhileAlive([this](const ProjectPlace& from, const ProjectPlace& to) {
    if (Saved().Place() != from) return;
    Saved().Rename(to);
    Autosave();  // so that the copy names the new place
  }));
  // If the answer to a deletion doesn't arrive, a cloud can't tell whether the project is still there. The document
  // then counts as unsaved, but still belongs to the project, or its copy would come back without the photos and notes.
  _dialog->DeletingProject.Add(WhileAlive([this](const ProjectPlace& place) {
    if (Saved().Place() == place && !place.ReadState) Leave(Saved().Place());
  }));
  _dialog->ProjectDeleted.Add(WhileAlive([this](const ProjectPlace& place) {
    if (Saved().Place() == place) Leave({});
  }));
}

// What was stored of the document is gone, or may be, so that a copy is needed.
void AutoSaveMonitor::Leave(ProjectPlace place) {
  Saved().Become(std::move(place));
  _documentInvalidated = true;
}

// Waits for the end of the frame, or the update of the new room's derived data would count as a change.
Routine AutoSaveMonitor::NoteOpenedProject() {
  co_await Wait::EndOfFrame();
  Saved().Note(*Proxy().Framework.Document);
}

void AutoSaveMonitor::OnCloseRequested() {
  if (_dialog->IsWorking()) {
    Run(AskToBreakOff());
    return;
  }
  for (GenericAttachmentsUI* notes : engine::SceneObject::FindAll<GenericAttachmentsUI>())
    if (notes->Object().Active()) notes->Close();  // closing writes the typed notes into the project
  engine::App::Current().Pointer.Select(nullptr);  // a field that is left takes what was typed
  if (HasUnsavedWork(Proxy().Actions.Context, Replaced::Nothing)) {
    // The window is raised so that the question is seen: it may have been closed from the task bar while minimised.
    AndroidNativeInterface::Instance().PopAppToFront();
    // A question that is open already comes first. Its answer may start to save the project, and another question would
    // then offer to break that off.
    if (Hub().IsAsking()) return;
  }
  Proxy().Actions.Misc.OnExitEventTriggered();
}

// Asks whether to close the planner while it is saving or sending. The question goes when that has ended.
Routine AutoSaveMonitor::AskToBreakOff() {
  DialogParameters question = MakeQuestion("UI_BREAK_OFF_SAVING_TITLE", "UI_BREAK_OFF_SAVING_TEXT", [this] {
    _dialog->OnCloseButtonClick();
    OnCloseRequested();
  });
  question.Destroys = true;
  AndroidNativeInterface::Instance().PopAppToFront();
  const int number = Hub().DisplayDialog(question);
  const auto ended = [this] { return !_dialog->IsWorking(); };
  co_await Wait::Until(ended);
  Hub().WithdrawDialog(number);
}

void AutoSaveMonitor::OnFrame() {
  if (_notingOpenedProject.Running()) return;
  const double now = engine::App::Current().Time();
  if (now >= _nextLook) {
    _nextLook = now + SaveIntervalSeconds;
    _documentInvalidated |= Saved().IsLost();
  }
  if (_documentInvalidated && now >= _nextAutosave) Autosave();
}

// If others have removed or replaced the project meanwhile, the room in memory is the only copy.
void AutoSaveMonitor::StorePendingChanges() {
  if (_documentInvalidated || Saved().IsLost()) Autosave();
}

// Asks about the rooms that earlier planners have left behind, the latest one first, until one is restored or a
// question is just closed. The others stay for the next start.
void AutoSaveMonitor::OfferNextCopy() {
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
    Run(GoOnToNextCopy());
  });
  dialog.DialogCancelAction = WhileAlive([this] {
    Hub().HideDialog();
    _copies.clear();  // so that another planner can offer them
  });
  Hub().DisplayDialog(dialog);
}

// Waits until no message or dialog is open, and a little longer, so that a double click on an answer doesn't answer the
// next question, too. Nothing is offered in place of a room that was begun meanwhile.
Routine AutoSaveMonitor::GoOnToNextCopy() {
  _copies.pop_front();
  do {
    co_await Wait::Until([] { return !UiHelper::Covered(); });
    co_await Wait::Seconds(0.6);
  } while (UiHelper::Covered());
  if (RoomExtensions::IsEmpty(Proxy().Framework.Room())) OfferNextCopy();
}

// The stored project that an autosaved room changes, in the state that it had then. Without an address for a new
// project.
ProjectPlace AutoSaveMonitor::FindProject(const Bytes& room) {
  ProjectPlace place = StorageCommands::PlaceOfRoom(room);
  const auto store = place.Address.empty() ? nullptr : ProjectStores::Of(place, Starter(), [] {});
  if (store) place.ReadState = store->PlaceOf(place.Name).ReadState;
  return place;
}

// Opens the project that the room belongs to, and puts the room into it. Otherwise, saving the room under the project's
// name would delete the project's photos and notes.
void AutoSaveMonitor::Restore(const Bytes& room, const ProjectPlace& place) {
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
void AutoSaveMonitor::RestoreAlone(const Bytes& room, const ProjectPlace& place, const std::string& message) {
  UiCommandContext& context = Proxy().Actions.Context;
  try {
    Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(room, {});
  } catch (const std::exception& error) {
    StorageCommands::TellWhyNotOpened(context, error);
    Run(GoOnToNextCopy());
    return;
  }
  TakeOver(place);
  if (!message.empty()) ShowMessage(context, "CORE_MESSAGEBOX_AUTO_SAVE_ALONE_TITLE", message);
}

void AutoSaveMonitor::PutBack(const Bytes& room, const Ref<Stream>& project, ProjectPlace place) {
  const std::string state = ProjectPlace::StateOf(*project);
  // A cloud only tells now that others have saved the project since.
  if (!place.State.empty() && place.State != state)
    return RestoreAlone(room, {}, Localization::Format("CORE_MESSAGEBOX_AUTO_SAVE_ALONE_CHANGED_TEXT", {place.Name}));
  Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(room, project);
  place.State = state;
  TakeOver(place);
}

// The restored room is the open one now. It belongs to this project, and its copy to this planner.
void AutoSaveMonitor::TakeOver(const ProjectPlace& place) {
  Saved().Become(place);
  _slot.emplace(std::move(_copies.front()));
  _copies.clear();
  _documentInvalidated = true;  // the copy is to name this project from now on
  _nextAutosave = 0;
  Hub().HideOverlayHelpElements();
}

// What the user is just drawing or dragging doesn't count, and stays in hand.
void AutoSaveMonitor::Autosave() {
  Proxy().Actions.Context.CommandsManager().RunWithoutOpenCommand([this] { AutosaveFinishedRoom(); });
}

// A failed autosave is tried again after SaveIntervalSeconds. An empty room never overwrites the copy.
void AutoSaveMonitor::AutosaveFinishedRoom() {
  const Document& document = *Proxy().Framework.Document;
  const bool isSaved = Saved().HasRoomOf(document) && !Saved().IsLost();
  const bool isEmpty = RoomExtensions::IsEmpty(*document.Room);
  // The first wall is stored as soon as it has left the user's hand.
  _nextAutosave = engine::App::Current().Time() + (isEmpty ? 1 : SaveIntervalSeconds);
  if (isSaved) ForgetCopy();
  if (isSaved || isEmpty || !_slot) {
    _documentInvalidated = false;
    return;
  }
  Proxy().Actions.SaveUI.RequestSerializedRoom();
}

void AutoSaveMonitor::StoreAutosaveData(const Bytes& roomData) {
  if (!_slot) return;
  try {
    _slot->Write(roomData);
  } catch (...) {
    if (!std::exchange(_hasFailed, true))
      AndroidNativeInterface::Instance().ShowToast(Localization::Get("UI_NOTIFICATION_AUTO_SAVE_FAILED"), false);
    throw;
  }
  _documentInvalidated = _hasFailed = false;
  OrvLogger::Debug("Document auto-saved.");
}

// Deletes the autosave copy. A failure is only logged, since a leftover copy does no harm.
void AutoSaveMonitor::ForgetCopy() {
  if (_slot) engine::Guard([this] { _slot->Remove(); });
}

void AutoSaveMonitor::DocumentSaved() {
  _documentInvalidated = false;
  Saved().Note(*Proxy().Framework.Document);
  ForgetCopy();
}

}  // namespace tessor
