#pragma once
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "model/text/Multilingual.h"
#include "utility/WeakEvent.h"

// The texts that people see, by key and in every language: one table with a column for each. It belongs to the main
// thread.
namespace tessor::Localization {

// Reads the table. Its first row names the languages, each other one has a key and its texts; a missing text is that of
// the first language. With `merge` the texts are added to those there are. False for a table without languages.
bool LoadCSV(std::span<const std::uint8_t> bytes, bool merge);

// The current language, by its English name. While none is set, language() and most text look-ups raise an
// InvalidOperationError. SetLanguage raises one for a language that the table lacks.
const std::string& language();
void SetLanguage(const std::string& name);
// As SetLanguage, but raises OnLocalizationChanged also for the language that is current already.
void SelectLanguage(const std::string& name);
bool LocalizationHasBeenSet();
extern Event<> OnLocalizationChanged;

bool HasLanguage(std::string_view name);
const std::vector<std::string>& KnownLanguages();

// The text in the current language, or the key itself if the table lacks it.
std::string Get(std::string_view key);
// The text in every language, in the order of KnownLanguages.
std::vector<std::string> GetAllValues(std::string_view key);
MultilingualStringContainer GetContainer(std::string_view key);
// The text with "{0}", "{1}", … replaced by the parameters.
std::string Format(std::string_view key, std::initializer_list<std::string_view> parameters);

// Not used by the planner:
bool Exists(std::string_view key);

}  // namespace tessor::Localization
