/*
 * Turns the resource "settings" and the environment into Deployment::Current, static fields of
 * Settings and stored preferences. Apply creates a SettingsFile, which looks in the environment
 * before the parsed JSON, and handles the laser meters last. ConnectMeters writes into Current, so
 * it has to follow the assignment that replaces Current as a whole.
 */
#include "frontend/catalogue/Deployment.h"

#include <cctype>
#include <cstdlib>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/Log.h"
#include "engine/services/Preferences.h"
#include "engine/services/Resources.h"
#include "model/settings/Settings.h"
#include "model/text/JsonValues.h"

namespace tessor {
namespace {

using JsonExtensions::ReadString;

class SettingsFile {
 public:
  // Without the resource, the values stay an empty object and only the environment counts.
  SettingsFile() {
    if (const auto file = engine::Resource("settings"))
      _values = ParseJson({reinterpret_cast<const char*>(file->data()), file->size()});
  }

  // A variable that is set to an empty text still counts and hides the value in the file.
  std::string Text(const std::string& key, const std::string& otherwise = {}) const {
    if (const char* value = Variable(key)) return value;
    return _values.contains(key) ? ReadString(_values, key) : otherwise;
  }
  // Adds the final slash so that callers can append a path directly. An empty address stays empty,
  // because that marks a service as not used.
  std::string Address(const std::string& key) const {
    const std::string address = Text(key);
    return address.empty() || address.ends_with('/') ? address : address + '/';
  }
  Json Structure(const std::string& key) const {  // null if the key is missing
    if (const char* value = Variable(key)) return ParseJson(value);
    return _values.value(key, Json());
  }

  // Puts an underscore before each capital: "imageExchangeTable" becomes
  // TESSOR_IMAGE_EXCHANGE_TABLE. The letters are unsigned because std::isupper and std::toupper
  // have no defined result for negative characters.
  static const char* Variable(const std::string& key) {
    std::string name = "TESSOR_";
    for (const unsigned char letter : key) {
      if (std::isupper(letter)) name += '_';
      name += char(std::toupper(letter));
    }
    return std::getenv(name.c_str());
  }

 private:
  // An object rather than null, since value() raises an error on null.
  Json _values = Json::object();
};

// Parses the setting "sorting", a list of rules such as {"tab": "Tile", "memberType": "Tile.TileMetadata",
// "memberName": "FormatWidth", "sortingOrder": "Descending"}.
std::vector<SidebrowserSortingConfigurationValue> ReadSorting(const Json& list) {
  static const std::map<std::string, UiTab> tabs = {
      {"Sani", UiTab::Sani}, {"Tile", UiTab::Tile}, {"Joint", UiTab::Joint}, {"Material", UiTab::Material}};
  std::vector<SidebrowserSortingConfigurationValue> rules;
  for (const Json& rule : list) {
    const auto tab = tabs.find(ReadString(rule, "tab"));
    if (tab == tabs.end()) throw FormatError("Items are sorted in the tabs Sani, Tile, Joint and Material.");
    // Any text but the exact word "Descending", and a missing entry too, gives ascending order.
    const bool descending = rule.value("sortingOrder", "") == "Descending";
    rules.push_back({tab->second, ReadString(rule, "memberType"), ReadString(rule, "memberName"),
                     descending ? SortingOrder::Descending : SortingOrder::Ascending});
  }
  return rules;
}

// Stores the laser meters' device files from the setting "meters", such as {"disto": "/dev/rfcomm0"}, as preferences. A
// meter that the setting doesn't name any more is forgotten.
void ConnectMeters(const Json& meters) {
  constexpr std::pair<const char*, const char*> Preferences[] = {
      {"bosch", "METER_BOSCH"}, {"disto", "METER_DISTO"}, {"laserliner", "METER_LASERLINER"}};
  for (const auto& [meter, preference] : Preferences) {
    if (meters.contains(meter))
      engine::Preferences::Set(preference, ReadString(meters, meter));
    else
      engine::Preferences::Remove(preference);
  }
  Deployment::Current.HasLaserMeters = !meters.empty();
}

}  // namespace

Deployment Deployment::Current;

void Deployment::Apply() {
  const SettingsFile file;
  // A missing value means Online, while a text that differs from "Online" means Offline.
  const ServiceType type = file.Text("serviceType", "Online") == "Online" ? ServiceType::Online : ServiceType::Offline;
  Current = {.ContentDelivery = {file.Address("serviceUrl"), type},
             .Sorting = {ReadSorting(file.Structure("sorting"))},
             .CloudUrl = file.Address("cloudUrl"),
             .CloudWebSite = file.Address("cloudWebSite"),
             .SupportContact = file.Text("supportContact")};
  // The present value is passed as the fallback, so a missing setting leaves it unchanged.
  Settings::ProjectCipherKey = file.Text("projectCipherKey", Settings::ProjectCipherKey);
  Settings::ProjectCipherVector = file.Text("projectCipherVector", Settings::ProjectCipherVector);
  if (const Json table = file.Structure("imageExchangeTable"); !table.is_null())
    table.get_to(Settings::ImageExchangeTable);
  // This key is a secret: it comes from the environment only, never from the file.
  if (const char* key = SettingsFile::Variable("emailKey")) Settings::EmailAuthenticationKey = key;
  engine::Guard([&] { ConnectMeters(file.Structure("meters")); });
}

}  // namespace tessor
