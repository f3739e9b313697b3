/*
 * Checks the language names, with "Unknown" for a code that has none, and what ReadSystem finds
 * out about the machine.
 */
#include "engine/DeviceInfo.h"

#include <gtest/gtest.h>

namespace tessor::engine {
namespace {

TEST(DeviceInfo, ReadsTheSystem) {
  EXPECT_EQ(LanguageName("de"), "German");
  EXPECT_EQ(LanguageName("hr"), "Serbo-Croatian");
  EXPECT_EQ(LanguageName("xx"), "Unknown");

  DeviceInfo device;
  // Zeroed first, so the positive values below must come from ReadSystem.
  device.Cores = device.MemoryMB = 0;
  ReadSystem(device);
  EXPECT_GT(device.Cores, 0);
  EXPECT_GT(device.MemoryMB, 0);
  EXPECT_FALSE(device.System.empty());
  EXPECT_EQ(device.System.find('"'), std::string::npos);
}

}  // namespace
}  // namespace tessor::engine
