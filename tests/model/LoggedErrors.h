#pragma once
#include <vector>

#include "model/services/OrvLogger.h"

namespace tessor {

// Returns the errors that are logged while `action` runs. Afterwards the logger is left without an output.
template <class Action>
std::vector<std::string> ErrorsLoggedBy(Action action) {
  struct Log : IOrvLoggerOutput {
    void EmitLogString(LogLevel level, const std::string& line) override {
      if (level >= LogLevel::Error) Errors.push_back(line);
    }
    std::vector<std::string> Errors;
  };
  const auto log = std::make_shared<Log>();
  OrvLogger::InitializeLogger(log);
  action();
  OrvLogger::InitializeLogger({});
  return log->Errors;
}

}  // namespace tessor
