#pragma once
#include <string>

namespace tessor {

// The services that this installation works with. Without an address the planner does without the service.
struct Deployment {
  // From the resource "settings"; an environment variable beats it: TESSOR_SERVICE_URL and so on.
  static Deployment Read();

  std::string ServiceUrl;    // catalogues and e-mail; ends with "/"
  bool Online;               // the service is asked for each list and picture; else whole catalogues are downloaded
  std::string CloudUrl;      // projects of signed-in users; ends with "/"
  std::string CloudWebSite;  // where they register; ends with "/"
  std::string SupportContact;
};

}  // namespace tessor
