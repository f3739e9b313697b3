#pragma once
#include <functional>
#include <string_view>
#include <utility>

namespace tessor::engine {

enum class LogLevel { Info, Warning, Error, Exception };

// Writes to the engine's log, from any thread. The text is taken as it stands.
void Log(LogLevel level, std::string_view text);

void LogCurrentException();  // must be called inside a catch block

// Calls into code of the application: an error there is logged and ends only this call.
template <class Call>
void Guard(Call&& call) {
  try {
    std::forward<Call>(call)();
  } catch (...) {
    LogCurrentException();
  }
}

// Not used by the planner:
void SetLogOutput(std::function<void(LogLevel, std::string_view)> output);  // an empty output restores standard error

}  // namespace tessor::engine
