#include "frontend/ui/storage/RoomRecovery.h"

#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/ProjectStores.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Document.h"
#include "model/text/Localization.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/document/StorageInteractions.h"

namespace tessor {
namespace {

// Seconds until a cloud has to answer: before the question, and once the user wants the room back.
constexpr double ShortPatience = 3, LongPatience = 60;

std::string WriteTime(std::time_t time) {
  char text[64];
  text[std::strftime(text, sizeof text, Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TIME").c_str(),
                     std::localtime(&time))] = 0;
  return text;
}

bool IsBegun(const Document& project) { return !RoomExtensions::IsEmpty(*project.Room) || HasPhotosOrNotes(project); }

}  // namespace

void RoomRecovery::Offer(OnRestored onRestored) {
  _onRestored = std::move(onRestored);
  engine::Guard([this] { _copies = AutosaveSlot::TakeCopies(); });
  Run(OfferCopies());
}

void RoomRecovery::OnDestroyed() {
  _copies.clear();  // the planner's next scene takes them
  Panel::OnDestroyed();
}

Routine RoomRecovery::OfferCopies() {
  const bool areMany = _copies.size() > 1;
  for (; !_copies.empty(); _copies.pop_front()) {
    const Bytes room = _copies.front().Read();
    const auto owner = New<Owner>();
    co_await FindOwner(room, ShortPatience, owner);
    if (StorageInteractions::IsStoredIn(owner->Stored->State, room)) {
      DeleteCopy();  // the planner ended right after it had saved the project
      continue;
    }
    // Nothing is offered in place of a project that was begun meanwhile, or that is being opened: the restored room
    // would be replaced at once.
    co_await Wait::Until([] { return !UiHelper::Covered(); });
    if (IsBegun(*Proxy().Framework.Document)) break;
    co_await Ask(owner, areMany);
    if (_answer == Answer::Later) break;
    if (_answer == Answer::Delete) DeleteCopy();
    if (_answer == Answer::Restore) co_await Restore(room, owner);
    if (_copies.empty()) co_return;  // the room is back, and its copy handed over
    co_await PauseBetweenQuestions();
  }
  _copies.clear();  // so that another planner can offer them
}

void RoomRecovery::DeleteCopy() {
  engine::Guard([this] { _copies.front().Remove(); });  // a leftover copy does no harm
}

// Waits until no message or dialog is open, and a little longer, so that a double click on an answer doesn't answer the
// next question, too.
Routine RoomRecovery::PauseBetweenQuestions() {
  do {
    co_await Wait::Until([] { return !UiHelper::Covered(); });
    co_await Wait::Seconds(0.6);
  } while (UiHelper::Covered());
}

// If the room was just being stored when the planner ended, it belongs to where it has arrived.
Routine RoomRecovery::FindOwner(Bytes room, double patience, Ref<Owner> owner) {
  for (const ProjectPlace& place : StorageInteractions::PlacesOfRoom(room)) {
    if (!owner->Stored || !owner->Place.IsSameProject(place)) {
      owner->Stored = New<StoredProject>();
      if (!place.Address.empty()) co_await ProjectStores::Fetch(place, Starter(), patience, owner->Stored);
    }
    owner->Place = place;
    owner->Now = place.Address.empty() ? ProjectNow::Gone : place.State.Compare(owner->Stored->State);
    if (owner->Now == ProjectNow::Same) co_return;
  }
}

// Waits for the answer. The times of several rooms tell them apart.
Routine RoomRecovery::Ask(Ref<Owner> owner, bool isOneOfMany) {
  const std::string title =
      isOneOfMany ? Localization::Format("CORE_MESSAGEBOX_AUTO_SAVE_TITLE_OF_MANY", {WriteTime(_copies.front().Time())})
                  : Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TITLE");
  const char* text = owner->Now == ProjectNow::Changed ? "CORE_MESSAGEBOX_AUTO_SAVE_CHANGED_TEXT"
                     : owner->Now == ProjectNow::Gone  ? "CORE_MESSAGEBOX_AUTO_SAVE_TEXT"
                                                       : "CORE_MESSAGEBOX_AUTO_SAVE_PROJECT_TEXT";
  const auto give = [this](Answer answer) {
    return WhileAlive([this, answer] {
      Hub().HideDialog();
      _answer = answer;
    });
  };
  _answer = Answer::None;
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::YesNoCancel;
  dialog.DialogTitle = title;
  dialog.DialogText = Localization::Format(text, {owner->Place.Name});
  dialog.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  dialog.DialogCancelButtonText = {};
  dialog.DialogConfirmAction = give(Answer::Restore);
  dialog.DialogNoAction = give(Answer::Delete);
  dialog.DialogCancelAction = give(Answer::Later);
  Hub().DisplayDialog(dialog);
  const std::function<bool()> isAnswered = [this] { return _answer != Answer::None; };
  co_await Wait::Until(isAnswered);
}

// Puts the room into the project that it belongs to. Otherwise, saving the room under the project's name would delete
// the project's photos and notes. If that can't be done, restores the room alone, and says so unless the question did.
Routine RoomRecovery::Restore(Bytes room, Ref<Owner> owner) {
  const bool hasQuestionTold = owner->Now != ProjectNow::Unknown;
  if (!hasQuestionTold) {
    Hub().DisplayLoadingWindow("UI_LOADING_LOADING_SAVED_ROOM");
    owner->Stored = {};
    co_await FindOwner(room, LongPatience, owner);
    Hub().HideLoadingWindow();
  }
  if (owner->Now == ProjectNow::Same && PutIntoProject(room, *owner)) co_return;
  if (!RestoreAlone(room)) co_return;
  const bool isNewProject = owner->Now == ProjectNow::Changed || owner->Now == ProjectNow::Gone;
  HandOver(isNewProject ? ProjectPlace() : owner->Place);
  if (!isNewProject || !hasQuestionTold) TellThatNotesAreMissing(*owner);
}

// False if the copy can't be read. It stays then, and a message says why.
bool RoomRecovery::RestoreAlone(const Bytes& room) {
  try {
    Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(room, {});
    return true;
  } catch (const std::exception& error) {
    StorageInteractions::TellWhyNotOpened(Proxy().Actions.Context, error);
    return false;
  }
}

void RoomRecovery::TellThatNotesAreMissing(const Owner& owner) {
  const char* text = owner.Now == ProjectNow::Changed ? "CORE_MESSAGEBOX_AUTO_SAVE_ALONE_CHANGED_TEXT"
                                                      : "CORE_MESSAGEBOX_AUTO_SAVE_ALONE_TEXT";
  ShowText(Proxy().Actions.Context, "CORE_MESSAGEBOX_AUTO_SAVE_ALONE_TITLE",
           Localization::Format(text, {owner.Place.Name}));
}

// False if the project can't be read.
bool RoomRecovery::PutIntoProject(const Bytes& room, const Owner& owner) {
  try {
    Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(room, owner.Stored->Data);
  } catch (...) {
    engine::LogCurrentException();
    return false;
  }
  HandOver(owner.Place);
  return true;
}

void RoomRecovery::HandOver(const ProjectPlace& place) {
  AutosaveSlot copy = std::move(_copies.front());
  _copies.clear();
  Hub().HideOverlayHelpElements();
  _onRestored(std::move(copy), place);
}

}  // namespace tessor
