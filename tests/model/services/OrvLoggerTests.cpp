/*
 * Checks that a line reaches only the output installed last, with its level and a time stamp, and
 * that it is dropped without an error after nullptr was installed.
 */
#include "model/services/OrvLogger.h"

#include <gtest/gtest.h>

#include <ctime>
#include <iomanip>
#include <sstream>

namespace tessor {
namespace {

// Holds just the latest line, so "dropped" would overwrite "no door" if it still arrived.
struct LastLine : IOrvLoggerOutput {
  void EmitLogString(LogLevel level, const std::string& line) override {
    Level = level;
    Line = line;
  }
  LogLevel Level{};
  std::string Line;
};

TEST(OrvLogger, StampsLinesForTheInstalledOutput) {
  const auto first = std::make_shared<LastLine>(), second = std::make_shared<LastLine>();
  OrvLogger::InitializeLogger(first);
  OrvLogger::InitializeLogger(second);
  OrvLogger::Warn("no door");
  OrvLogger::InitializeLogger(nullptr);
  OrvLogger::Error("dropped");

  EXPECT_EQ(first->Line, "");
  EXPECT_EQ(second->Level, LogLevel::Warn);
  std::tm time{};
  // Lets mktime find out whether summer time applies; the 0 from the braces would shift summer
  // stamps by an hour.
  time.tm_isdst = -1;
  std::istringstream line(second->Line);
  std::string message;
  line >> std::get_time(&time, "[WARN] %d-%m-%Y %H:%M:%S ::");
  std::getline(line, message);
  EXPECT_EQ(message, " no door") << second->Line;
  EXPECT_NEAR(double(std::mktime(&time)), double(std::time(nullptr)), 10);
}

}  // namespace
}  // namespace tessor
