#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "utility/Errors.h"
#include "utility/Ref.h"
#include "utility/Routine.h"
#include "utility/Stream.h"

// A catalogue container: many named entries in one file, with a directory at its head.
namespace tessor::QPX {

class UnsupportedFormatException : public Error {
 public:
  UnsupportedFormatException() : Error("The file is no catalogue container.") {}
};

class CorruptQPXFileException : public Error {
 public:
  CorruptQPXFileException() : Error("The catalogue container is damaged.") {}
};

struct Container;

// Reads single entries of a container. Only the directory is kept in memory, and copies of the reader share it.
class Reader {
 public:
  // `starter` runs the coroutines of asynchronous reads; without one, only the synchronous reads work.
  explicit Reader(std::string filePath, StartRoutine starter = {});
  explicit Reader(Ref<const Stream> container, StartRoutine starter = {});

  bool FileExists(const std::string& file) const;

  Bytes ReadBinaryFile(const std::string& file) const;
  std::string ReadFile(const std::string& file) const;  // an entry that was added as text

  // The asynchronous reads. They run on a worker thread, one entry at a time, and call back on the thread that runs the
  // starter's routines. Without onFailed, an error is thrown out of the routine.
  using Failed = std::function<void(const std::exception&)>;
  void ReadBinaryFile(std::string file, std::function<void(Bytes)> onDone, Failed onFailed = {}) const;

  // Not used by the planner:
  static bool IsValid(const std::string& filePath);
  std::vector<std::string> GetFileList() const;
  void ReadFile(std::string file, std::function<void(std::string)> onDone) const;

 private:
  Ref<Container> _container;
  StartRoutine _starter;
};

// Makes a container. Only the tool that packs the sample catalogues needs it.
class Writer {
 public:
  // Leading backslashes are removed from filePath, and the other backslashes become slashes.
  void AddFile(std::string filePath, Bytes data);
  Bytes Pack() const;

  // Not used by the planner:
  void AddFile(std::string filePath, const Stream& data) { AddFile(std::move(filePath), ReadAll(data)); }
  void AddFile(std::string filePath, std::string_view text);
  void RemoveFile(const std::string& filePath);  // by the path as it is stored
  void Write(const std::string& file) const;

 private:
  std::vector<std::pair<std::string, Bytes>> _data;
};

}  // namespace tessor::QPX
