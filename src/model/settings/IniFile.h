#pragma once
#include <map>
#include <string>
#include <string_view>

namespace tessor {

// Settings as text: "[section]" lines, each followed by lines "key=value". Names are told apart regardless of case,
// and keep the case in which they came first.
class IniFile {
 public:
  struct Caseless {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
  };
  using IniSection = std::map<std::string, std::string, Caseless>;

  // Lines that make no sense are skipped. With `merge`, sections and keys that the text lacks stay.
  void Load(std::string_view text, bool merge = false);
  std::string Save() const;

  IniSection& AddSection(std::string_view name);
  bool RemoveSection(std::string_view name);
  void RemoveAllSections() { _sections.clear(); }

  // Empty for a missing key.
  std::string GetKeyValue(std::string_view section, std::string_view key) const;
  // Makes the section and the key if there are none. False for an empty key.
  bool SetKeyValue(std::string_view section, std::string_view key, std::string value);

  // Not used by the planner:
  const std::map<std::string, IniSection, Caseless>& Sections() const { return _sections; }
  bool RenameSection(std::string_view name, std::string_view newName);
  bool RemoveKey(std::string_view section, std::string_view key);
  // RenameKey and RenameSection return false for an empty new name and for a name that another entry has.
  bool RenameKey(std::string_view section, std::string_view key, std::string_view newKey);

 private:
  std::map<std::string, IniSection, Caseless> _sections;
};

}  // namespace tessor
