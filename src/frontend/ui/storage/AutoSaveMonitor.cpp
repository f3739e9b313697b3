#include "frontend/ui/storage/AutoSaveMonitor.h"

#include "commands/core/CommandsManager.h"
#include "engine/App.h"
#include "frontend/ui/dialogs/GenericAttachmentsUI.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/ProjectStores.h"
#include "frontend/ui/storage/RoomRecovery.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Document.h"
#include "model/services/OrvLogger.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/document/StorageInteractions.h"

namespace tessor {

SavedProject& AutoSaveMonitor::Saved() const { return Proxy().Actions.Context.UiState.Saved; }

void AutoSaveMonitor::OnStarted() {
  UiProxyWeakEvents& events = Proxy().WeakEvents;
  On(events.Misc.DocumentContentsChanged, [this] { _documentInvalidated = true; });
  On(events.SaveUI.RecieveRoomDataEvent, [this](const Bytes& roomData) { StoreAutosaveData(roomData); });
  // Once the user has agreed to end the planner, what others have done to a project that was only looked at is no
  // reason to offer it again.
  On(events.Misc.ExitApplication, [this] { Saved().GiveUp(); });
  Saved().AskCloud = [self = engine::Alive<AutoSaveMonitor>(this)](const std::function<void()>& then) {
    self ? void(self->Run(self->AskCloud(then))) : then();
  };
  FollowStoredProject();
  Object().Add<RoomRecovery>().Offer(
      WhileAlive([this](AutosaveSlot copy, const ProjectPlace& place) { TakeOver(std::move(copy), place); }));
}

void AutoSaveMonitor::OnDestroyed() {
  _slot.reset();  // the planner's next scene takes it
  Panel::OnDestroyed();
}

// Keeps track of where the open project is stored.
void AutoSaveMonitor::FollowStoredProject() {
  _dialog = engine::SceneObject::FindFirst<SaveOpenUI>();
  _dialog->ProjectOpened.Add(WhileAlive([this](const ProjectPlace& place) {
    Saved().Become(place);
    _rememberingOpened = Run(RememberOpened());
  }));
  _dialog->ProjectStored.Add(WhileAlive([this](const ProjectPlace& place) {
    Saved().Become(place);
    DocumentSaved();
  }));
  _dialog->ProjectRenamed.Add(WhileAlive([this](const ProjectPlace& from, const ProjectPlace& to) {
    if (Saved().Rename(from, to)) Autosave();  // so that the copy names the new place
  }));
  _dialog->StoringProject.Add(WhileAlive([this](const ProjectPlace& place) {
    Saved().Send(place);
    Autosave();  // so that the copy names that place, in case that this planner never learns whether it arrived there
  }));
  // If the answer to a deletion doesn't arrive, a cloud can't tell whether the project is still there. The document
  // then counts as unsaved, but still belongs to the project, or its copy would come back without the photos and notes.
  _dialog->DeletingProject.Add(WhileAlive([this](const ProjectPlace& place) {
    if (Saved().Place().IsSameProject(place) && !place.ReadState) CountAsUnsaved(Saved().Place());
  }));
  _dialog->ProjectDeleted.Add(WhileAlive([this](const ProjectPlace& place) {
    if (Saved().Place().IsSameProject(place)) CountAsUnsaved({});
  }));
}

// What was stored of the document is gone, or may be, so that a copy is needed. The document now belongs to `place`.
void AutoSaveMonitor::CountAsUnsaved(ProjectPlace place) {
  Saved().Become(std::move(place));
  _documentInvalidated = true;
}

// Waits for the end of the frame, or the update of the new room's derived data would count as a change.
Routine AutoSaveMonitor::RememberOpened() {
  co_await Wait::EndOfFrame();
  Saved().Remember(*Proxy().Framework.Document);
}

// Asks the cloud what has become of the open project. If it doesn't answer soon, that stays unknown: a slow network
// must not keep the user from working.
Routine AutoSaveMonitor::AskCloud(std::function<void()> then) {
  constexpr double Patience = 3;  // seconds
  const ProjectPlace place = Saved().Place();
  const auto project = New<StoredProject>();
  Hub().DisplayLoadingWindow("UI_SAVE_PROCESSING");
  co_await ProjectStores::Fetch(place, Starter(), Patience, project);
  Hub().HideLoadingWindow();
  if (project->State.IsKnown()) Saved().Tell(place, project->State);
  then();
}

void AutoSaveMonitor::OnCloseRequested() {
  if (_dialog->IsWorking()) {
    Run(AskToBreakOff());
    return;
  }
  for (GenericAttachmentsUI* notes : engine::SceneObject::FindAll<GenericAttachmentsUI>())
    if (notes->Object().Active()) notes->Close();  // closing writes the typed notes into the project
  engine::App::Current().Pointer.Select(nullptr);  // a field that is left takes what was typed
  Proxy().Actions.Misc.OnExitEventTriggered();
}

// Asks whether to close the planner while it is saving or sending. The question goes when that has ended.
Routine AutoSaveMonitor::AskToBreakOff() {
  DialogParameters question = MakeQuestion("UI_BREAK_OFF_SAVING_TITLE", "UI_BREAK_OFF_SAVING_TEXT", [this] {
    _dialog->OnCloseButtonClick();
    OnCloseRequested();
  });
  question.Destroys = question.IsForClosing = true;
  const int number = Hub().DisplayDialog(question);
  const auto ended = [this] { return !_dialog->IsWorking(); };
  co_await Wait::Until(ended);
  Hub().WithdrawDialog(number);
}

void AutoSaveMonitor::OnFrame() {
  if (_rememberingOpened.Running()) return;
  const double now = engine::App::Current().Time();
  if (now >= _nextLook) {
    _nextLook = now + SaveIntervalSeconds;
    _documentInvalidated |= Saved().IsLost();
  }
  if (_documentInvalidated && now >= _nextAutosave) Autosave();
}

void AutoSaveMonitor::StorePendingChanges() {
  engine::App::Current().Pointer.Select(nullptr);  // a field that is left takes what was typed
  Autosave();
}

// The restored room is the open one now. It belongs to this project, and its copy to this planner.
void AutoSaveMonitor::TakeOver(AutosaveSlot copy, const ProjectPlace& place) {
  Saved().Become(place);
  _slot.emplace(std::move(copy));
  _documentInvalidated = true;  // the copy is to name this project from now on
  _nextAutosave = 0;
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
  if (isSaved || isEmpty) {
    _documentInvalidated = false;
    return;
  }
  Proxy().Actions.SaveUI.RequestSerializedRoom();
}

void AutoSaveMonitor::StoreAutosaveData(const Bytes& roomData) {
  try {
    if (!_slot) _slot.emplace(AutosaveSlot::Take());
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
  Saved().Remember(*Proxy().Framework.Document);
  ForgetCopy();
}

}  // namespace tessor
