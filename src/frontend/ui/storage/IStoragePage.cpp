/*
 * Provides what the pages of the save and open dialog have in common: the error panel, entering
 * and leaving, and messages to the user. A page is current from OnEnabled until Leave. Leaving it
 * and showing an error both go through DropAnswers, which starts a new round and thereby silences
 * callbacks from earlier ones.
 */
#include "frontend/ui/storage/IStoragePage.h"

#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "utility/Text.h"
#include "viewmodel/UiProxy.h"

namespace tessor {

StorageErrorPanel& StorageErrorPanel::Build(engine::SceneObject& parent, const Place& place) {
  constexpr int InFrontOfPages = 5;
  engine::Widget& area = Kit::Add(parent, "ErrorPanel", place);
  area.Depth = InFrontOfPages;
  engine::SceneObject& object = area.Object();
  object.SetActive(false);
  StorageErrorPanel& panel = object.Add<StorageErrorPanel>();
  Kit::Background(object);
  panel._text = &Kit::Text(object, {}, {.Left = 0, .Right = 0, .Top = 200, .Height = 24},
                           {.Size = 16, .Align = engine::TextAlign::Centre});
  Kit::TextButton(object, "Retry", Kit::ButtonKind::Primary, {.Top = 244, .Width = 160, .Height = 36}, [&panel] {
    panel.Hide();  // hidden before the retry, which may fail at once and show the panel again
    panel.RetryButtonClick.Raise();
  });
  return panel;
}

void StorageErrorPanel::Show(const std::string& text) {
  _text->SetKey(text);
  Object().SetActive(true);
}

void IStoragePage::OnEnabled() {
  _isCurrent = true;
  Activate();
}

void IStoragePage::OnDisabled() {
  // If the dialog is closing, SaveOpenUI::Close has already called this; after a change of tabs,
  // this is the first call.
  Leave();
  Disabled();
}

// A page without a text field leaves the focus where it is.
void IStoragePage::TakeKeys() {
  const auto fields = Object().Below<engine::TextInput>();
  if (!fields.empty()) fields.front()->SetFocused(true);
}

void IStoragePage::Leave() {
  _isCurrent = false;
  Handle().UnsubscribeAll();
  DropAnswers();
}

void IStoragePage::DropAnswers() {
  // A callback wrapped in round 3 now finds 4 here and does nothing.
  ++_round;
  StopRoutines();
}

// The callbacks of requests that are still running are dropped: the user will retry, and a late success of the failed
// attempt must not be handled in addition to the retry's.
void IStoragePage::ShowError(const std::string& text) {
  DropAnswers();
  ErrorPanel->Show(text);
}

void IStoragePage::ShowNetworkError() {
  // Without a connection, the check has already shown its own, more precise error.
  if (CheckInternetConnection()) ShowError("Something went wrong. Please try again.");
}

bool IStoragePage::CheckInternetConnection() {
  const bool connected = Proxy().Properties.State.InternetReachable();
  if (!connected) ShowError("No internet connection.");
  return connected;
}

// Catches only what is thrown while `action` runs. Callbacks that it leaves for later run outside
// this try block.
void IStoragePage::Attempt(const std::string& failure, const std::function<void()>& action) {
  try {
    action();
  } catch (...) {
    engine::LogCurrentException();
    ShowError(failure);
  }
}

void IStoragePage::Tell(const std::string& title, const std::string& text, const Placeholders& values) {
  DialogParameters dialog;
  dialog.DialogTitle = title.empty() ? "" : Localization::Get(title);
  dialog.DialogText = Fill(text, values);
  // Remembered before the dialog is displayed, so that the user can go on typing afterwards,
  // provided that the field still exists.
  const engine::Alive<engine::TextInput> field = engine::TextInput::Typing();
  dialog.DialogConfirmAction = WhileAlive([this, field] {
    Hub().HideDialog();
    if (field) field->SetFocused(true);
  });
  Hub().DisplayDialog(dialog);
}

void IStoragePage::ShowToast(const std::string& text, const Placeholders& values) {
  AndroidNativeInterface::Instance().ShowToast(Fill(text, values), false);
}

SaveOpenUI& IStoragePage::Dialog() const { return *Object().Above<SaveOpenUI>(); }

// Only for a dialog that saves: std::get throws if the variant holds the callbacks for opening.
void IStoragePage::Finish() {
  // The callback is copied, because it may open this dialog again and so replace _callbacks.
  const auto saved = std::get<SaveRoomUICallbacks>(_callbacks).SaveCallback;
  saved();
}

// Runs the dialog's CancelCallback, as its close button does, and not the SaveCallback.
void IStoragePage::FinishWithoutSaving() { Dialog().OnCloseButtonClick(); }

// For example, the name "count" with the value "3" turns "%count%" into "3". Markers without a
// matching name stay in the text.
std::string IStoragePage::Fill(const std::string& key, const Placeholders& values) {
  std::string text = Localization::Get(key);
  for (const auto& [name, value] : values) ReplaceAll(text, "%" + name + "%", value);
  return text;
}

}  // namespace tessor
