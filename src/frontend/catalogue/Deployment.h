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

// The services that this installation works with. A service with an empty address is not used. All values come from the
// resource "settings"; an environment variable overrides each, such as TESSOR_SERVICE_URL for "serviceUrl".
struct Deployment {
  // Call once at start-up. Fills `Current`, passes the cipher and e-mail keys to `Settings` and the laser meters'
  // device files to the platform layer. Settings that can't be read raise an error.
  static void Apply();
  static Deployment Current;

  ContentDeliveryConfiguration ContentDelivery;
  SidebrowserSortingConfiguration Sorting;
  std::string CloudUrl;      // stores the projects of signed-in users; ends with "/"
  std::string CloudWebSite;  // where users register for the cloud; ends with "/"
  std::string SupportContact;
  bool HasLaserMeters = false;  // whether the settings name the device of any
};

}  // namespace tessor
