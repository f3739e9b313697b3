/*
 * Reads settings text into a map of sections, each a map from keys to values, and writes it back.
 * Load cuts the text into lines and remembers the section that the following keys go to. Rename
 * and Remove serve sections and keys alike, as both are map entries. Save follows the sorted order
 * of the maps, so the order of the loaded text and its comment lines are lost.
 */
#include "model/settings/IniFile.h"

#include <optional>
#include <utility>

#include "utility/Text.h"

namespace tessor {
namespace {

// The name in a line "[ section ]". It must have at least two characters; any other line gives nullopt.
std::optional<std::string_view> ReadSectionName(std::string_view line) {
  line = Trim(line);
  if (!line.starts_with('[') || !line.ends_with(']') || line.size() < 2) return {};
  const std::string_view name = Trim(line.substr(1, line.size() - 2));
  // Thus "[a]" and "[[ab]]" name no section, and Load takes them for keys of the current one.
  if (name.size() < 2 || name.starts_with('[') || name.ends_with(']')) return {};
  return name;
}

// Splits a line "key=value"; any other line is a key without a value. In a line with a second "=", as stored settings
// expect, the key includes the first "=", the value follows the second, and the text between them is dropped.
std::pair<std::string_view, std::optional<std::string_view>> ReadKeyAndValue(std::string_view line) {
  const std::size_t first = line.find('=');
  if (first == line.npos) return {Trim(line), std::nullopt};
  const std::size_t second = line.find('=', first + 1);
  // "a=1=2" gives the key "a=" and the value "2". Save writes this as "a==2", which reads back as
  // the same pair.
  if (second != line.npos) return {Trim(line.substr(0, first + 1)), line.substr(second + 1)};
  const std::string_view key = Trim(line.substr(0, first));
  // In a line such as "=x" nothing stands before the sign, so the whole line becomes the key.
  if (key.empty()) return {Trim(line), std::nullopt};
  return {key, line.substr(first + 1)};
}

template <class Entries>
bool Rename(Entries& entries, std::string_view name, std::string_view newName) {
  newName = Trim(newName);
  const auto entry = entries.find(Trim(name));
  const auto other = entries.find(newName);
  // Finding the entry itself under the new name is allowed, so that "abc" can become "ABC".
  if (entry == entries.end() || newName.empty() || (other != entries.end() && other != entry)) return false;
  // The map is sorted by its keys, so a key can only change while its node is outside. The value
  // moves along without a copy.
  auto node = entries.extract(entry);
  node.key() = newName;
  entries.insert(std::move(node));
  return true;
}

template <class Entries>
bool Remove(Entries& entries, std::string_view name) {
  const auto entry = entries.find(Trim(name));
  if (entry == entries.end()) return false;
  entries.erase(entry);
  return true;
}

}  // namespace

bool IniFile::Caseless::operator()(std::string_view a, std::string_view b) const { return ToLower(a) < ToLower(b); }

void IniFile::Load(std::string_view text, bool merge) {
  if (!merge) RemoveAllSections();
  // Stays valid while sections are added, as a map does not move its entries. Keys before the
  // first section line are dropped, as it is still null then.
  IniSection* section = nullptr;
  while (!text.empty()) {
    // In "\r\n" each character ends a line, and the empty line between them is skipped below.
    const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));

    if (Trim(line).empty() || Trim(line).starts_with('#')) continue;
    if (const auto name = ReadSectionName(line)) {
      section = &AddSection(*name);
    } else if (section) {
      const auto [key, value] = ReadKeyAndValue(line);
      std::string& stored = section->try_emplace(std::string(key)).first->second;
      // A bare key keeps the value it already has, while "key=" empties it. If a key comes twice,
      // the later value wins.
      if (value) stored = *value;
    }
  }
}

std::string IniFile::Save() const {
  std::string text;
  for (const auto& [name, section] : _sections) {
    text += "[" + name + "]\n";
    // An empty value is written as a bare key, so merging the saved text elsewhere leaves a value
    // that is already there.
    for (const auto& [key, value] : section) text += value.empty() ? key + "\n" : key + "=" + value + "\n";
  }
  return text;
}

IniFile::IniSection& IniFile::AddSection(std::string_view name) {
  return _sections.try_emplace(std::string(Trim(name))).first->second;
}

bool IniFile::RemoveSection(std::string_view name) { return Remove(_sections, name); }

bool IniFile::RenameSection(std::string_view name, std::string_view newName) {
  return Rename(_sections, name, newName);
}

// Uses find at both levels, so reading creates nothing. A stored empty value looks the same as a
// missing key.
std::string IniFile::GetKeyValue(std::string_view section, std::string_view key) const {
  const auto keys = _sections.find(Trim(section));
  if (keys == _sections.end()) return {};
  const auto entry = keys->second.find(Trim(key));
  return entry == keys->second.end() ? std::string() : entry->second;
}

bool IniFile::SetKeyValue(std::string_view section, std::string_view key, std::string value) {
  // Comes before AddSection, so that a refused key leaves no new section behind.
  if (Trim(key).empty()) return false;
  AddSection(section).try_emplace(std::string(Trim(key))).first->second = std::move(value);
  return true;
}

// The section stays even when its last key is gone.
bool IniFile::RemoveKey(std::string_view section, std::string_view key) {
  const auto keys = _sections.find(Trim(section));
  return keys != _sections.end() && Remove(keys->second, key);
}

bool IniFile::RenameKey(std::string_view section, std::string_view key, std::string_view newKey) {
  const auto keys = _sections.find(Trim(section));
  return keys != _sections.end() && Rename(keys->second, key, newKey);
}

}  // namespace tessor
