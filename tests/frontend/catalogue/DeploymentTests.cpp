/*
 * Applies a deployment with and without its environment variable, to show that a meter's
 * preference goes once it is no longer named.
 */
#include "frontend/catalogue/Deployment.h"

#include "engine/services/Preferences.h"
#include "engine/services/ServiceFolders.h"

namespace tessor {
namespace {

using DeploymentTest = engine::ServiceFolders;

TEST_F(DeploymentTest, KeepsOnlyTheMetersThatTheSettingsName) {
  setenv("TESSOR_METERS", R"({"disto": "/dev/rfcomm0"})", 1);
  Deployment::Apply();
  EXPECT_EQ(engine::Preferences::Get("METER_DISTO"), "/dev/rfcomm0");
  unsetenv("TESSOR_METERS");
  Deployment::Apply();
  EXPECT_FALSE(engine::Preferences::Has("METER_DISTO"));
  // This state is static, so later tests would see it.
  Deployment::Current = {};
}

}  // namespace
}  // namespace tessor
