/*
 * Connects the planner's logger to the platform layer's log: installs an output object that
 * translates each line's level and passes its text on unchanged.
 */
#include "frontend/LogOutput.h"

#include "engine/Log.h"

namespace tessor {
namespace {

engine::LogLevel ToEngine(LogLevel level) {
  switch (level) {
    case LogLevel::Warn:
      return engine::LogLevel::Warning;
    case LogLevel::Error:
      return engine::LogLevel::Error;
    case LogLevel::Fatal:
      return engine::LogLevel::Exception;
    // Levels without a case above are logged as Info.
    default:
      return engine::LogLevel::Info;
  }
}

}  // namespace

void OrvLogImpl::EmitLogString(LogLevel level, const std::string& line) { engine::Log(ToEngine(level), line); }

void LoggerBootstrap::InitializeEngineLogger() { OrvLogger::InitializeLogger(std::make_shared<OrvLogImpl>()); }

}  // namespace tessor
