#pragma once
#include "model/services/OrvLogger.h"

namespace tessor {

// Writes the planner's log lines to the platform layer's log.
struct OrvLogImpl : IOrvLoggerOutput {
  void EmitLogString(LogLevel level, const std::string& line) override;
};

namespace LoggerBootstrap {
void InitializeEngineLogger();
}

}  // namespace tessor
