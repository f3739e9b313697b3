#pragma once
#include <string>

#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/PopupList.h"

namespace tessor {

// A drop-down list on a text field that offers the values submitted earlier, the latest first.
class AutoCompleteDropdown : public engine::Component {
 public:
  // Adds the drop-down at the right end of a Kit::TextField. Fields with the same `sectionName` share their entries.
  static AutoCompleteDropdown& Build(engine::TextInput& input, std::string sectionName);

  void FormSubmit(const std::string& value);  // stores `value`; the list offers it when it is next enabled
  void OnEnabled() override;

 private:
  std::string _sectionName;
  engine::Alive<UIPopupListWithScrollView> _popupList;
  engine::Alive<engine::SceneObject> _openButton;
};

}  // namespace tessor
