#pragma once
#include <vector>

#include "engine/ui/Label.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/SlidingCard.h"

namespace tessor {

// Tells those who look for a fault what the planner runs on, and lets them try another back end.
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
  engine::Alive<engine::SceneObject> _backendControls;  // of no use with catalogues that lie on the device
};

}  // namespace tessor
