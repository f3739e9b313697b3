#include "frontend/ui/storage/FileBrowserPages.h"

#include <algorithm>

#include "engine/services/Files.h"
#include "frontend/drawing/CoreTexture.h"
#include "frontend/storage/LocalFileStorageSaveProvider.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/ProjectStores.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "model/settings/InputLimits.h"
#include "utility/Text.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/UiState.h"

namespace tessor {
namespace {

constexpr const char *SavingFailed = "UI_SAVE_SAVING_FAILED", *Failed = "Something went wrong. Please try again.",
                     *ReadOnly = "UI_SAVE_READ_ONLY";

}  // namespace

void AbstractFileBrowserPage::Initialize(const StorageCallbacks& callbacks) {
  IStoragePage::Initialize(callbacks);
  _provider = GetProvider();
}

// The browser is shown at once, or the first letters of the name would be lost.
void AbstractFileBrowserPage::Activate() {
  _saving = false;
  On(Proxy().WeakEvents.SaveUI.SaveDataToFileEvent,
     [this](const Ref<Stream>& data, const Ref<ITexture>& preview) { SaveFile(*data, preview); });
  ErrorPanel->Hide();
  FileBrowser->Show(*this, Saves());
  FileBrowser->ShowLoading();
  Run(ListFiles());
}

void AbstractFileBrowserPage::Disabled() { FileBrowser->Hide(); }

// Waits for the end of the frame, so that no files are read for a page that is enabled and left again at once.
Routine AbstractFileBrowserPage::ListFiles() {
  co_await Wait::EndOfFrame();
  OnRetryButtonClick();
}

void AbstractFileBrowserPage::OnRetryButtonClick() {
  Attempt(Failed, [this] { Enabled(); });
}

void AbstractFileBrowserPage::TakeKeys() {
  FileBrowser->TakeKeys();
  IStoragePage::TakeKeys();  // the page has fields of its own only where they cover the browser
}

// The browser is busy until the list arrives: without the list, saving could overwrite a project without asking.
void AbstractFileBrowserPage::RefreshFileList() {
  FileBrowser->ShowLoading();
  _provider->GetAvailableFiles(WhileAwaited([this](const std::vector<Ref<FileData>>& files) {
    FileBrowser->DisplayFileList(files);
    FileBrowser->HideBusy();
    OnFileNameInputChanged(FileBrowser->FileName());
  }));
}

// The fields below the error get no keys, or Return would save there.
void AbstractFileBrowserPage::ShowError(const std::string& text) {
  _saving = false;
  FileBrowser->HideBusy();
  if (engine::TextInput* typing = engine::TextInput::Typing()) typing->SetFocused(false);
  IStoragePage::ShowError(text);
}

void AbstractFileBrowserPage::Ask(const std::string& question, const std::string& name,
                                  std::function<void()> confirmed) {
  DialogParameters dialog = MakeQuestion(question + "TITLE", question + "TEXT", WhileAwaited(std::move(confirmed)));
  dialog.Destroys = true;
  dialog.DialogText = Fill(question + "TEXT", {{"name", name}});
  Hub().DisplayDialog(dialog);
}

// Changes a stored project. If that throws, shows the text `failure`, or that nothing can be changed here.
void AbstractFileBrowserPage::Change(const std::string& failure, const std::function<void()>& action) {
  Attempt(_provider->IsReadOnly() ? ReadOnly : failure, action);
}

void AbstractFileBrowserPage::OnFileNameInputChanged(const std::string& name) {
  FileBrowser->EnableSaving(engine::Files::IsPlainName(Trim(name)));
  FileBrowser->EnableStored(_provider->FileExists(name));
}

void AbstractFileBrowserPage::OnSaveButtonClick() {
  if (!IsCurrent() || FileBrowser->IsBusy()) return;
  WithFreshList([this] {
    const std::string name = FileBrowser->FileName();
    _provider->FileExists(name) ? void(Run(AskToReplace(name))) : Save();
  });
}

// The open project is read from its store first: others may have changed it there. One that can't be read, since it is
// damaged there or the network is slow, can still be replaced. So is a project that the document was sent to without an
// answer, which tells whether it has arrived.
Routine AbstractFileBrowserPage::AskToReplace(std::string name) {
  constexpr double Patience = 20;  // seconds
  const SavedProject& open = Proxy().Actions.Context.UiState.Saved;
  const ProjectPlace place = _provider->PlaceOf(name);
  const auto isThere = [&](const ProjectPlace& known) { return known.IsSameProject(place); };
  const bool isOpen = isThere(open.Place());
  const auto stored = New<StoredProject>();
  if (isOpen || std::ranges::any_of(open.Expected(), isThere)) {
    BeginWork();
    co_await ProjectStores::Fetch(place, Starter(), Patience, stored);
    EndWork();
  }
  const auto mayHaveArrived = [&](const ProjectPlace& sent) {
    return isThere(sent) && sent.State.Compare(stored->State) != ProjectNow::Changed;
  };
  std::string question = "UI_SAVE_FILE_EXISTS_";
  if (isOpen) {
    const ProjectNow now = open.Compare(stored->State);
    if (now == ProjectNow::Unknown || !open.Place().State.IsKnown())
      question = "UI_SAVE_FILE_UNKNOWN_";
    else if (now == ProjectNow::Changed)
      question = "UI_SAVE_FILE_CHANGED_";
  } else if (std::ranges::none_of(open.Expected(), mayHaveArrived)) {
    question = "UI_SAVE_FILE_OTHER_";
  }
  Ask(question, name, [this] { Save(); });
}

// Another device may have stored a project under the name that is about to be used.
void AbstractFileBrowserPage::WithFreshList(std::function<void()> decide) {
  Attempt(Failed, [&] {
    BeginWork();
    _provider->Refresh(WhileAwaited([this, decide = std::move(decide)] {
      EndWork();
      decide();
    }));
  });
}

void AbstractFileBrowserPage::BeginWork() {
  _saving = true;
  FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
}

void AbstractFileBrowserPage::EndWork() {
  _saving = false;
  FileBrowser->HideBusy();
}

// The view model answers with SaveDataToFileEvent, which passes the project and its preview to SaveFile.
void AbstractFileBrowserPage::Save() {
  Attempt(SavingFailed, [this] {
    _saving = true;
    FileBrowser->ShowBusy("UI_SAVE_SAVING");
    Proxy().Actions.SaveUI.OnSaveButtonClick();
  });
}

void AbstractFileBrowserPage::SaveFile(const Stream& data, const Ref<ITexture>& preview) {
  if (data.Length() > InputLimits::LargestProject) return ShowError("UI_SAVE_TOO_LARGE");
  Change(SavingFailed, [&] {
    const std::string name = FileBrowser->FileName();
    ProjectPlace place = _provider->PlaceOf(name);
    place.State = ProjectState::Of(data);
    Dialog().StoringProject.Raise(place);
    const auto picture = As<CoreTexture>(preview);
    _provider->SaveFile(name, data, picture ? picture->Image : nullptr,
                        WhileAwaited([this, place] { OnSaved(place); }));
  });
}

void AbstractFileBrowserPage::OnSaved(const ProjectPlace& place) {
  EndWork();
  Dialog().ProjectStored.Raise(place);
  ShowToast("UI_NOTIFICATION_PROJECT_SAVED", {{"name", place.Name}});
  Finish();
}

void AbstractFileBrowserPage::OpenFile() {
  if (!IsCurrent() || !_provider->FileExists(FileBrowser->FileName())) return;
  Attempt(Failed, [this] {
    FileBrowser->ShowBusy("UI_SAVE_LOADING");
    const std::string name = FileBrowser->FileName();
    _provider->OpenFile(name, WhileAwaited([this, name](const Ref<Stream>& data) {
                          FileBrowser->HideBusy();
                          if (data) Open(data, _provider->PlaceOf(name));
                        }));
  });
}

// The document stays the same if the file can't be read.
void AbstractFileBrowserPage::Open(const Ref<Stream>& data, ProjectPlace place) {
  place.State = ProjectState::Of(*data);
  const Ref<Document> before = Proxy().Framework.Document;
  const auto open = std::get<OpenRoomUICallbacks>(_callbacks).OpenCallback;
  open(data);
  if (Proxy().Framework.Document != before) Dialog().ProjectOpened.Raise(place);
}

void AbstractFileBrowserPage::OnDeleteButtonClick() {
  const std::string name = FileBrowser->FileName();
  if (_provider->FileExists(name)) Ask("UI_SAVE_DELETE_FILE_CONFIRM_", name, [this, name] { Delete(name); });
}

void AbstractFileBrowserPage::Delete(const std::string& name) {
  const ProjectPlace place = _provider->PlaceOf(name);
  Dialog().DeletingProject.Raise(place);
  Change(Failed, [&] {
    FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
    _provider->DeleteFile(name, WhileAwaited([this, place] {
                            Dialog().ProjectDeleted.Raise(place);
                            OnFilesChanged();
                          }));
  });
}

void AbstractFileBrowserPage::OnRenameConfirmed(const std::string& newName) {
  const std::string oldName = FileBrowser->FileName();
  if (FileBrowser->IsBusy()) return;
  if (newName == oldName) return FileBrowser->HideRenameDialog();
  if (!engine::Files::IsPlainName(newName))
    return Tell("UI_SAVE_RENAME_INPUT_EMPTY_TITLE", "UI_SAVE_RENAME_INPUT_EMPTY_TEXT");
  WithFreshList([this, oldName, newName] {
    if (_provider->FileExists(newName))
      return Tell("UI_SAVE_RENAME_FILE_EXISTS_TITLE", "UI_SAVE_RENAME_FILE_EXISTS_TEXT");
    Rename(oldName, newName);
  });
}

void AbstractFileBrowserPage::Rename(const std::string& oldName, const std::string& newName) {
  Change(Failed, [&] {
    FileBrowser->HideRenameDialog();
    FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
    _provider->RenameFile(oldName, newName, WhileAwaited([this, oldName, newName] {
                            Dialog().ProjectRenamed.Raise(_provider->PlaceOf(oldName), _provider->PlaceOf(newName));
                            OnFilesChanged();
                          }));
  });
}

void AbstractFileBrowserPage::OnFilesChanged() {
  FileBrowser->ClearFileName();
  RefreshFileList();
}

void AbstractFileBrowserPage::OnCancelButtonClick() { Dialog().OnCloseButtonClick(); }

Ref<IFileSaveProvider> LocalPage::GetProvider() { return ProjectStores::OnThisDevice(Starter()); }

}  // namespace tessor
