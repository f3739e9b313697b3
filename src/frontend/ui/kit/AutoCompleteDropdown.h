#pragma once
#include <string>

#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/PopupList.h"

namespace tessor {

// Offers what was sent with a field before, the latest first.
class AutoCompleteDropdown : public engine::Component {
 public:
  // At the end of a field of the Kit. Fields with the same section's name share their entries.
  static AutoCompleteDropdown& Build(engine::TextInput& input, std::string sectionName);

  void FormSubmit(const std::string& value);  // offered from the next time it is shown
  void OnEnabled() override;

 private:
  std::string _sectionName;
  engine::Alive<UIPopupListWithScrollView> _popupList;
  engine::Alive<engine::SceneObject> _openButton;
};

}  // namespace tessor
