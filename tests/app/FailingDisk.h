#pragma once
#include <filesystem>

namespace tessor {

// Stands between this thread and the system for as long as it lives, and counts each call that creates, writes, syncs,
// renames or removes something in a folder. From a chosen one on, things go wrong.
class FailingDisk {
 public:
  enum class Failure {
    Killed,  // nothing changes any more, not even to clean up: the files stay as a killed program leaves them
    Full,    // files can still be renamed and removed
  };

  // The call at which it begins, if it is a write, gets half of its bytes through.
  FailingDisk(std::filesystem::path folder, Failure failure, int goodCalls);
  ~FailingDisk();
  FailingDisk(const FailingDisk&) = delete;
  FailingDisk& operator=(const FailingDisk&) = delete;

  bool HasFailed() const { return _goodCalls < 0; }

  // For the system's functions.
  static bool Refuses(const std::filesystem::path& path, bool needsRoom);
  static FailingDisk* Current();

 private:
  const std::filesystem::path _folder;
  const Failure _failure;
  int _goodCalls;
};

}  // namespace tessor
