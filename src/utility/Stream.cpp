/*
 * Reads and writes bytes at offsets, in memory or in a file. Read and Write keep a position and
 * pass it to ReadAt and WriteAt, which take their offset from the caller. The file operations run
 * their system calls through one helper, which repeats interrupted calls and turns other failures
 * into an IoError that names the path.
 */
#include "utility/Stream.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <system_error>

#include "utility/Errors.h"

namespace tessor {
namespace {

[[noreturn]] void FailWith(int error, const std::string& path) {
  throw IoError(path + ": " + std::generic_category().message(error));
}

// Repeats a system call when a signal has interrupted it.
template <class Call>
auto Checked(const std::string& path, Call call) {
  for (;;) {
    const auto result = call();
    if (result >= 0) return result;
    if (errno != EINTR) FailWith(errno, path);
  }
}

int Flags(FileMode mode) {
  switch (mode) {
    case FileMode::Read:
      return O_RDONLY;
    case FileMode::ReadWrite:
      return O_RDWR | O_CREAT;
    case FileMode::Create:
      return O_RDWR | O_CREAT | O_TRUNC;
  }
  throw ArgumentOutOfRangeError("mode");
}

}  // namespace

// The position moves only once ReadAt has returned, and by the bytes it delivered, so an error
// leaves it unchanged.
std::size_t Stream::Read(std::span<std::uint8_t> into) {
  const std::size_t count = ReadAt(_position, into);
  _position += count;
  return count;
}

void Stream::Write(std::span<const std::uint8_t> from) {
  WriteAt(_position, from);
  _position += from.size();
}

std::size_t MemoryStream::ReadAt(std::uint64_t offset, std::span<std::uint8_t> into) const {
  // Must come before the subtraction, which is unsigned and would wrap around. With 10 bytes,
  // offset 8 and room for 4, the count is 2.
  if (offset >= Content.size()) return 0;
  const std::size_t count = std::min<std::uint64_t>(into.size(), Content.size() - offset);
  std::copy_n(Content.begin() + offset, count, into.begin());
  return count;
}

void MemoryStream::WriteAt(std::uint64_t offset, std::span<const std::uint8_t> from) {
  if (from.empty()) return;
  // Writing 4 bytes at offset 12 grows a content of 10 bytes to 16.
  if (offset + from.size() > Content.size()) Content.resize(offset + from.size());
  std::copy(from.begin(), from.end(), Content.begin() + offset);
}

// Opening uses _path, so the class must declare it before _descriptor.
FileStream::FileStream(std::string path, FileMode mode)
    : _path(std::move(path)),
      _descriptor(Checked(_path, [&] { return open(_path.c_str(), Flags(mode) | O_CLOEXEC, 0666); })) {}

FileStream::~FileStream() { close(_descriptor); }

std::size_t FileStream::ReadAt(std::uint64_t offset, std::span<std::uint8_t> into) const {
  std::size_t done = 0;
  // pread may deliver less than asked, so this goes on until the span is full or 0 marks the end
  // of the file.
  while (done < into.size()) {
    const auto count =
        Checked(_path, [&] { return pread(_descriptor, into.data() + done, into.size() - done, offset + done); });
    if (count == 0) break;
    done += count;
  }
  return done;
}

void FileStream::WriteAt(std::uint64_t offset, std::span<const std::uint8_t> from) {
  for (std::size_t done = 0; done < from.size();)
    done += Checked(_path, [&] { return pwrite(_descriptor, from.data() + done, from.size() - done, offset + done); });
}

std::uint64_t FileStream::Length() const {
  struct stat status;
  Checked(_path, [&] { return fstat(_descriptor, &status); });
  return status.st_size;
}

void FileStream::SetLength(std::uint64_t length) {
  Checked(_path, [&] { return ftruncate(_descriptor, length); });
}

void FileStream::Sync() {
  Checked(_path, [&] {
    const int result = fsync(_descriptor);
    const bool unsupported = errno == EINVAL || errno == ENOSYS || errno == ENOTSUP;
    // Where fsync is unsupported, 0 makes Checked accept the call; other errors still throw.
    return result < 0 && unsupported ? 0 : result;
  });
}

Bytes ReadAll(const Stream& stream) {
  Bytes content(stream.Length());
  // Cuts the buffer down if fewer bytes arrived than Length promised.
  content.resize(stream.ReadAt(0, content));
  return content;
}

}  // namespace tessor
