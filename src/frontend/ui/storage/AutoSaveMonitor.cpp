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
    if (auto taken = AutosaveSlot::Take()) _slot.emplace(std::move(*taken));
  });
  if (const Bytes room = _slot ? _slot->Read() : Bytes(); !room.empty()) OfferCopy(room);
}

void AutoSaveMonitor::OnDestroyed() {
  _slot.reset();  // the planner's next scene takes it
  Panel::OnDestroyed();
}

// Keeps track of where the open project is stored.
void AutoSaveMonitor::FollowStoredProject() {
  _dialog = engine::SceneObject::FindFirst<SaveOpenUI>();
  _dialog->ProjectOpened.Add(WhileAlive([this](const ProjectPlace& place) {
    Saved().Place = place;
    _notingOpenedProject = Run(NoteOpenedProject());
  }));
  _dialog->ProjectStored.Add(WhileAlive([this](const ProjectPlace& place) {
    Saved().Place = place;
    DocumentSaved();
  }));
  _dialog->ProjectRenamed.Add(WhileAlive([this](const ProjectPlace& from, const ProjectPlace& to) {
    if (Saved().Place != from) return;
    Saved().Place = to;
    if (_hasStoredCopy) Autosave();  // so that the copy names the new place
  }));
  _dialog->ProjectDeleted.Add(WhileAlive([this](const ProjectPlace& place) {
    if (Saved().Place != place) return;
    Saved().Forget();
    _documentInvalidated = true;  // the only copy of the project is in memory now, so it is stored
  }));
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
  if (HasUnsavedWork(Proxy().Actions.Context)) {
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
  const bool due = !_lastAutosaveTime || now - *_lastAutosaveTime > SaveIntervalSeconds;
  if (_documentInvalidated && due) Autosave();
}

// If the project's file was removed meanwhile, the room in memory is the only copy.
void AutoSaveMonitor::StorePendingChanges() {
  if (_documentInvalidated || Saved().IsGone()) Autosave();
}

// Asks whether to restore the autosaved room. Only "No" deletes the copy; if the dialog is just closed, the copy stays
// until the next autosave overwrites it.
void AutoSaveMonitor::OfferCopy(const Bytes& room) {
  const ProjectPlace place = StorageCommands::PlaceOfRoom(room);
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::YesNoCancel;
  dialog.DialogTitle = Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TITLE");
  dialog.DialogText = place.Address.empty()
                          ? Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TEXT")
                          : Localization::Format("CORE_MESSAGEBOX_AUTO_SAVE_PROJECT_TEXT", {place.Name});
  dialog.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  dialog.DialogCancelButtonText = {};
  dialog.DialogConfirmAction = WhileAlive([this, room, place] {
    Hub().HideDialog();
    Restore(room, place);
  });
  dialog.DialogNoAction = WhileAlive([this] {
    Hub().HideDialog();
    ForgetCopy();
  });
  dialog.DialogCancelAction = WhileAlive([this] { Hub().HideDialog(); });
  Hub().DisplayDialog(dialog);
}

// Opens the project that the room belongs to, and puts the room into it. Otherwise, saving the room under the project's
// name would delete the project's photos and notes.
void AutoSaveMonitor::Restore(const Bytes& room, const ProjectPlace& place) {
  Saved().Place = place;  // the next copy names it too
  if (place.Address.empty()) return RestoreAlone(room, place);
  const auto alone = WhileAlive([this, room, place] {
    Hub().HideLoadingWindow();
    RestoreAlone(room, place);
  });
  Hub().DisplayLoadingWindow("UI_LOADING_LOADING_SAVED_ROOM");
  try {
    const Ref<IFileSaveProvider> store = ProjectStores::Of(place, Starter(), alone);
    if (!store) return alone();
    Saved().Place = store->PlaceOf(place.Name);
    // The callback keeps the store, which would otherwise be gone before the cloud answers.
    store->OpenFile(place.Name, WhileAlive([this, room, store](const Ref<Stream>& project) {
                      PutBack(room, project);
                      Hub().HideLoadingWindow();
                    }));
  } catch (...) {
    engine::LogCurrentException();
    alone();
  }
}

// If the copy can't be read, a message is shown and the copy stays until the next autosave overwrites it.
void AutoSaveMonitor::RestoreAlone(const Bytes& room, const ProjectPlace& place) {
  UiCommandContext& context = Proxy().Actions.Context;
  try {
    PutBack(room, {});
  } catch (const std::exception& error) {
    return StorageCommands::TellWhyNotOpened(context, error);
  }
  if (!place.Address.empty())
    ShowMessage(context, "CORE_MESSAGEBOX_AUTO_SAVE_ALONE_TITLE",
                Localization::Format("CORE_MESSAGEBOX_AUTO_SAVE_ALONE_TEXT", {place.Name}));
}

void AutoSaveMonitor::PutBack(const Bytes& room, const Ref<Stream>& project) {
  Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(room, project);
  Autosave();
  Hub().HideOverlayHelpElements();
}

// What the user is just drawing or dragging doesn't count, and stays in hand.
void AutoSaveMonitor::Autosave() {
  Proxy().Actions.Context.CommandsManager().RunWithoutOpenCommand([this] { AutosaveFinishedRoom(); });
}

// A failed autosave is tried again after SaveIntervalSeconds. An empty room never overwrites the copy.
void AutoSaveMonitor::AutosaveFinishedRoom() {
  const Document& document = *Proxy().Framework.Document;
  const bool isSaved = Saved().HoldsRoom(document);
  if (isSaved && _hasStoredCopy) ForgetCopy();
  if (isSaved || !_slot || RoomExtensions::IsEmpty(*document.Room)) {
    _documentInvalidated = false;
    return;
  }
  _lastAutosaveTime = engine::App::Current().Time();
  Proxy().Actions.SaveUI.RequestSerializedRoom();
}

void AutoSaveMonitor::StoreAutosaveData(const Bytes& roomData) {
  if (!_slot) return;
  _slot->Write(roomData);
  _documentInvalidated = false;
  _hasStoredCopy = true;
  OrvLogger::Debug("Document auto-saved.");
}

// Deletes the autosave copy. A failure is only logged, since a leftover copy does no harm.
void AutoSaveMonitor::ForgetCopy() {
  _hasStoredCopy = false;
  if (_slot) engine::Guard([this] { _slot->Remove(); });
}

void AutoSaveMonitor::DocumentSaved() {
  _documentInvalidated = false;
  Saved().Note(*Proxy().Framework.Document);
  ForgetCopy();
}

}  // namespace tessor
