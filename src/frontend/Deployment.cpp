/*
 * Merges two sources into one Deployment: Read parses the "settings" resource once, then looks up
 * each value in the environment first and in the JSON second.
 */
#include "frontend/Deployment.h"

#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/services/Resources.h"
#include "model/JsonValues.h"

namespace tessor {
namespace {

// Lets callers append a path directly: "host/api" becomes "host/api/", while an empty address
// stays empty and so still means that there is no service.
std::string AsFolder(std::string address) {
  if (!address.empty() && !address.ends_with('/')) address += '/';
  return address;
}

}  // namespace

Deployment Deployment::Read() {
  Json settings = Json::object();
  if (const auto file = engine::Resource("settings"))
    settings = ParseJson({reinterpret_cast<const char*>(file->data()), file->size()});
  const auto read = [&](const char* key, const char* variable) -> std::string {
    // A variable that is set but empty also wins over the resource.
    if (const char* value = std::getenv(variable)) return value;
    return settings.contains(key) ? JsonExtensions::ReadString(settings, key) : "";
  };
  return {.ServiceUrl = AsFolder(read("serviceUrl", "TESSOR_SERVICE_URL")),
          .Online = read("serviceType", "TESSOR_SERVICE_TYPE") == "Online",
          .CloudUrl = AsFolder(read("cloudUrl", "TESSOR_CLOUD_URL")),
          .CloudWebSite = AsFolder(read("cloudWebSite", "TESSOR_CLOUD_WEB_SITE")),
          .SupportContact = read("supportContact", "TESSOR_SUPPORT_CONTACT")};
}

}  // namespace tessor
