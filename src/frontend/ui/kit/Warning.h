#pragma once
#include "frontend/ui/kit/Kit.h"

namespace tessor {

// A line that is seen for a moment.
class Warning : public engine::Component {
 public:
  static Warning& Build(engine::SceneObject& parent, const std::string& text, const Place& place);  // a key
  void Flash();
  void Hide() { Object().SetActive(false); }
};

// A field for a user name or an e-mail address. It refuses other characters, and says so below.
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
