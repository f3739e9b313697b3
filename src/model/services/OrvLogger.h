#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace tessor {

enum class LogLevel { Trace = 0, Info = 1, Debug = 2, Warn = 3, Error = 4, Fatal = 5 };

// Where log lines go.
struct IOrvLoggerOutput {
  virtual ~IOrvLoggerOutput() = default;
  virtual void EmitLogString(LogLevel level, const std::string& line) = 0;
};

// The log of the planner. Every thread may write to it.
namespace OrvLogger {

// Replaces the output. Without one, lines are dropped.
void InitializeLogger(std::shared_ptr<IOrvLoggerOutput> output);

void Trace(std::string_view message);
void Info(std::string_view message);
void Debug(std::string_view message);
void Warn(std::string_view message);
void Error(std::string_view message);

// Not used by the planner:
void Fatal(std::string_view message);

}  // namespace OrvLogger
}  // namespace tessor
