#include "model/settings/PersistentConfiguration.h"

#include "utility/Errors.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {
namespace {

template <class T>
T Checked(std::optional<T> value, std::string_view key) {
  if (!value) throw FormatError("The setting " + std::string(key) + " has no valid value.");
  return *value;
}

}  // namespace

bool IPersistentConfigurationProvider::GetBooleanValue(std::string_view section, std::string_view key) const {
  return Checked(ReadBoolean(GetStringValue(section, key)), key);
}

int IPersistentConfigurationProvider::GetIntegerValue(std::string_view section, std::string_view key) const {
  return Checked(NumberText::ReadInt(GetStringValue(section, key)), key);
}

float IPersistentConfigurationProvider::GetFloatValue(std::string_view section, std::string_view key) const {
  return Checked(NumberText::ReadFloat(GetStringValue(section, key)), key);
}

void IPersistentConfigurationProvider::SetBooleanValue(std::string_view section, std::string_view key, bool value) {
  SetStringValue(section, key, value ? "True" : "False");
}

void IPersistentConfigurationProvider::SetIntegerValue(std::string_view section, std::string_view key, int value) {
  SetStringValue(section, key, std::to_string(value));
}

void IPersistentConfigurationProvider::SetFloatValue(std::string_view section, std::string_view key, float value) {
  SetStringValue(section, key, NumberText::Shortest(value));
}

void IniPersistantConfigurationProviderBase::RemoveSection(std::string_view section) {
  _file.RemoveSection(section);
  Save(_file.Save());
}

std::string IniPersistantConfigurationProviderBase::GetStringValue(std::string_view section,
                                                                   std::string_view key) const {
  return _file.GetKeyValue(section, key);
}

void IniPersistantConfigurationProviderBase::SetStringValue(std::string_view section, std::string_view key,
                                                            std::string value) {
  _file.SetKeyValue(section, key, std::move(value));
  Save(_file.Save());
}

}  // namespace tessor
