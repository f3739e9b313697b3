/*
 * Replaces C library calls so that a test can make them fail from a chosen one on. Each
 * replacement asks Refuses, which counts down the good calls of the thread's current FailingDisk,
 * and otherwise hands the work to a different system entry point, as calling its own name would
 * recurse. Without a FailingDisk the calls do their normal work.
 */
#include "app/FailingDisk.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <cstdarg>
#include <cstdio>

namespace tessor {
namespace {

// Per thread, so the calls of other threads reach the real disk and don't use up good calls.
thread_local FailingDisk* current = nullptr;

}  // namespace

FailingDisk::FailingDisk(std::filesystem::path folder, Failure failure, int goodCalls)
    : _folder(std::move(folder)), _failure(failure), _goodCalls(goodCalls) {
  // Only one may exist per thread at a time, because a second takes the place of the first and its
  // end clears the pointer.
  current = this;
}

FailingDisk::~FailingDisk() { current = nullptr; }

FailingDisk* FailingDisk::Current() { return current; }

bool FailingDisk::Refuses(const std::filesystem::path& path, bool needsRoom) {
  // The paths are compared as text, so a call must spell the folder as the constructor was given
  // it.
  if (!current || !path.native().starts_with(current->_folder.native())) return false;
  if (!needsRoom && current->_failure == Failure::Full) return false;
  // With two good calls the counter goes from 2 to 1 to 0; the third call finds 0, leaves -1 and
  // fails, as do those after it. Renames and removals on a full disk return earlier and aren't
  // counted.
  if (current->_goodCalls-- > 0) return false;
  errno = ENOSPC;
  return true;
}

}  // namespace tessor

// The functions below replace those of the C library at link time, also for the libraries that the tests use.
using tessor::FailingDisk;

namespace {

// An unreadable link gives an empty path, which lies in no named folder.
std::filesystem::path PathOf(int file) {
  std::error_code ignored;
  return FailingDisk::Current() ? std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file), ignored) : "";
}

}  // namespace

extern "C" int open(const char* path, int flags, ...) {
  va_list rest;
  va_start(rest, flags);
  const mode_t mode = flags & (O_CREAT | O_TMPFILE) ? va_arg(rest, mode_t) : 0;
  va_end(rest);
  if ((flags & O_CREAT) && FailingDisk::Refuses(path, true)) return -1;
  return openat(AT_FDCWD, path, flags, mode);
}

extern "C" ssize_t pwrite(int file, const void* bytes, size_t count, off_t offset) {
  // Must be asked before Refuses, which changes the counter. The first failing write reports half
  // of its bytes, and an attempt to write the rest then gets -1.
  const bool failedBefore = FailingDisk::Current() && FailingDisk::Current()->HasFailed();
  if (!FailingDisk::Refuses(PathOf(file), true)) return syscall(SYS_pwrite64, file, bytes, count, offset);
  return failedBefore ? -1 : syscall(SYS_pwrite64, file, bytes, count / 2, offset);
}

extern "C" int fsync(int file) {
  if (!FailingDisk::Current()) return int(syscall(SYS_fsync, file));
  // Skips the real fsync, so that no test waits for the disk.
  return FailingDisk::Refuses(PathOf(file), true) ? -1 : 0;
}

extern "C" int mkdir(const char* path, mode_t mode) noexcept {
  // A folder that already exists needs no room, so asking for it again uses up no good call.
  return access(path, F_OK) != 0 && FailingDisk::Refuses(path, true) ? -1 : mkdirat(AT_FDCWD, path, mode);
}

extern "C" int rename(const char* from, const char* to) noexcept {
  return FailingDisk::Refuses(to, false) ? -1 : renameat(AT_FDCWD, from, AT_FDCWD, to);
}

extern "C" int remove(const char* path) noexcept {
  if (FailingDisk::Refuses(path, false)) return -1;
  const int result = unlink(path);
  // Linux reports EISDIR when unlink meets a folder, and remove has to delete empty folders too.
  return result != 0 && errno == EISDIR ? rmdir(path) : result;
}
