/*
 * Keeps each project as a file in one folder, with an optional preview picture of the same name
 * beside it. The work is done inside the call, so onDone runs before the method returns and errors
 * reach the caller directly; only the previews of a list are left to a routine. The project file
 * alone decides whether a project exists, and the preview must be replaced, renamed and deleted
 * along with it.
 */
#include "frontend/storage/LocalFileStorageSaveProvider.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>

#include "engine/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/services/Files.h"
#include "utility/Errors.h"
#include "utility/Stream.h"
#include "utility/Text.h"

namespace tessor {
namespace fs = std::filesystem;

namespace {

constexpr const char *ProjectEnding = ".ozl", *PreviewEnding = ".png";

constexpr int PreviewsPerFrame = 4;

// Loads the previews, a few per frame. A project whose preview is missing or damaged stays in the list without one.
Routine ReadPreviews(fs::path folder, std::vector<Ref<FileData>> projects) {
  for (int count = 0; const Ref<FileData>& project : projects) {
    const fs::path file = folder / (project->Name + PreviewEnding);
    engine::Guard([&] {
      if (fs::exists(file))
        project->Preview = engine::Texture::Decode(engine::Files::Read(file), FileData::LargestPreview);
    });
    // With ten projects the routine pauses after the fourth and the eighth, and ends in the third
    // frame.
    if (++count % PreviewsPerFrame == 0) co_await Wait::NextFrame();
  }
}

}  // namespace

LocalFileStorageSaveProvider::LocalFileStorageSaveProvider(fs::path dataDirectory, StartRoutine starter)
    : _dataDirectory(std::move(dataDirectory)), _starter(std::move(starter)) {}

fs::path LocalFileStorageSaveProvider::PathOf(const std::string& name, const char* ending) const {
  // Every path for a project name is made here, so this check keeps names from leading out of the
  // folder. The ending is appended, not exchanged: "v1.2" becomes "v1.2.ozl", and the stem taken
  // in GetAvailableFiles gives "v1.2" back.
  if (!engine::Files::IsPlainName(name)) throw ArgumentError("A project needs a name without folders.");
  return _dataDirectory / (name + ending);
}

void LocalFileStorageSaveProvider::GetAvailableFiles(
    const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) {
  std::vector<Ref<FileData>> files;
  // A missing folder means an empty list, as SaveFile creates it when it is first needed.
  if (fs::exists(_dataDirectory)) {
    for (const fs::path& file : engine::Files::List(_dataDirectory, ProjectEnding))
      files.push_back(New<FileData>(FileData{file.stem(), {}}));
    std::ranges::sort(files, [](const auto& a, const auto& b) { return CompareText(a->Name, b->Name) < 0; });
  }
  // The routine and the receiver share the FileData objects, so previews may be set before or
  // after onDone. Without a starter the list has none.
  if (_starter) _starter(ReadPreviews(_dataDirectory, files));
  onDone(files);
}

void LocalFileStorageSaveProvider::SaveFile(const std::string& name, const Stream& data,
                                            const Ref<engine::Texture>& preview, const Done& onDone) {
  fs::create_directories(_dataDirectory);
  engine::Files::Write(PathOf(name, ProjectEnding), ReadAll(data));
  // By now the project is stored, so trouble with its preview must not make the save fail.
  engine::Guard([&] {
    fs::remove(PathOf(name, PreviewEnding));  // an overwritten project's preview must not stay
    if (preview) engine::Files::Write(PathOf(name, PreviewEnding), preview->EncodePng());
  });
  onDone();
}

void LocalFileStorageSaveProvider::OpenFile(const std::string& name,
                                            const std::function<void(const Ref<Stream>&)>& onDone) {
  onDone(New<FileStream>(PathOf(name, ProjectEnding), FileMode::Read));
}

void LocalFileStorageSaveProvider::DeleteFile(const std::string& name, const Done& onDone) {
  // Removing a file that doesn't exist is no error, so a project without a preview can be deleted
  // too.
  fs::remove(PathOf(name, ProjectEnding));
  fs::remove(PathOf(name, PreviewEnding));
  onDone();
}

bool LocalFileStorageSaveProvider::FileExists(const std::string& name) const {
  std::error_code ignored;  // fs::exists would throw for a name that is too long
  // The name is checked first because PathOf throws for a bad one; here such a name just doesn't
  // exist.
  return engine::Files::IsPlainName(name) && fs::exists(PathOf(name, ProjectEnding), ignored);
}

ProjectPlace LocalFileStorageSaveProvider::PlaceOf(const std::string& name) const {
  const fs::path file = PathOf(name, ProjectEnding);
  // The file is read again only if its time has changed.
  const auto readState = [file, state = ProjectState(), time = fs::file_time_type::min()]() mutable {
    // The file can disappear between two calls, so an error from either the time or the content is
    // reported as a deleted project.
    try {
      const auto now = fs::last_write_time(file);
      if (now != time) state = ProjectState::Of(FileStream(file, FileMode::Read));
      // Noted only after a successful read, so that a failed one is repeated at the next call.
      time = now;
      return state;
    } catch (const std::exception&) {
      return ProjectState::OfDeleted();
    }
  };
  return {.Name = name, .Address = file, .ReadState = readState};
}

bool LocalFileStorageSaveProvider::IsReadOnly() const {
  std::error_code ignored;
  // If only "/a" of "/a/b/c" exists, the question is whether "/a" can be written to.
  fs::path folder = _dataDirectory;
  while (!fs::exists(folder, ignored)) folder = folder.parent_path();  // it would be created there
  // AT_EACCESS checks with the effective user, whose rights also apply when files are written.
  return faccessat(AT_FDCWD, folder.c_str(), W_OK, AT_EACCESS) != 0;
}

void LocalFileStorageSaveProvider::RenameFile(const std::string& oldName, const std::string& newName,
                                              const Done& onDone) {
  // A rename would silently replace the other project's file. A project's own present name is
  // refused as well.
  if (FileExists(newName)) throw IoError("There is a project named \"" + newName + "\" already.");
  fs::rename(PathOf(oldName, ProjectEnding), PathOf(newName, ProjectEnding));
  const fs::path preview = PathOf(oldName, PreviewEnding), newPreview = PathOf(newName, PreviewEnding);
  fs::remove(newPreview);  // a leftover preview must not be taken for this project's
  if (fs::exists(preview)) fs::rename(preview, newPreview);
  onDone();
}

}  // namespace tessor
