/*
 * Lets the user save, open, rename and delete projects through a file browser, whatever storage
 * lies behind it. The derived page supplies the provider; the shared base checks names, asks
 * before it overwrites or deletes, and passes the work on. Saving takes a longer way: the click
 * asks the planner for the project, which comes back through an event and only then reaches the
 * provider. Initialize has to run before the page is enabled, as it sets the callbacks and the
 * provider.
 */
#include "frontend/ui/FileBrowserPages.h"

#include "engine/services/Files.h"
#include "frontend/CoreTexture.h"
#include "frontend/storage/AutoSaveMonitor.h"
#include "frontend/storage/LocalFileStorageSaveProvider.h"
#include "frontend/ui/SlidingCard.h"
#include "frontend/ui/UiHelper.h"
#include "model/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "utility/Text.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

std::string SavedMessage(const std::string& name) {
  std::string text = Localization::Get("UI_NOTIFICATION_PROJECT_SAVED");
  ReplaceAll(text, "%name%", name);
  return text;
}

}  // namespace

void AbstractFileBrowserPage::Initialize(const StorageCallbacks& callbacks) {
  _callbacks = callbacks;
  _provider = GetProvider();
}

void AbstractFileBrowserPage::OnEnabled() { Run(DelayedEnable()); }

void AbstractFileBrowserPage::OnDisabled() {
  // Other pages wait for the same event, so a hidden page must not stay subscribed, or it would
  // save a project meant for them.
  Handle().UnsubscribeAll();
  FileBrowser->Hide();
}

// Who only passes through this page's tab has no files read.
Routine AbstractFileBrowserPage::DelayedEnable() {
  co_await Wait::EndOfFrame();
  On(Proxy().WeakEvents.SaveUI.SaveDataToFileEvent,
     [this](const Ref<Stream>& data, const Ref<ITexture>& preview) { SaveFile(*data, preview); });
  ErrorPanelObject->SetActive(false);
  // The kind of callbacks given to Initialize decides whether the browser is shown for saving or
  // for opening.
  FileBrowser->Show(*this, std::holds_alternative<SaveRoomUICallbacks>(_callbacks));
  Attempt([this] { Begin(); });
}

// Until the list is there, any name would seem to be free.
void AbstractFileBrowserPage::RefreshFileList() {
  FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
  _provider->GetAvailableFiles(WhileAlive([this](const std::vector<Ref<FileData>>& files) {
    FileBrowser->DisplayFileList(files);
    FileBrowser->HideBusy();
  }));
}

void AbstractFileBrowserPage::ShowError() {
  FileBrowser->HideBusy();
  ErrorPanelObject->SetActive(true);
}

// A failure must not leave the dialog busy for ever.
template <class Action>
void AbstractFileBrowserPage::Attempt(Action action) {
  // Catches only what is thrown before the action returns. A callback that a provider runs in a
  // later frame is outside, and has to end the busy state by itself.
  try {
    action();
  } catch (...) {
    engine::LogCurrentException();
    ShowError();
  }
}

// `question` is the common start of two keys: "UI_SAVE_FILE_EXISTS_" leads to
// "UI_SAVE_FILE_EXISTS_TITLE" and "UI_SAVE_FILE_EXISTS_TEXT". The underscore at its end is needed.
void AbstractFileBrowserPage::Ask(const std::string& question, std::function<void()> confirmed) {
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::Confirmation;
  dialog.DialogTitle = Localization::Get(question + "TITLE");
  dialog.DialogText = Localization::Get(question + "TEXT");
  dialog.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  dialog.DialogCancelButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_NO");
  dialog.DialogConfirmAction = WhileAlive([this, confirmed] {
    // Hidden before the action runs, so that a dialog opened by the action is not closed at once.
    Hub().HideDialog();
    confirmed();
  });
  dialog.DialogCancelAction = WhileAlive([this] { Hub().HideDialog(); });
  Hub().DisplayDialog(dialog);
}

void AbstractFileBrowserPage::Tell(const std::string& message) {
  DialogParameters dialog;
  dialog.DialogTitle = Localization::Get(message + "TITLE");
  dialog.DialogText = Localization::Get(message + "TEXT");
  dialog.DialogConfirmAction = WhileAlive([this] { Hub().HideDialog(); });
  Hub().DisplayDialog(dialog);
}

void AbstractFileBrowserPage::OnFileNameInputChanged(const std::string& name) {
  // A name of nothing but spaces cannot be saved, while the test for a stored file takes the name
  // just as typed.
  FileBrowser->EnableSaving(!Trim(name).empty());
  FileBrowser->EnableStored(_provider->FileExists(name));
}

void AbstractFileBrowserPage::OnSaveButtonClick() {
  if (!_provider->FileExists(FileBrowser->FileName())) return Save();
  Ask("UI_SAVE_FILE_EXISTS_", [this] { Save(); });
}

// The planner answers with the project and its picture.
void AbstractFileBrowserPage::Save() {
  Attempt([this] {
    FileBrowser->ShowBusy("UI_SAVE_SAVING");
    Proxy().Actions.SaveUI.OnSaveButtonClick();
  });
}

void AbstractFileBrowserPage::SaveFile(const Stream& data, const Ref<ITexture>& preview) {
  Attempt([&] {
    // Read when the planner answers, not at the click. The copy goes into the callback, so the
    // message names the file that was written.
    const std::string name = FileBrowser->FileName();
    const auto picture = As<CoreTexture>(preview);
    _provider->SaveFile(name, data, picture ? picture->Image : nullptr, WhileAlive([this, name] { OnSaved(name); }));
  });
}

void AbstractFileBrowserPage::OnSaved(const std::string& name) {
  FileBrowser->HideBusy();
  AndroidNativeInterface::Instance().ShowToast(SavedMessage(name), false);
  // A scene without a monitor is allowed; otherwise it has to learn that the project is now
  // stored.
  if (auto* autoSave = engine::SceneObject::FindFirst<AutoSaveMonitor>()) autoSave->DocumentSaved();
  const auto saved = std::get<SaveRoomUICallbacks>(_callbacks).SaveCallback;  // it may open this dialog again
  saved();
}

void AbstractFileBrowserPage::OnOpenButtonClick() {
  if (!_provider->FileExists(FileBrowser->FileName())) return;
  Attempt([this] {
    FileBrowser->ShowBusy("UI_SAVE_LOADING");
    _provider->OpenFile(FileBrowser->FileName(), WhileAlive([this](const Ref<Stream>& data) {
                          FileBrowser->HideBusy();
                          const auto open = std::get<OpenRoomUICallbacks>(_callbacks).OpenCallback;
                          // Without data nothing is opened: the browser is no longer busy and the
                          // user can choose another file.
                          if (data) open(data);
                        }));
  });
}

void AbstractFileBrowserPage::OnDeleteButtonClick() {
  const std::string name = FileBrowser->FileName();
  if (_provider->FileExists(name)) Ask("UI_SAVE_DELETE_FILE_CONFIRM_", [this, name] { Delete(name); });
}

void AbstractFileBrowserPage::Delete(const std::string& name) {
  Attempt([&] {
    FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
    _provider->DeleteFile(name, WhileAlive([this] {
                            // The busy state set above lasts until the new list is displayed,
                            // since RefreshFileList is what ends it.
                            RefreshFileList();
                            FileBrowser->ClearFileName();
                          }));
  });
}

void AbstractFileBrowserPage::OnRenameConfirmed(const std::string& newName) {
  const std::string oldName = FileBrowser->FileName();
  // This test has to come first: the old name belongs to a stored file, so confirming "Kitchen"
  // unchanged would otherwise be reported as a name already taken.
  if (newName == oldName) return FileBrowser->HideRenameDialog();
  if (newName.empty()) return Tell("UI_SAVE_RENAME_INPUT_EMPTY_");
  if (_provider->FileExists(newName)) return Tell("UI_SAVE_RENAME_FILE_EXISTS_");
  Attempt([&] {
    _provider->RenameFile(oldName, newName, WhileAlive([this] {
                            FileBrowser->HideRenameDialog();
                            RefreshFileList();
                            FileBrowser->ClearFileName();
                          }));
  });
}

// The page has to lie somewhere below a SlidingCard, which is the dialog to close.
void AbstractFileBrowserPage::OnCancelButtonClick() { Object().Above<SlidingCard>()->Close(); }

Ref<IFileSaveProvider> LocalPage::GetProvider() {
  // Projects already stored are looked for in this folder, so another name here would make them
  // vanish from the list.
  return New<LocalFileStorageSaveProvider>(engine::Folders::Current().Data / "Rooms");
}

}  // namespace tessor
