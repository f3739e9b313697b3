#pragma once
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace tessor {

using Bytes = std::vector<std::uint8_t>;

// A sequence of bytes. Read and Write go on where the last of them ended. ReadAt and WriteAt take an offset and leave
// the position alone, so that several readers can share a stream, also from several threads.
class Stream {
 public:
  virtual ~Stream() = default;

  std::size_t Read(std::span<std::uint8_t> into);  // how many bytes there were: fewer than asked for only at the end
  void Write(std::span<const std::uint8_t> from);
  void Seek(std::uint64_t position) { _position = position; }  // writing behind the end fills the gap with zeros

  virtual std::size_t ReadAt(std::uint64_t offset, std::span<std::uint8_t> into) const = 0;
  virtual void WriteAt(std::uint64_t offset, std::span<const std::uint8_t> from) = 0;
  virtual std::uint64_t Length() const = 0;
  virtual void SetLength(std::uint64_t length) = 0;

  // Not used by the planner:
  std::uint64_t Position() const { return _position; }

 private:
  std::uint64_t _position = 0;
};

// A stream whose bytes are held in memory.
class MemoryStream : public Stream {
 public:
  explicit MemoryStream(Bytes content = {}) : Content(std::move(content)) {}

  std::size_t ReadAt(std::uint64_t offset, std::span<std::uint8_t> into) const override;
  void WriteAt(std::uint64_t offset, std::span<const std::uint8_t> from) override;
  std::uint64_t Length() const override { return Content.size(); }
  void SetLength(std::uint64_t length) override { Content.resize(length); }

  Bytes Content;
};

enum class FileMode {
  Read,       // opens an existing file for reading
  ReadWrite,  // opens the file, or creates it if it is missing
  Create,     // creates the file, or empties an existing one
};

// A file that is open as long as this object lives. What fails raises an IoError with the file's path.
class FileStream : public Stream {
 public:
  FileStream(std::string path, FileMode mode);
  ~FileStream() override;
  FileStream(const FileStream&) = delete;
  FileStream& operator=(const FileStream&) = delete;

  std::size_t ReadAt(std::uint64_t offset, std::span<std::uint8_t> into) const override;
  void WriteAt(std::uint64_t offset, std::span<const std::uint8_t> from) override;
  std::uint64_t Length() const override;
  void SetLength(std::uint64_t length) override;
  void Sync();  // what was written is on the disk when this returns, unless the file system can't tell

 private:
  std::string _path;
  int _descriptor;
};

// The whole content from its start, wherever the stream stands.
Bytes ReadAll(const Stream& stream);

}  // namespace tessor
