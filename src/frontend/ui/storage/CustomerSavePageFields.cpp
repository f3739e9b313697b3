/*
 * Turns the content of a form field into the text sent for it, and tests whether text and choice
 * fields are filled in, where blanks alone don't count.
 */
#include "frontend/ui/storage/CustomerSavePageFields.h"

#include "model/text/Localization.h"
#include "utility/Text.h"

namespace tessor {

bool CustomerSavePageStringInputField::IsValid() const { return !Trim(InputField->Text()).empty(); }

std::string CustomerSavePageCheckboxField::Value() const {
  return Localization::Get(Checkbox->Value() ? CheckedValue : UncheckedValue);
}

std::string CustomerSavePageDropdownInputField::Value() const {
  const std::string entry = PopupList->Value().value_or("");
  // An entry missing from the map gives an empty text, not the entry itself.
  if (BoundValues) return BoundValues->contains(entry) ? BoundValues->at(entry) : "";
  return PopupList->IsLocalized && !entry.empty() ? Localization::Get(entry) : entry;
}

bool CustomerSavePageDropdownInputField::IsValid() const { return !Trim(PopupList->Value().value_or("")).empty(); }

}  // namespace tessor
