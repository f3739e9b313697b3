#pragma once
#include <string>
#include <vector>

#include "frontend/catalogue/CatalogItemSortingHelper.h"

namespace tessor {

// The services that this installation works with. Without an address the planner does without the service.
// All comes from the resource "settings"; an environment variable beats it: TESSOR_SERVICE_URL for "serviceUrl".
struct Deployment {
  static Deployment Read();
  // Once, at the start: hands the keys to `Settings`, and the laser meters' device files to the platform.
  static void Apply();

  std::string ServiceUrl;    // catalogues and e-mail; ends with "/"
  bool Online;               // the service is asked for each list and picture; else whole catalogues are downloaded
  std::string CloudUrl;      // projects of signed-in users; ends with "/"
  std::string CloudWebSite;  // where they register; ends with "/"
  std::string SupportContact;
  std::vector<SidebrowserSortingConfigurationValue> Sorting;
};

}  // namespace tessor
