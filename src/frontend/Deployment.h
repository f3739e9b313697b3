#pragma once
#include <string>
#include <vector>

#include "frontend/catalogue/CatalogItemSortingHelper.h"

namespace tessor {

// Online: the service is asked for each list and picture. Offline: whole catalogues lie on the device.
enum class ServiceType { Online = 0, Offline = 1 };

struct ContentDeliveryConfiguration {
  std::string serviceUrl;  // for catalogues and e-mail; ends with "/"
  ServiceType serviceType = ServiceType::Online;
};

struct SidebrowserSortingConfiguration {
  std::vector<SidebrowserSortingConfigurationValue> Configuration;
};

// The services that this installation works with. Without an address the planner does without the service.
// All comes from the resource "settings"; an environment variable beats it: TESSOR_SERVICE_URL for "serviceUrl".
struct Deployment {
  // Once, at the start: fills `Current`, hands the keys to `Settings`, and the laser meters' device files to the
  // platform. A mistake in the settings raises an error.
  static void Apply();
  static Deployment Current;

  ContentDeliveryConfiguration ContentDelivery;
  SidebrowserSortingConfiguration Sorting;
  std::string CloudUrl;      // projects of signed-in users; ends with "/"
  std::string CloudWebSite;  // where they register; ends with "/"
  std::string SupportContact;
};

}  // namespace tessor
