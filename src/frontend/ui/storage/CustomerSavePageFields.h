#pragma once
#include <map>
#include <optional>
#include <string>

#include "frontend/ui/kit/Kit.h"

namespace tessor {

// An entry of a customer's form. Its value takes the place of "%IdentificationString%" in the text of the e-mail.
// Not used by the planner.
struct ICustomerSavePageField {
  ICustomerSavePageField(std::string identificationString, bool isMandatory)
      : IdentificationString(std::move(identificationString)), IsMandatory(isMandatory) {}
  virtual ~ICustomerSavePageField() = default;
  virtual std::string Value() const = 0;
  virtual bool IsValid() const = 0;

  const std::string IdentificationString;
  const bool IsMandatory;
};

struct CustomerSavePageStringInputField : ICustomerSavePageField {
  using ICustomerSavePageField::ICustomerSavePageField;
  std::string Value() const override { return InputField->Text(); }
  bool IsValid() const override;

  engine::Alive<engine::TextInput> InputField = {};
};

struct CustomerSavePageCheckboxField : ICustomerSavePageField {
  using ICustomerSavePageField::ICustomerSavePageField;
  std::string Value() const override;
  bool IsValid() const override { return !IsMandatory || Checkbox->Value(); }

  engine::Alive<engine::Toggle> Checkbox = {};
  // Localization keys of the texts that stand for the two states.
  std::string CheckedValue = "UI_MESSAGEBOX_BUTTON_YES", UncheckedValue = "UI_MESSAGEBOX_BUTTON_NO";
};

struct CustomerSavePageDropdownInputField : ICustomerSavePageField {
  using ICustomerSavePageField::ICustomerSavePageField;
  std::string Value() const override;
  bool IsValid() const override;

  engine::Alive<UIPopupListWithScrollView> PopupList = {};
  std::optional<std::map<std::string, std::string>> BoundValues = {};  // maps an entry to the value sent for it
};

// A value that the customer doesn't see.
struct CustomerSavePageUILessField : ICustomerSavePageField {
  CustomerSavePageUILessField(std::string identificationString, std::string value)
      : ICustomerSavePageField(std::move(identificationString), false), UValue(std::move(value)) {}
  std::string Value() const override { return UValue; }
  bool IsValid() const override { return true; }

  std::string UValue;
};

}  // namespace tessor
