/*
 * Puts each message into one line with its level and the local time, and hands it to the installed
 * output. The public functions differ only in the word and the level they pass on.
 */
#include "model/services/OrvLogger.h"

#include <atomic>
#include <ctime>

namespace tessor::OrvLogger {
namespace {

std::atomic<std::shared_ptr<IOrvLoggerOutput>> installed;

void FormatAndEmit(std::string_view word, LogLevel level, std::string_view message) {
  // This copy keeps the output alive until the line is out, even if another thread replaces it
  // meanwhile. No lock is held, so EmitLogString may run on several threads at once.
  const auto output = installed.load();
  if (!output) return;

  const std::time_t now = std::time(nullptr);
  std::tm local{};
  // Fills a struct of this call, where localtime would share one between threads.
  localtime_r(&now, &local);
  char time[32];
  std::strftime(time, sizeof time, "%d-%m-%Y %H:%M:%S", &local);

  std::string line = "[";
  line.append(word).append("] ").append(time).append(" :: ").append(message);
  output->EmitLogString(level, line);
}

}  // namespace

void InitializeLogger(std::shared_ptr<IOrvLoggerOutput> output) { installed = std::move(output); }

void Trace(std::string_view message) { FormatAndEmit("TRACE", LogLevel::Trace, message); }
void Info(std::string_view message) { FormatAndEmit("INFO", LogLevel::Info, message); }
void Debug(std::string_view message) { FormatAndEmit("DEBUG", LogLevel::Debug, message); }
void Warn(std::string_view message) { FormatAndEmit("WARN", LogLevel::Warn, message); }
void Error(std::string_view message) { FormatAndEmit("ERROR", LogLevel::Error, message); }
void Fatal(std::string_view message) { FormatAndEmit("FATAL", LogLevel::Fatal, message); }

}  // namespace tessor::OrvLogger
