#include "frontend/ui/storage/AutoSaveMonitor.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/App.h"
#include "engine/services/Preferences.h"
#include "files/RoomJson.h"
#include "frontend/ui/dialogs/GenericAttachmentsUI.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"
#include "model/text/JsonValues.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "utility/Base64.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/commands/StorageCommands.h"
#include "views/plan/floor/WallDrawingView.h"

namespace tessor {
namespace {

constexpr const char *RoomPreference = "autosave", *FormatPreference = "autosave_format";

// The autosave copy; empty if there is none, or if it has the format of another version of the planner.
std::string StoredCopy() {
  const bool readable = Guid::TryParse(engine::Preferences::Get(FormatPreference)) == Settings::DocumentFormatId;
  return readable ? engine::Preferences::Get(RoomPreference) : "";
}

// Autosaving waits while a wall is being drawn: the unfinished wall is not saved, so the first copy would be an empty
// room.
bool IsDrawingWall(const UiProxy& planner) {
  const auto drawing = As<WallDrawingView>(planner.CurrentView());
  return drawing && drawing->ManipulatedWall();
}

// The room and attachments as text, to compare for changes. Events are not enough, since editing a note raises none.
std::string ContentOf(const Document& document) {
  Json content = Json::array({SerializeRoom(*document.Room)});
  for (const auto& attachment : document.AttachmentCollection) content.push_back(attachment->GetAttachmentMetadata());
  return WriteJson(content);
}

}  // namespace

void AutoSaveMonitor::OnStarted() {
  _document = Proxy().Framework.Document;
  UiProxyWeakEvents& events = Proxy().WeakEvents;
  On(events.Misc.DocumentContentsChanged, [this] { _documentInvalidated = true; });
  On(events.SaveUI.RecieveRoomDataEvent, [this](const Bytes& roomData) { StoreAutosaveData(roomData); });
  FollowStoredProject();
  if (const std::string copy = StoredCopy(); KeepsCopy && !copy.empty()) OfferCopy(copy);
}

// Keeps track of where the open project is stored.
void AutoSaveMonitor::FollowStoredProject() {
  _dialog = engine::SceneObject::FindFirst<SaveOpenUI>();
  _dialog->ProjectOpened.Add(WhileAlive([this](const std::string& place) { _place = place; }));
  _dialog->ProjectStored.Add(WhileAlive([this](const std::string& place) {
    _place = place;
    DocumentSaved();
  }));
  _dialog->ProjectRenamed.Add(WhileAlive([this](const std::string& from, const std::string& to) {
    if (_place == from) _place = to;
  }));
  _dialog->ProjectDeleted.Add(WhileAlive([this](const std::string& place) {
    if (_place != place) return;
    _savedContent.clear();
    _documentInvalidated = true;  // the only copy of the project is in memory now, so it is stored
  }));
}

// Records a new document as saved. Waits for the end of the frame, or the update of the room's derived data would count
// as a change.
Routine AutoSaveMonitor::NoteOpenedProject() {
  _document = Proxy().Framework.Document;
  co_await Wait::EndOfFrame();
  _savedContent = ContentOf(*Proxy().Framework.Document);
}

// A project is not saved any more once its file was removed, by whatever program. One in the cloud can't be looked for.
bool AutoSaveMonitor::IsSaved() const {
  const bool isFile = _place.starts_with('/');
  std::error_code ignored;  // a folder that can't be reached must not keep the window open
  if (isFile && !std::filesystem::exists(_place, ignored)) return false;
  return ContentOf(*Proxy().Framework.Document) == _savedContent;
}

void AutoSaveMonitor::OnCloseRequested() {
  if (_dialog->IsWorking()) {
    Run(AskToBreakOff());
    return;
  }
  for (GenericAttachmentsUI* notes : engine::SceneObject::FindAll<GenericAttachmentsUI>())
    if (notes->Object().Active()) notes->Close();  // closing writes the typed notes into the project
  engine::App::Current().Pointer.Select(nullptr);  // a field that is left takes what was typed
  if (IsSaved()) {
    DocumentSaved();
    return engine::App::Current().Quit();
  }
  // The window is raised so that the exit prompt is seen: it may have been closed from the task bar while minimised.
  AndroidNativeInterface::Instance().PopAppToFront();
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
  Hub().DisplayDialog(question);
  const auto ended = [this] { return !_dialog->IsWorking(); };
  co_await Wait::Until(ended);
  Hub().WithdrawDialog(question);
}

void AutoSaveMonitor::OnFrame() {
  if (_document.lock() != Proxy().Framework.Document) _notingOpenedProject = Run(NoteOpenedProject());
  if (_notingOpenedProject.Running()) return;
  const double now = engine::App::Current().Time();
  const bool due = !_lastAutosaveTime || now - *_lastAutosaveTime > SaveIntervalSeconds;
  if (_documentInvalidated && due && !IsDrawingWall(Proxy())) Autosave();
}

void AutoSaveMonitor::StorePendingChanges() {
  if (_documentInvalidated) Autosave();
}

// Asks whether to restore the autosave copy. Only "No" deletes it; if the dialog is just closed, the copy stays until
// the next autosave overwrites it.
void AutoSaveMonitor::OfferCopy(const std::string& copy) {
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::YesNoCancel;
  dialog.DialogTitle = Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TITLE");
  dialog.DialogText = Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TEXT");
  dialog.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  dialog.DialogCancelButtonText = {};
  dialog.DialogConfirmAction = WhileAlive([this, copy] { Restore(copy); });
  dialog.DialogNoAction = WhileAlive([this] {
    Hub().HideDialog();
    ForgetCopy();
  });
  dialog.DialogCancelAction = WhileAlive([this] { Hub().HideDialog(); });
  Hub().DisplayDialog(dialog);
}

// If the copy can't be read, a message is shown and the copy stays until the next autosave overwrites it.
void AutoSaveMonitor::Restore(const std::string& copy) {
  Hub().HideDialog();
  try {
    const std::string roomData = BytesFromBase64String(copy);
    Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(Bytes(roomData.begin(), roomData.end()));
  } catch (const std::exception& error) {
    return StorageCommands::TellWhyNotOpened(Proxy().Actions.Context, error);
  }
  Autosave();
  Hub().HideOverlayHelpElements();
}

// A failed autosave is tried again after SaveIntervalSeconds. An empty room never overwrites the copy.
void AutoSaveMonitor::Autosave() {
  const bool needsNoCopy = !KeepsCopy || IsSaved();
  if (needsNoCopy && _hasStoredCopy) ForgetCopy();
  if (needsNoCopy || RoomExtensions::IsEmpty(Proxy().Framework.Room())) {
    _documentInvalidated = false;
    return;
  }
  _lastAutosaveTime = engine::App::Current().Time();
  Proxy().Actions.SaveUI.RequestSerializedRoom();
}

void AutoSaveMonitor::StoreAutosaveData(const Bytes& roomData) {
  // The format is stored first: if the program is killed in between, a room without its format would not be offered.
  const std::string format = Settings::DocumentFormatId.ToString();
  if (engine::Preferences::Get(FormatPreference) != format) engine::Preferences::Set(FormatPreference, format);
  const std::string_view bytes(reinterpret_cast<const char*>(roomData.data()), roomData.size());
  engine::Preferences::Set(RoomPreference, ToBase64String(bytes));
  _documentInvalidated = false;
  _hasStoredCopy = true;
  OrvLogger::Debug("Document auto-saved.");
}

// Deletes the autosave copy. A failure is only logged, since a leftover copy does no harm.
void AutoSaveMonitor::ForgetCopy() {
  if (!KeepsCopy) return;
  _hasStoredCopy = false;
  engine::Guard([] {
    engine::Preferences::Remove(RoomPreference);
    engine::Preferences::Remove(FormatPreference);
  });
}

void AutoSaveMonitor::DocumentSaved() {
  _documentInvalidated = false;
  _savedContent = ContentOf(*Proxy().Framework.Document);
  ForgetCopy();
}

}  // namespace tessor
