#pragma once
#include <filesystem>

namespace tessor {

// Simulates a failing disk. While it exists, it intercepts this thread's system calls that create, write, sync, rename
// or remove something in `folder`, and lets them fail from a chosen call on.
class FailingDisk {
 public:
  enum class Failure {
    Killed,  // every call fails, even clean-up: the files stay as a killed program leaves them
    Full,    // the disk is full, but files can still be renamed and removed
  };

  // The first `goodCalls` calls succeed. If the first failing call is a write, half of its bytes get through.
  FailingDisk(std::filesystem::path folder, Failure failure, int goodCalls);
  ~FailingDisk();
  FailingDisk(const FailingDisk&) = delete;
  FailingDisk& operator=(const FailingDisk&) = delete;

  bool HasFailed() const { return _goodCalls < 0; }

  // Called by the functions that replace the system's.
  static bool Refuses(const std::filesystem::path& path, bool needsRoom);
  static FailingDisk* Current();

 private:
  const std::filesystem::path _folder;
  const Failure _failure;
  int _goodCalls;
};

}  // namespace tessor
