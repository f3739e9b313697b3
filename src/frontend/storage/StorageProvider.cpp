/*
 * Writes data to disk and hands back objects that keep the file open. A persistent file stays in
 * the data folder, while a temporary one is deleted with its object, so callers must hold the
 * reference for as long as they need the contents. The overloads for streams read the data into
 * memory first and then go through those for bytes.
 */
#include "frontend/storage/StorageProvider.h"

#include <algorithm>
#include <filesystem>

#include "engine/services/Files.h"
#include "utility/Errors.h"
#include "utility/Guid.h"

namespace tessor {
namespace fs = std::filesystem;

namespace {

fs::path TemporaryFolder() { return engine::Folders::Current().Cache / "tmp"; }

class PersistentStorageFile : public IStorageFile {
 public:
  PersistentStorageFile(const fs::path& path, FileMode mode) : _path(path), _stream(path, mode) {}

  std::string FileName() const override { return _path.filename(); }
  Stream& GetStream() override { return _stream; }
  Bytes GetBytes() const override { return ReadAll(_stream); }
  std::uint64_t Length() const override { return _stream.Length(); }

 protected:
  const fs::path _path;
  FileStream _stream;
};

class TemporaryStorageFile final : public PersistentStorageFile {
 public:
  TemporaryStorageFile() : PersistentStorageFile(StorageProvider::NewTemporaryPath(), FileMode::Create) {}
  // The stream is still open here, since the base class closes it afterwards; POSIX systems let an
  // open file be removed. The error code keeps a failed removal from throwing out of the
  // destructor.
  ~TemporaryStorageFile() override {
    std::error_code ignored;
    fs::remove(_path, ignored);
  }

  // Each call rewinds, so what StoreTemporaryFile has just written is read from its start.
  Stream& GetStream() override {
    _stream.Seek(0);
    return _stream;
  }
};

Bytes ReadRest(Stream& stream) {
  // At position 4 of 10 this makes room for 6 bytes. Past the end, min turns the difference into 0
  // where the unsigned subtraction would wrap around.
  Bytes rest(stream.Length() - std::min(stream.Position(), stream.Length()));
  rest.resize(stream.Read(rest));
  return rest;
}

}  // namespace

fs::path StorageProvider::NewTemporaryPath() {
  fs::create_directories(TemporaryFolder());  // the cache folder may have been cleaned while the program runs
  return TemporaryFolder() / (Guid::New().ToString() + ".tmp");
}

void StorageProvider::RemoveLeftovers() {
  if (!fs::exists(TemporaryFolder())) return;
  for (const fs::path& file : engine::Files::List(TemporaryFolder(), "")) fs::remove(file);
}

Ref<IStorageFile> StorageProvider::StoreFile(const std::string& fileName, std::span<const std::uint8_t> data) {
  if (!engine::Files::IsPlainName(fileName)) throw ArgumentError("A stored file needs a name without folders.");
  const fs::path folder = engine::Folders::Current().Data / "PersistentStorage";
  fs::create_directories(folder);
  engine::Files::Write(folder / fileName, data);
  return New<PersistentStorageFile>(folder / fileName, FileMode::ReadWrite);
}

Ref<IStorageFile> StorageProvider::StoreTemporaryFile(std::span<const std::uint8_t> data) {
  const Ref<IStorageFile> file = CreateTemporaryFile();
  file->GetStream().Write(data);
  return file;
}

Ref<IStorageFile> StorageProvider::StoreFile(const std::string& fileName, Stream& stream) {
  const Bytes data = ReadRest(stream);
  // At position 4 of 10 only 6 bytes arrive, and 6 < 10 raises the error before a file is written.
  if (data.size() < stream.Length()) throw IoError("The stream ends before its length is read.");
  return StoreFile(fileName, data);
}

Ref<IStorageFile> StorageProvider::StoreTemporaryFile(Stream& stream) { return StoreTemporaryFile(ReadRest(stream)); }

Ref<IStorageFile> StorageProvider::CreateTemporaryFile() { return New<TemporaryStorageFile>(); }

}  // namespace tessor
