#pragma once
#include <string>
#include <vector>

#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/Warning.h"
#include "utility/Ref.h"

namespace tessor {

struct FileData;

// Stored projects as pictures, with a field for a name and buttons below. The page that is shown answers to it.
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

  static FileBrowserUI& Build(engine::SceneObject& parent, const Place& place);  // inactive

  // Without files and without a name, for saving or for opening.
  void Show(Owner& owner, bool saves);
  void Hide();

  void DisplayFileList(const std::vector<Ref<FileData>>& files);  // their pictures may follow
  // Without blanks at its ends, with which two projects would look alike, unless a listed project is called just so.
  std::string FileName() const;
  void ClearFileName() { _fileNameInput->SetText({}); }
  void EnableSaving(bool enabled);
  void EnableStored(bool enabled);  // what needs a stored project: to open, rename and delete it

  void ReleaseKeys() { _fileNameInput->SetFocused(false); }  // the name stays what a question or a request is about
  void ShowBusy(const std::string& text);                    // a key
  void HideBusy();
  bool IsBusy() const { return _processPanel->Active(); }
  void HideRenameDialog();

  void OnFrame() override;

 private:
  struct Item {
    Ref<FileData> Data;
    engine::Alive<engine::Picture> Preview;
    engine::Alive<engine::SceneObject> NoPreview, Mark;  // the mark is that of the chosen one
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
