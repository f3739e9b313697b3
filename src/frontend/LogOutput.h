#pragma once
#include "model/services/OrvLogger.h"

namespace tessor {

// The planner's log goes to that of the platform layer.
struct OrvLogImpl : IOrvLoggerOutput {
  void EmitLogString(LogLevel level, const std::string& line) override;
};

namespace LoggerBootstrap {
void InitializeEngineLogger();
}

}  // namespace tessor
