/*
 * Keeps a copy of the room in the preferences and offers it at the next start. A change event only
 * sets a flag; OnFrame turns the flag into a request for the serialized room, and the data comes
 * back through a second event to StoreAutosaveData, which writes the copy and clears the flag.
 * OnStarted subscribes to both events, so nothing is stored before it has run.
 */
#include "frontend/storage/AutoSaveMonitor.h"

#include "engine/App.h"
#include "engine/services/Preferences.h"
#include "frontend/ui/UiHelper.h"
#include "model/Localization.h"
#include "model/OrvLogger.h"
#include "model/Settings.h"
#include "utility/Base64.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "views/plan/floor/WallDrawingView.h"

namespace tessor {
namespace {

constexpr const char *RoomPreference = "autosave", *FormatPreference = "autosave_format";

// Empty when there is none, or one that only another version of the planner can read.
std::string StoredCopy() {
  // The format id is stored beside the copy, so the two preferences must be written and removed
  // together.
  const bool readable = Guid::TryParse(engine::Preferences::Get(FormatPreference)) == Settings::DocumentFormatId;
  return readable ? engine::Preferences::Get(RoomPreference) : "";
}

// The wall that follows the pointer is left out of copies: the first one would be of an empty room.
bool IsDrawingWall(const UiProxy& planner) {
  const auto drawing = As<WallDrawingView>(planner.CurrentView());
  return drawing && drawing->ManipulatedWall();
}

}  // namespace

void AutoSaveMonitor::OnStarted() {
  UiProxyWeakEvents& events = Proxy().WeakEvents;
  On(events.Misc.DocumentContentsChanged, [this] { _documentInvalidated = true; });
  On(events.SaveUI.RecieveRoomDataEvent, [this](const Bytes& roomData) { StoreAutosaveData(roomData); });
  if (const std::string copy = StoredCopy(); !copy.empty()) OfferCopy(copy);
}

void AutoSaveMonitor::OnFrame() {
  const double now = engine::App::Current().Time();
  // The first change is stored without waiting. With an interval of 60 and a request at 100 s, the
  // next one goes out just after 160 s.
  const bool due = !_lastAutosaveTime || now - *_lastAutosaveTime > SaveIntervalSeconds;
  if (_documentInvalidated && due && !IsDrawingWall(Proxy())) Autosave();
}

void AutoSaveMonitor::StorePendingChanges() {
  // Neither the interval nor an unfinished wall delays this, because no further frame may follow
  // when the program quits.
  if (_documentInvalidated) Autosave();
}

void AutoSaveMonitor::OfferCopy(const std::string& copy) {
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::Confirmation;
  dialog.DialogTitle = Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TITLE");
  dialog.DialogText = Localization::Get("CORE_MESSAGEBOX_AUTO_SAVE_TEXT");
  dialog.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  dialog.DialogCancelButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_NO");
  // The text is captured by value: the caller's string is gone by the time the user answers.
  dialog.DialogConfirmAction = WhileAlive([this, copy] { Restore(copy); });
  dialog.DialogCancelAction = WhileAlive([this] {
    Hub().HideDialog();
    // Declining removes the stored copy, so it isn't offered again at the next start.
    DocumentSaved();
  });
  Hub().DisplayDialog(dialog);
}

// A copy that can't be read stays until the room changes.
void AutoSaveMonitor::Restore(const std::string& copy) {
  Hub().HideDialog();
  const std::string roomData = BytesFromBase64String(copy);
  Proxy().Actions.SaveUI.DeserializeAutoSaveRoom(Bytes(roomData.begin(), roomData.end()));
  Autosave();
  Hub().HideOverlayHelpElements();
}

// What can't be stored is tried again after the interval.
void AutoSaveMonitor::Autosave() {
  // Set when the request goes out, not when data arrives. Otherwise a request without a reply
  // would be repeated in every frame, as the flag is still set.
  _lastAutosaveTime = engine::App::Current().Time();
  Proxy().Actions.SaveUI.RequestSerializedRoom();
}

void AutoSaveMonitor::StoreAutosaveData(const Bytes& roomData) {
  const std::string_view bytes(reinterpret_cast<const char*>(roomData.data()), roomData.size());
  engine::Preferences::Set(RoomPreference, ToBase64String(bytes));
  engine::Preferences::Set(FormatPreference, Settings::DocumentFormatId.ToString());
  // Cleared last, so that an error while storing leaves the change pending.
  _documentInvalidated = false;
  OrvLogger::Debug("Document auto-saved.");
}

void AutoSaveMonitor::DocumentSaved() {
  _documentInvalidated = false;
  engine::Preferences::Remove(RoomPreference);
  engine::Preferences::Remove(FormatPreference);
}

}  // namespace tessor
