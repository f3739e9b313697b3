#include "frontend/storage/LocalFileStorageSaveProvider.h"

#include "engine/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/services/Files.h"
#include "utility/Errors.h"
#include "utility/Stream.h"

namespace tessor {
namespace fs = std::filesystem;

namespace {

constexpr const char *ProjectEnding = ".ozl", *PreviewEnding = ".png";

// A project counts also when its picture is missing or damaged.
Ref<engine::Texture> ReadPreview(const fs::path& file) {
  Ref<engine::Texture> preview;
  engine::Guard([&] {
    if (fs::exists(file)) preview = engine::Texture::Decode(engine::Files::Read(file));
  });
  return preview;
}

}  // namespace

LocalFileStorageSaveProvider::LocalFileStorageSaveProvider(fs::path dataDirectory)
    : _dataDirectory(std::move(dataDirectory)) {
  fs::create_directories(_dataDirectory);
}

fs::path LocalFileStorageSaveProvider::PathOf(const std::string& name, const char* ending) const {
  if (!engine::Files::IsPlainName(name)) throw ArgumentError("A project needs a name without folders.");
  return _dataDirectory / (name + ending);
}

void LocalFileStorageSaveProvider::GetAvailableFiles(
    const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) {
  std::vector<Ref<FileData>> files;
  for (const fs::path& file : engine::Files::List(_dataDirectory, ProjectEnding)) {
    const std::string name = file.stem();
    files.push_back(New<FileData>(FileData{name, ReadPreview(_dataDirectory / (name + PreviewEnding))}));
  }
  onDone(files);
}

void LocalFileStorageSaveProvider::SaveFile(const std::string& name, const Stream& data,
                                            const Ref<engine::Texture>& preview, const Done& onDone) {
  engine::Files::Write(PathOf(name, ProjectEnding), ReadAll(data));
  engine::Guard([&] {
    fs::remove(PathOf(name, PreviewEnding));  // of the project that was replaced
    if (preview) engine::Files::Write(PathOf(name, PreviewEnding), preview->EncodePng());
  });
  onDone();
}

void LocalFileStorageSaveProvider::OpenFile(const std::string& name,
                                            const std::function<void(const Ref<Stream>&)>& onDone) {
  onDone(New<FileStream>(PathOf(name, ProjectEnding), FileMode::Read));
}

void LocalFileStorageSaveProvider::DeleteFile(const std::string& name, const Done& onDone) {
  fs::remove(PathOf(name, ProjectEnding));
  fs::remove(PathOf(name, PreviewEnding));
  onDone();
}

bool LocalFileStorageSaveProvider::FileExists(const std::string& name) const {
  std::error_code ignored;  // a name may be too long for the file system
  return engine::Files::IsPlainName(name) && fs::exists(PathOf(name, ProjectEnding), ignored);
}

void LocalFileStorageSaveProvider::RenameFile(const std::string& oldName, const std::string& newName,
                                              const Done& onDone) {
  if (FileExists(newName)) throw IoError("There is a project named \"" + newName + "\" already.");
  fs::rename(PathOf(oldName, ProjectEnding), PathOf(newName, ProjectEnding));
  const fs::path preview = PathOf(oldName, PreviewEnding), newPreview = PathOf(newName, PreviewEnding);
  fs::remove(newPreview);  // of no project
  if (fs::exists(preview)) fs::rename(preview, newPreview);
  onDone();
}

}  // namespace tessor
