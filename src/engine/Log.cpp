/*
 * Sends each log line to one replaceable output, at first standard error. The mutex is held during
 * the write, so lines from several threads don't mix and SetLogOutput can't replace a callback
 * that another thread is running.
 */
#include "engine/Log.h"

#include <cstdio>
#include <exception>
#include <mutex>
#include <string>

namespace tessor::engine {
namespace {

void WriteToStandardError(LogLevel level, std::string_view text) {
  // In the order of LogLevel, whose value is the index.
  static constexpr const char* Names[] = {"Info", "Warning", "Error", "Exception"};
  const std::string line = std::string(Names[static_cast<int>(level)]) + ": " + std::string(text) + "\n";
  std::fwrite(line.data(), 1, line.size(), stderr);
}

struct Output {
  std::recursive_mutex Mutex;  // recursive, since the Write callback may call Log
  std::function<void(LogLevel, std::string_view)> Write = WriteToStandardError;
};

Output& TheOutput() {
  // Created on first use, so even the constructors of other static objects can log.
  static Output output;
  return output;
}

}  // namespace

void Log(LogLevel level, std::string_view text) {
  Output& output = TheOutput();
  const std::lock_guard lock(output.Mutex);
  output.Write(level, text);
}

void SetLogOutput(std::function<void(LogLevel, std::string_view)> write) {
  Output& output = TheOutput();
  const std::lock_guard lock(output.Mutex);
  output.Write = write ? std::move(write) : WriteToStandardError;
}

void LogCurrentException() {
  try {
    // Throws the exception being handled once more, to find out its type.
    throw;
  } catch (const std::exception& error) {
    Log(LogLevel::Exception, error.what());
  } catch (...) {
    Log(LogLevel::Exception, "An error of unknown type occurred.");
  }
}

}  // namespace tessor::engine
