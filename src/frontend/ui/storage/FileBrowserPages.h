#pragma once
#include "frontend/storage/IFileSaveProvider.h"
#include "frontend/ui/storage/FileBrowserUI.h"
#include "frontend/ui/storage/IStoragePage.h"

namespace tessor {

struct ITexture;

// Saves and opens the projects of one store, which the file browser shows.
class AbstractFileBrowserPage : public IStoragePage, public FileBrowserUI::Owner {
 public:
  void Initialize(const StorageCallbacks& callbacks) override;
  void OnRetryButtonClick() override;
  void TakeKeys() override;
  bool IsWorking() const override { return IsCurrent() && _saving; }

  void OnFileNameInputChanged(const std::string& name) override;
  void OnSaveButtonClick() override;
  void OpenFile() override;
  void OnDeleteButtonClick() override;
  void OnRenameConfirmed(const std::string& newName) override;
  void OnCancelButtonClick() override;

 protected:
  virtual Ref<IFileSaveProvider> GetProvider() = 0;  // the provider is used for one opening of the dialog
  virtual void Enabled() { RefreshFileList(); }      // called once the browser is shown, and on a retry
  void Activate() override;
  void Disabled() override;
  void RefreshFileList();
  void ShowError(const std::string& text) override;

 private:
  Routine ListFiles();
  void Open(const Ref<Stream>& data, ProjectPlace place);
  Routine AskToReplace(std::string name);
  void Save();
  void SaveFile(const Stream& data, const Ref<ITexture>& preview);
  void OnSaved(const ProjectPlace& place);
  void Delete(const std::string& name);
  void Rename(const std::string& oldName, const std::string& newName);
  void OnFilesChanged();
  void WithFreshList(std::function<void()> decide);
  void BeginWork();
  void EndWork();
  void Ask(const std::string& question, const std::string& name, std::function<void()> confirmed);
  void Change(const std::string& failure, const std::function<void()>& action);

  Ref<IFileSaveProvider> _provider;
  bool _saving = false;
};

// Saves and opens projects on this device.
class LocalPage : public AbstractFileBrowserPage {
 public:
  std::string PageIconSpriteName() const override { return "SaveToDesktop"; }
  std::string PageName() const override { return "UI_SAVE_LOCAL_DEVICE"; }

 protected:
  Ref<IFileSaveProvider> GetProvider() override;
};

}  // namespace tessor
