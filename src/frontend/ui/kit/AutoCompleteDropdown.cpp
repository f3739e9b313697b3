/*
 * Keeps recently submitted values per section in one JSON object in the preferences, and offers
 * them in a popup list. FormSubmit only writes to the preferences; OnEnabled reads them and
 * rebuilds the list. Choosing an item copies it into the text field.
 */
#include "frontend/ui/kit/AutoCompleteDropdown.h"

#include <nlohmann/json.hpp>

#include "engine/services/Preferences.h"
#include "frontend/ui/kit/Kit.h"

namespace tessor {
namespace {

using Json = nlohmann::ordered_json;

constexpr const char* DB_NAME = "AUTOCOMPLETE_DB";
constexpr std::size_t MostEntries = 10;

// Stored entries that aren't a valid JSON object are treated as empty.
Json ReadSections() {
  // With exceptions turned off, invalid text gives a discarded value, which is not an object.
  const Json stored = Json::parse(engine::Preferences::Get(DB_NAME), nullptr, false);
  return stored.is_object() ? stored : Json::object();
}

}  // namespace

void AutoCompleteDropdown::OnEnabled() {
  _popupList->Clear();
  _openButton->SetActive(false);
  const Json section = ReadSections().value(_sectionName, Json::array());
  if (!section.is_array()) throw InvalidOperationError("Unknown data in autocomplete DB!");
  for (const Json& entry : section) _popupList->AddItem(entry.is_string() ? entry.get<std::string>() : entry.dump());
  // With nothing to offer, the button stays hidden.
  _openButton->SetActive(!section.empty());
}

void AutoCompleteDropdown::FormSubmit(const std::string& value) {
  Json sections = ReadSections(), entries = Json::array({value});
  // A missing section is created as null here, and looping over null does nothing. Submitting "b"
  // to ["a", "b"] gives ["b", "a"]; beyond ten entries the oldest are dropped.
  for (const Json& entry : sections[_sectionName]) {
    if (entry != value && entries.size() < MostEntries) entries.push_back(entry);
  }
  sections[_sectionName] = entries;
  engine::Preferences::Set(DB_NAME, sections.dump());
}

AutoCompleteDropdown& AutoCompleteDropdown::Build(engine::TextInput& input, std::string sectionName) {
  constexpr int ButtonSize = 28;
  engine::SceneObject& field = input.Object();
  UIPopupListWithScrollView& list = field.Add<UIPopupListWithScrollView>();
  list.OpenOn = PopupTrigger::Manual;
  list.OnChange.Add([&input, &list] { input.SetText(*list.Value()); });
  // Makes room for the button, so that long text doesn't run beneath it.
  input.Display->Right.Offset -= ButtonSize;

  AutoCompleteDropdown& dropdown = field.Add<AutoCompleteDropdown>();
  dropdown._sectionName = std::move(sectionName);
  dropdown._popupList = &list;
  const Place atEnd{.Right = 2, .Width = ButtonSize, .Height = ButtonSize};
  dropdown._openButton = &Kit::IconButton(field, "DropDown", "Recently used", atEnd, [&list] { list.Show(); }).Object();
  return dropdown;
}

}  // namespace tessor
