/*
 * Reads and writes ZIP archives wholly in memory through libzip. Reading keeps the archive's bytes
 * in _content and opens them read-only; a lookup uses the directory, and Read unpacks one entry
 * after its declared sizes pass a check. Pack goes the other way: it registers the entries, and
 * zip_close then sends the finished archive through HandleCommand into a Target. Libzip borrows
 * the buffers in both directions, so they have to outlive the archive handle.
 */
#include "files/ZipArchive.h"

#include <zip.h>

#include <algorithm>

#include "utility/Errors.h"

namespace tessor {
namespace {

using Packing = ZipArchive::Packing;

// Read applies this limit before it allocates, so a false size in the directory can't ask for more
// than 1 GiB.
constexpr std::uint64_t LargestEntry = 1 << 30;
constexpr std::uint64_t LargestRatio = 1032;  // the best compression ratio that deflate can reach

struct SourceFreer {
  void operator()(zip_source_t* source) const { zip_source_free(source); }
};
using Source = std::unique_ptr<zip_source_t, SourceFreer>;

struct FileCloser {
  void operator()(zip_file_t* file) const { zip_fclose(file); }
};

// Discards an archive whose writing failed before zip_close.
struct ArchiveDropper {
  void operator()(zip_t* archive) const { zip_discard(archive); }
};

[[noreturn]] void FailReading() { throw FormatError("The ZIP archive is damaged."); }
[[noreturn]] void FailWriting() { throw IoError("The ZIP archive can't be written."); }

// The 0 leaves the bytes in the caller's ownership, and libzip doesn't copy them: they must stay
// in place while the archive is open.
Source SourceOf(const Bytes& bytes) {
  Source source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr));
  if (!source) throw IoError("There is no memory for a ZIP archive.");
  return source;
}

void Add(zip_t* archive, const ZipArchive::Entry& entry) {
  Source data(zip_source_buffer(archive, entry.Data.data(), entry.Data.size(), 0));
  if (!data) FailWriting();
  const zip_int64_t index = zip_file_add(archive, entry.Name.c_str(), data.get(), ZIP_FL_ENC_UTF_8);
  if (index < 0) FailWriting();  // for example, the name is already taken
  // Only a successful zip_file_add takes over the source, so releasing it earlier would leak it on
  // failure.
  data.release();
  const auto method = entry.Packing == Packing::Stored ? ZIP_CM_STORE : ZIP_CM_DEFLATE;
  if (zip_set_file_compression(archive, index, method, 0) != 0) FailWriting();
}

// The buffer into which libzip writes an archive. Its own buffer source would have to be copied afterwards.
struct Target {
  // Overwrites what lies behind Position and appends the rest. With 100 bytes of content, Position
  // 90 and 30 new bytes, 10 are replaced, 20 are appended and Position becomes 120.
  zip_int64_t Write(const std::uint8_t* data, std::size_t size) {
    Content.resize(std::max(Content.size(), Position));
    // libzip seeks back to complete its headers
    const std::size_t replaced = std::min(size, Content.size() - Position);
    std::copy_n(data, replaced, Content.begin() + Position);
    Content.insert(Content.end(), data + replaced, data + size);
    Position += size;
    return zip_int64_t(size);
  }
  zip_int64_t Seek(void* data, zip_uint64_t length) {
    // A failed computation stores its reason in Error, which libzip fetches later with
    // ZIP_SOURCE_ERROR.
    const zip_int64_t position = zip_source_seek_compute_offset(Position, Content.size(), data, length, &Error);
    if (position < 0) return -1;
    Position = std::size_t(position);
    return 0;
  }

  Bytes Content;
  std::size_t Position = 0;
  zip_error_t Error{};
};

zip_int64_t HandleCommand(void* state, void* data, zip_uint64_t length, zip_source_cmd_t command) {
  Target& target = *static_cast<Target*>(state);
  switch (command) {
    case ZIP_SOURCE_SUPPORTS:
      return ZIP_SOURCE_SUPPORTS_WRITABLE;
    case ZIP_SOURCE_STAT:
      zip_stat_init(static_cast<zip_stat_t*>(data));
      return sizeof(zip_stat_t);
    case ZIP_SOURCE_WRITE:
      return target.Write(static_cast<const std::uint8_t*>(data), length);
    case ZIP_SOURCE_SEEK_WRITE:
      return target.Seek(data, length);
    case ZIP_SOURCE_TELL_WRITE:
      return zip_int64_t(target.Position);
    case ZIP_SOURCE_ERROR:
      return zip_error_to_data(&target.Error, data, length);
    default:
      return 0;  // libzip's other commands, such as open and commit, need no action for a buffer
  }
}

}  // namespace

void ZipArchive::Closer::operator()(zip* archive) const { zip_discard(archive); }

ZipArchive::ZipArchive(Bytes archive) : _content(std::move(archive)) {
  if (_content.empty()) FailReading();  // libzip would take an empty buffer for an archive without entries
  Source source = SourceOf(_content);
  _archive.reset(zip_open_from_source(source.get(), ZIP_RDONLY, nullptr));
  if (!_archive) FailReading();
  source.release();
}

std::vector<std::string> ZipArchive::Names() const {
  std::vector<std::string> names;
  const zip_int64_t count = zip_get_num_entries(_archive.get(), 0);
  for (zip_int64_t i = 0; i < count; ++i) {
    const char* name = zip_get_name(_archive.get(), i, ZIP_FL_ENC_GUESS);
    if (!name) FailReading();
    names.emplace_back(name);
  }
  return names;
}

std::optional<std::uint64_t> ZipArchive::SizeOf(const std::string& name) const {
  zip_stat_t entry;
  if (zip_stat(_archive.get(), name.c_str(), ZIP_FL_ENC_GUESS, &entry) != 0) return {};
  return entry.size;
}

Bytes ZipArchive::Read(const std::string& name) const {
  zip_stat_t entry;
  if (zip_stat(_archive.get(), name.c_str(), ZIP_FL_ENC_GUESS, &entry) != 0)
    throw FormatError("The ZIP archive has no entry \"" + name + "\".");
  constexpr auto Sizes = ZIP_STAT_SIZE | ZIP_STAT_COMP_SIZE;
  // Bounding comp_size by the archive's own size comes before the multiplication. An entry of 10
  // packed bytes may declare at most 10 * 1032 + 64 = 10384 bytes.
  if ((entry.valid & Sizes) != Sizes || entry.size > LargestEntry || entry.comp_size > _content.size() ||
      entry.size > LargestRatio * entry.comp_size + 64)
    FailReading();

  const std::unique_ptr<zip_file_t, FileCloser> file(zip_fopen_index(_archive.get(), entry.index, 0));
  if (!file) FailReading();
  Bytes data(entry.size);
  if (zip_fread(file.get(), data.data(), data.size()) != zip_int64_t(data.size())) FailReading();
  // At a sound end this extra read gives 0; it gives 1 if the entry holds more than it declared,
  // and -1 on an error.
  std::uint8_t behind;
  // libzip verifies the checksum only when a read hits the end
  if (zip_fread(file.get(), &behind, 1) != 0) FailReading();
  return data;
}

Bytes ZipArchive::Pack(const std::vector<Entry>& entries) {
  // Declared before source and archive, so that it is destroyed after them if an exception leaves
  // this method.
  Target target;
  std::size_t size = 0;
  // A name is stored twice, at its entry and in the directory. The sum is only a reservation:
  // Target grows if it falls short.
  for (const Entry& entry : entries) size += entry.Data.size() + 2 * entry.Name.size() + 200;
  target.Content.reserve(size);

  Source source(zip_source_function_create(HandleCommand, &target, nullptr));
  std::unique_ptr<zip_t, ArchiveDropper> archive(zip_open_from_source(source.get(), ZIP_TRUNCATE, nullptr));
  if (!archive) FailWriting();
  static_cast<void>(source.release());  // the archive owns the source now
  for (const Entry& entry : entries) Add(archive.get(), entry);
  // The entries are read and packed only here. If zip_close fails, the handle stays valid and
  // ArchiveDropper discards it; after success it is already freed, hence the release.
  if (zip_close(archive.get()) != 0) FailWriting();
  static_cast<void>(archive.release());
  return std::move(target.Content);
}

}  // namespace tessor
