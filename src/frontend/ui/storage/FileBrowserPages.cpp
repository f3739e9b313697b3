#include "frontend/ui/storage/FileBrowserPages.h"

#include "engine/services/Files.h"
#include "frontend/drawing/CoreTexture.h"
#include "frontend/storage/LocalFileStorageSaveProvider.h"
#include "frontend/ui/panel/SlidingCard.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/AutoSaveMonitor.h"
#include "model/text/Localization.h"
#include "utility/Text.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr const char *SavingFailed = "UI_SAVE_SAVING_FAILED", *Failed = "Something went wrong. Please try again.";

}  // namespace

void AbstractFileBrowserPage::Initialize(const StorageCallbacks& callbacks) {
  IStoragePage::Initialize(callbacks);
  _provider = GetProvider();
}

void AbstractFileBrowserPage::Activate() { Run(DelayedEnable()); }

void AbstractFileBrowserPage::Disabled() { FileBrowser->Hide(); }

// Waits for the end of the frame, so that no files are read for a page that is enabled and left again at once.
Routine AbstractFileBrowserPage::DelayedEnable() {
  co_await Wait::EndOfFrame();
  On(Proxy().WeakEvents.SaveUI.SaveDataToFileEvent,
     [this](const Ref<Stream>& data, const Ref<ITexture>& preview) { SaveFile(*data, preview); });
  ErrorPanel->Hide();
  FileBrowser->Show(*this, Saves());
  OnRetryButtonClick();
}

void AbstractFileBrowserPage::OnRetryButtonClick() {
  Attempt(Failed, [this] { Enabled(); });
}

// The browser is busy until the list arrives: without the list, saving could overwrite a project without asking.
void AbstractFileBrowserPage::RefreshFileList() {
  FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
  _provider->GetAvailableFiles(WhileAwaited([this](const std::vector<Ref<FileData>>& files) {
    FileBrowser->DisplayFileList(files);
    FileBrowser->HideBusy();
    OnFileNameInputChanged(FileBrowser->FileName());
  }));
}

void AbstractFileBrowserPage::ShowError(const std::string& text) {
  FileBrowser->HideBusy();
  IStoragePage::ShowError(text);
}

void AbstractFileBrowserPage::Ask(const std::string& question, const std::string& name,
                                  std::function<void()> confirmed) {
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::Confirmation;
  dialog.Destroys = true;
  dialog.DialogTitle = Localization::Get(question + "TITLE");
  dialog.DialogText = Fill(question + "TEXT", {{"name", name}});
  dialog.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  dialog.DialogCancelButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_NO");
  dialog.DialogConfirmAction = WhileAlive([this, confirmed = WhileAwaited(confirmed)] {
    Hub().HideDialog();
    confirmed();
  });
  dialog.DialogCancelAction = WhileAlive([this] { Hub().HideDialog(); });
  FileBrowser->ReleaseKeys();
  Hub().DisplayDialog(dialog);
}

void AbstractFileBrowserPage::OnFileNameInputChanged(const std::string& name) {
  FileBrowser->EnableSaving(engine::Files::IsPlainName(Trim(name)));
  FileBrowser->EnableStored(_provider->FileExists(name));
}

void AbstractFileBrowserPage::OnSaveButtonClick() {
  if (!IsCurrent() || FileBrowser->IsBusy()) return;
  if (!_provider->FileExists(FileBrowser->FileName())) return Save();
  Ask("UI_SAVE_FILE_EXISTS_", FileBrowser->FileName(), [this] { Save(); });
}

// The view model answers with SaveDataToFileEvent, which passes the project and its preview to SaveFile.
void AbstractFileBrowserPage::Save() {
  Attempt(SavingFailed, [this] {
    FileBrowser->ShowBusy("UI_SAVE_SAVING");
    Proxy().Actions.SaveUI.OnSaveButtonClick();
  });
}

void AbstractFileBrowserPage::SaveFile(const Stream& data, const Ref<ITexture>& preview) {
  Attempt(SavingFailed, [&] {
    const std::string name = FileBrowser->FileName();
    const auto picture = As<CoreTexture>(preview);
    _provider->SaveFile(name, data, picture ? picture->Image : nullptr, WhileAwaited([this, name] { OnSaved(name); }));
  });
}

void AbstractFileBrowserPage::OnSaved(const std::string& name) {
  FileBrowser->HideBusy();
  if (auto* autoSave = engine::SceneObject::FindFirst<AutoSaveMonitor>()) autoSave->DocumentSaved();
  ReportSaved("UI_NOTIFICATION_PROJECT_SAVED", {{"name", name}});
}

void AbstractFileBrowserPage::OpenFile() {
  if (!IsCurrent() || !_provider->FileExists(FileBrowser->FileName())) return;
  Attempt(Failed, [this] {
    FileBrowser->ShowBusy("UI_SAVE_LOADING");
    _provider->OpenFile(FileBrowser->FileName(), WhileAwaited([this](const Ref<Stream>& data) {
                          FileBrowser->HideBusy();
                          const auto open = std::get<OpenRoomUICallbacks>(_callbacks).OpenCallback;
                          if (data) open(data);
                        }));
  });
}

void AbstractFileBrowserPage::OnDeleteButtonClick() {
  const std::string name = FileBrowser->FileName();
  if (_provider->FileExists(name)) Ask("UI_SAVE_DELETE_FILE_CONFIRM_", name, [this, name] { Delete(name); });
}

// The deleted file may be the open project, whose only copy is then in memory, so the auto-save is told to store it.
void AbstractFileBrowserPage::Delete(const std::string& name) {
  if (auto* autoSave = engine::SceneObject::FindFirst<AutoSaveMonitor>()) autoSave->DocumentInvalidated();
  Attempt(Failed, [&] {
    FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
    _provider->DeleteFile(name, WhileAwaited([this] { OnFilesChanged(); }));
  });
}

void AbstractFileBrowserPage::OnRenameConfirmed(const std::string& newName) {
  const std::string oldName = FileBrowser->FileName();
  if (newName == oldName) return FileBrowser->HideRenameDialog();
  if (!engine::Files::IsPlainName(newName))
    return Tell("UI_SAVE_RENAME_INPUT_EMPTY_TITLE", "UI_SAVE_RENAME_INPUT_EMPTY_TEXT");
  if (_provider->FileExists(newName))
    return Tell("UI_SAVE_RENAME_FILE_EXISTS_TITLE", "UI_SAVE_RENAME_FILE_EXISTS_TEXT");
  Attempt(Failed, [&] {
    FileBrowser->HideRenameDialog();
    FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
    _provider->RenameFile(oldName, newName, WhileAwaited([this] { OnFilesChanged(); }));
  });
}

void AbstractFileBrowserPage::OnFilesChanged() {
  FileBrowser->ClearFileName();
  RefreshFileList();
}

void AbstractFileBrowserPage::OnCancelButtonClick() { Object().Above<SlidingCard>()->OnCloseButtonClick(); }

Ref<IFileSaveProvider> LocalPage::GetProvider() {
  return New<LocalFileStorageSaveProvider>(engine::Folders::Current().Data / "Rooms", Starter());
}

}  // namespace tessor
