#pragma once
#include "frontend/ui/kit/Kit.h"

namespace tessor {

// A line of warning text that `Flash` shows for a moment.
class Warning : public engine::Component {
 public:
  // `text` is a localization key.
  static Warning& Build(engine::SceneObject& parent, const std::string& text, const Place& place);
  void Flash();
  void Hide() { Object().SetActive(false); }
};

// A field for a user name or an e-mail address. It rejects characters that these can't contain, and flashes a warning.
class AddressField : public engine::Component {
 public:
  static AddressField& Build(engine::SceneObject& parent, const Place& place);

  engine::TextInput& Input() const { return *Object().Get<engine::TextInput>(); }
  const std::string& Text() const { return Input().Text(); }
  bool AllowsUnderscore = true, AllowsPlus = false;

 private:
  char32_t OnLoginValidate(int position, char32_t added);
  engine::Alive<Warning> _invalidSymbolPanel;
};

}  // namespace tessor
