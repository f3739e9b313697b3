#pragma once
#include <string>
#include <vector>

#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/Warning.h"
#include "utility/Ref.h"

namespace tessor {

struct FileData;

// Shows stored projects as thumbnails, with a field for the name and buttons below. The storage pages share one
// browser; the current page is its `Owner` and gets its events.
class FileBrowserUI : public engine::Component {
 public:
  struct Owner {
    virtual ~Owner() = default;
    virtual void OnFileNameInputChanged(const std::string& name) = 0;
    virtual void OnSaveButtonClick() = 0;
    virtual void OpenFile() = 0;
    virtual void OnDeleteButtonClick() = 0;
    virtual void OnRenameConfirmed(const std::string& newName) = 0;
    virtual void OnCancelButtonClick() = 0;
  };

  static FileBrowserUI& Build(engine::SceneObject& parent, const Place& place);  // the browser starts inactive

  // Shows the browser with an empty list and name: for saving if `saves` is set, else for opening.
  void Show(Owner& owner, bool saves);
  void Hide();

  void DisplayFileList(const std::vector<Ref<FileData>>& files);  // the files' previews may arrive later
  // The typed name, trimmed so that two projects can't look alike. A name that exactly matches a listed project is
  // returned untrimmed.
  std::string FileName() const;
  void ClearFileName() { _fileNameInput->SetText({}); }
  void EnableSaving(bool enabled);
  void EnableStored(bool enabled);  // enables the Open, Rename and Delete buttons

  // Gives the focus to the name field, or takes it away, so that the name can't change while a question or a request
  // about it is open.
  void TakeKeys();
  void ReleaseKeys() { _fileNameInput->SetFocused(false); }
  void ShowBusy(const std::string& text);  // `text` is a localization key
  void ShowLoading();                      // the name can be typed meanwhile
  void HideBusy();
  bool IsBusy() const { return _processPanel->Active(); }
  void HideRenameDialog();

  void OnFrame() override;

 private:
  struct Item {
    Ref<FileData> Data;
    engine::Alive<engine::Picture> Preview;
    engine::Alive<engine::SceneObject> NoPreview, Mark;  // Mark highlights the selected project
  };

  void AddFileName();
  void AddButtons();
  void AddRenameDialog();
  void AddItem(engine::SceneObject& grid, const Ref<FileData>& data);
  engine::SceneObject& AddCover(const char* name);
  engine::Button& AddButton(const char* name, Kit::ButtonKind kind, const Place& place, void (Owner::*answer)());
  char32_t OnFileNameValidate(char32_t added);
  void OnBrowserItemClick(const Ref<FileData>& data);
  void Confirm();
  void ShowRenameDialog();
  void ClearFileList();

  engine::Alive<Owner> _owner;
  engine::Alive<engine::TextInput> _fileNameInput, _renameInput;
  engine::Alive<engine::SceneObject> _processPanel, _renamePanel, _grid, _emptyListHint;
  engine::Alive<Warning> _invalidSymbolPanel;
  engine::Alive<engine::Label> _processText;
  engine::Alive<engine::ScrollView> _list;
  engine::Alive<engine::Button> _saveButton, _openButton, _renameButton, _deleteButton;
  std::vector<Item> _items;
};

}  // namespace tessor
