/*
 * Keeps the table of translated texts and looks them up by key. LoadCSV fills the table through
 * CsvReader, SelectLanguage chooses the column, and Get and Format read from it. The table, the
 * language names and the current choice are shared state without a lock. A language has to be set
 * before texts are looked up with Get, and loading a table again finds the current column anew.
 */
#include "model/text/Localization.h"

#include <algorithm>
#include <map>
#include <optional>

#include "model/services/OrvLogger.h"
#include "utility/Errors.h"
#include "utility/NumberText.h"

namespace tessor::Localization {
namespace {

using Cells = std::vector<std::string>;

// Reads rows of cells between commas. A quoted cell may hold commas, line ends and doubled quotes.
class CsvReader {
 public:
  // Only views the bytes, so they must outlive the reader.
  explicit CsvReader(std::span<const std::uint8_t> bytes)
      : _rest(reinterpret_cast<const char*>(bytes.data()), bytes.size()) {}

  // Returns nullopt at the end of the text. A last row that ends inside quotes is dropped.
  std::optional<Cells> ReadRow() {
    while (!_rest.empty() && static_cast<unsigned char>(_rest.front()) < ' ') _rest.remove_prefix(1);
    // Line ends and other control characters before a row are skipped above, so blank lines give
    // no rows.
    if (_rest.empty()) return {};
    Cells cells;
    std::string cell;
    bool isQuoted = false;
    while (!_rest.empty()) {
      // A backslash followed by the letter n stands for a line break, inside quotes and outside.
      if (Skip("\\n")) {
        cell += '\n';
      } else if (isQuoted && Skip("\"\"")) {
        // Doubled quotes are tested before single ones, else they would close the cell and open it
        // again.
        cell += '"';
      } else if (Skip("\"")) {
        isQuoted = !isQuoted;
      } else if (!isQuoted && Skip(",")) {
        cells.push_back(std::exchange(cell, {}));
      } else if (Skip("\r\n") || Skip("\n") || Skip("\r")) {
        // Inside quotes each kind of line end becomes one \n. The pair \r\n is tested first so
        // that it doesn't count twice.
        if (!isQuoted) break;
        cell += '\n';
      } else {
        cell += _rest.front();
        _rest.remove_prefix(1);
      }
    }
    if (isQuoted) return {};
    // An empty last cell is left out, so "key," gives one cell and LoadCSV skips that row.
    if (!cell.empty()) cells.push_back(std::move(cell));
    return cells;
  }

 private:
  bool Skip(std::string_view text) {
    if (!_rest.starts_with(text)) return false;
    _rest.remove_prefix(text.size());
    return true;
  }

  std::string_view _rest;
};

// Each row of the table has exactly one text for each of these names, in the same order. AddColumn
// and LoadCSV keep it so, and look-ups index rows without a check.
std::vector<std::string> languages;               // the names of the table's columns
std::map<std::string, Cells, std::less<>> table;  // a text for each column
std::string currentLanguage;                      // may be one that the table lacks
// Remembers where the current language was found; empty means that the next look-up has to search.
std::optional<std::size_t> currentColumn;
bool hasBeenSet = false;

std::optional<std::size_t> FindColumn(std::string_view language) {
  const auto found = std::find(languages.begin(), languages.end(), language);
  if (found == languages.end()) return {};
  return found - languages.begin();
}

std::size_t AddColumn(const std::string& language) {
  if (const auto column = FindColumn(language)) return *column;
  languages.push_back(language);
  // Rows that are already there get the text of the first language, so none is shorter than the
  // list of languages.
  for (auto& [key, texts] : table) texts.push_back(texts.front());
  return languages.size() - 1;
}

// Falls back to the first column for a language that the table lacks.
std::size_t CurrentColumn() {
  // Raises an error if no language is set. The fallback below also changes the current language,
  // so the warning isn't repeated at each look-up. It needs at least one column, which Get checks
  // first.
  const std::string& name = language();
  if (!currentColumn) currentColumn = FindColumn(name);
  if (!currentColumn) {
    OrvLogger::Warn("Language not found: " + name);
    currentColumn = 0;
    currentLanguage = languages.front();
  }
  return *currentColumn;
}

bool IsLoaded() {
  if (languages.empty()) OrvLogger::Error("No localization data present");
  return !languages.empty();
}

void RequireLanguage() {
  if (!hasBeenSet) throw InvalidOperationError("No localization set!");
}

}  // namespace

Event<> OnLocalizationChanged;

bool LoadCSV(std::span<const std::uint8_t> bytes, bool merge) {
  CsvReader reader(bytes);
  const Cells header = reader.ReadRow().value_or(Cells());
  // Checked before anything is cleared, so a table without languages leaves the old one in place.
  if (header.size() < 2) return false;
  if (!merge) {
    languages.clear();
    table.clear();
  }
  // Maps the file's columns to those of the table. If the table has English and German and the
  // file German and French, this holds 1 and 2.
  std::vector<std::size_t> columns;
  for (std::size_t i = 1; i < header.size(); ++i) columns.push_back(AddColumn(header[i]));

  while (const auto row = reader.ReadRow()) {
    // The size is tested first, because a row can have no cells at all.
    if (row->size() < 2 || row->front().empty()) continue;
    Cells& texts = table[row->front()];
    texts.resize(languages.size());
    for (std::size_t i = 0; i < columns.size(); ++i)
      texts[columns[i]] = i + 1 < row->size() ? (*row)[i + 1] : std::string();
    for (std::string& text : texts)
      if (text.empty()) text = texts.front();
  }
  // Columns may have moved. If the language is gone this becomes empty, and the next look-up falls
  // back to the first column.
  currentColumn = FindColumn(currentLanguage);
  return true;
}

const std::string& language() {
  if (currentLanguage.empty()) throw InvalidOperationError("No localization set!");
  return currentLanguage;
}

void SetLanguage(const std::string& name) {
  if (name == currentLanguage) return;
  // Stored before SelectLanguage checks it, so a name that the table lacks stays current after the
  // error, and a table loaded later can supply it. An empty name just unsets the language, without
  // an event.
  currentLanguage = name;
  currentColumn.reset();
  if (!name.empty()) SelectLanguage(name);
}

void SelectLanguage(const std::string& name) {
  currentColumn.reset();
  if (table.empty()) throw InvalidOperationError("No localization set!");
  currentColumn = FindColumn(name);
  if (!currentColumn) throw InvalidOperationError("Language does not exist!");
  currentLanguage = name;
  hasBeenSet = true;
  // Sent last, so that listeners already get texts in the new language.
  OnLocalizationChanged.Send();
}

bool LocalizationHasBeenSet() { return hasBeenSet; }

bool HasLanguage(std::string_view name) { return FindColumn(name).has_value(); }

const std::vector<std::string>& KnownLanguages() {
  RequireLanguage();
  return languages;
}

bool Exists(std::string_view key) {
  RequireLanguage();
  return table.contains(key);
}

std::string Get(std::string_view key) {
  if (key.empty() || !IsLoaded()) return {};
  const std::size_t column = CurrentColumn();
  const auto row = table.find(key);
  return row == table.end() ? std::string(key) : row->second[column];
}

std::string Format(std::string_view key, std::initializer_list<std::string_view> parameters) {
  std::string text = Get(key);
  for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at)) {
    const std::size_t end = std::min(text.find('}', at), text.size());
    // Reads the digits between the braces. If the closing brace is missing, the rest of the text
    // is taken as the number.
    const auto index = NumberText::ReadInt(std::string_view(text).substr(at + 1, end - at - 1));
    if (!index || *index < 0 || std::size_t(*index) >= parameters.size())
      throw FormatError("A parameter is missing for: " + text);
    const std::string_view parameter = parameters.begin()[*index];
    text.replace(at, end - at + 1, parameter);
    // Continues behind the inserted text, so braces in a parameter aren't replaced in turn. "{0}
    // of {1}" with 2 and 5 becomes "2 of {1}", then "2 of 5".
    at += parameter.size();
  }
  return text;
}

// Works without a current language. An unknown key gives a single entry, the key itself.
std::vector<std::string> GetAllValues(std::string_view key) {
  const auto row = table.find(key);
  return row == table.end() ? Cells{std::string(key)} : row->second;
}

MultilingualStringContainer GetContainer(std::string_view key) {
  MultilingualStringContainer container;
  if (key.empty() || !IsLoaded()) return container;
  RequireLanguage();
  // An unknown key leaves the container empty, unlike Get, which returns the key.
  if (const auto row = table.find(key); row != table.end())
    for (std::size_t i = 0; i < languages.size(); ++i) container.Add(languages[i], row->second[i]);
  return container;
}

}  // namespace tessor::Localization
