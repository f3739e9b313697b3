#pragma once
#include <vector>

#include "engine/ui/Label.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/SlidingCard.h"

namespace tessor {

// A dialog for troubleshooting: shows the device and graphics driver, and can switch to another back end.
class DebugWindow : public SlidingCard {
 public:
  void AddContent(engine::SceneObject& card);
  void OnEnabled() override;

 private:
  void RefreshBackends();
  Routine RequestBackends();
  void OnSetBackendButtonClick();
  void OnClearDBCacheButtonClick();  // asks the back end to empty its cache
  void ShowFacts();

  std::vector<engine::Alive<engine::Label>> _values;
  engine::Alive<UIPopupListWithScrollView> _availableBackends;
  engine::Alive<engine::SceneObject> _backendControls;  // hidden when the catalogues are local files
};

}  // namespace tessor
