#pragma once
#include <string>
#include <variant>

#include "frontend/ui/Panel.h"
#include "viewmodel/DialogParameters.h"

namespace tessor {

class FileBrowserUI;

// How a page ends the dialog, which was opened either for saving or for opening a project.
using StorageCallbacks = std::variant<SaveRoomUICallbacks, OpenRoomUICallbacks>;

// One way of storing or opening projects. Its object is active while its tab is chosen.
class IStoragePage : public Panel {
 public:
  // Set by the dialog; all its pages share them
  engine::Alive<engine::SceneObject> ErrorPanelObject = {};
  engine::Alive<tessor::FileBrowserUI> FileBrowser = {};

  virtual std::string PageIconSpriteName() const = 0;
  virtual std::string PageName() const = 0;  // a key
  virtual void AddContent() {}
  // At each opening of the dialog, before any page is active.
  virtual void Initialize(const StorageCallbacks& callbacks) = 0;
  virtual void OnRetryButtonClick() {}  // of the error panel
};

}  // namespace tessor
