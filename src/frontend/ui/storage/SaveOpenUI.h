#pragma once
#include <vector>

#include "engine/ui/Label.h"
#include "frontend/ui/panel/SlidingCard.h"
#include "frontend/ui/storage/IStoragePage.h"

namespace tessor {

class ToggleSprite;
struct ProjectPlace;

// The dialog for saving and opening projects, with a tab for each destination, such as this device or the cloud.
class SaveOpenUI : public SlidingCard {
 public:
  void AddContent(engine::SceneObject& card);  // adds only the pages whose service this installation has
  template <class TPage>
  void AddPage(bool saves, bool opens) {
    Adopt(AddPageObject().Add<TPage>(), saves, opens);
  }

  // If the dialog is still sliding in or out, InitSaveUI and InitOpenUI take effect when the slide ends.
  void InitSaveUI(const SaveRoomUICallbacks& callbacks) { Show(callbacks); }
  void InitOpenUI(const OpenRoomUICallbacks& callbacks) { Show(callbacks); }
  bool IsWorking() const;  // see IStoragePage
  void Close() override;
  void OnCloseButtonClick() override;  // cancels; the view model decides what follows

  void OnDisabled() override;

  // What the user has done with a stored project.
  engine::Signal<const ProjectPlace&> ProjectStored, ProjectOpened, ProjectDeleted;
  // Raised first, in case that the store's answer doesn't arrive.
  engine::Signal<const ProjectPlace&> StoringProject, DeletingProject;
  engine::Signal<const ProjectPlace&, const ProjectPlace&> ProjectRenamed;  // its old and its new place

 private:
  struct Tab {
    engine::Alive<IStoragePage> Page;
    engine::Alive<ToggleSprite> Button;
    bool Saves, Opens;
  };

  engine::SceneObject& AddPageObject();
  void Adopt(IStoragePage& page, bool saves, bool opens);
  void Show(const StorageCallbacks& callbacks);
  void OnRetryButtonClick();
  void TabButtonClick(IStoragePage& clicked);

  engine::Alive<engine::Label> _title;
  engine::Alive<engine::SceneObject> _tabButtons;
  engine::Alive<StorageErrorPanel> _errorPanel;
  engine::Alive<FileBrowserUI> _fileBrowser;
  std::vector<Tab> _tabs;
  StorageCallbacks _activeCallback;
};

}  // namespace tessor
