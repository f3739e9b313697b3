#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "model/settings/IniFile.h"

namespace tessor {

// The user's settings, by section and key. They are kept as texts, and every change is stored at once.
class IPersistentConfigurationProvider {
 public:
  virtual ~IPersistentConfigurationProvider() = default;

  virtual void RemoveSection(std::string_view section) = 0;
  virtual std::string GetStringValue(std::string_view section, std::string_view key) const = 0;  // empty if missing
  virtual void SetStringValue(std::string_view section, std::string_view key, std::string value) = 0;

  bool ContainsValue(std::string_view section, std::string_view key) const {
    return !GetStringValue(section, key).empty();
  }

  // These raise a FormatError for a value that is missing or can't be read as the type.
  bool GetBooleanValue(std::string_view section, std::string_view key) const;
  int GetIntegerValue(std::string_view section, std::string_view key) const;
  float GetFloatValue(std::string_view section, std::string_view key) const;

  void SetBooleanValue(std::string_view section, std::string_view key, bool value);
  void SetIntegerValue(std::string_view section, std::string_view key, int value);
  void SetFloatValue(std::string_view section, std::string_view key, float value);

  // T is std::string, bool, int or float.
  template <class T>
  std::optional<T> TryGetValue(std::string_view section, std::string_view key) const {
    if (!ContainsValue(section, key)) return {};
    if constexpr (std::is_same_v<T, bool>)
      return GetBooleanValue(section, key);
    else if constexpr (std::is_same_v<T, int>)
      return GetIntegerValue(section, key);
    else if constexpr (std::is_same_v<T, float>)
      return GetFloatValue(section, key);
    else
      return GetStringValue(section, key);
  }

  // Stores the default if there is no value yet.
  template <class T>
  T GetValueOrSetDefault(std::string_view section, std::string_view key, const T& defaultValue) {
    if (auto value = TryGetValue<T>(section, key)) return *value;
    if constexpr (std::is_same_v<T, bool>)
      SetBooleanValue(section, key, defaultValue);
    else if constexpr (std::is_same_v<T, int>)
      SetIntegerValue(section, key, defaultValue);
    else if constexpr (std::is_same_v<T, float>)
      SetFloatValue(section, key, defaultValue);
    else
      SetStringValue(section, key, defaultValue);
    return defaultValue;
  }
};

// Keeps the settings as one text; where that is stored is up to `Save`.
class IniPersistantConfigurationProviderBase : public IPersistentConfigurationProvider {
 public:
  explicit IniPersistantConfigurationProviderBase(IniFile file) : _file(std::move(file)) {}

  void RemoveSection(std::string_view section) override;
  std::string GetStringValue(std::string_view section, std::string_view key) const override;
  void SetStringValue(std::string_view section, std::string_view key, std::string value) override;

 protected:
  virtual void Save(const std::string& text) = 0;

 private:
  IniFile _file;
};

}  // namespace tessor
