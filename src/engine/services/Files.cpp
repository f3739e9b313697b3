#include "engine/services/Files.h"

#include <fcntl.h>
#include <limits.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <optional>
#include <system_error>

#include "utility/Errors.h"
#include "utility/Stream.h"
#include "utility/Text.h"

namespace tessor::engine {
namespace fs = std::filesystem;

namespace {

Folders current;

// A renamed file survives a power cut only once its folder is synced too. Errors are ignored, since some file systems
// can't sync a folder.
void SyncFolderOf(const fs::path& file) {
  const int folder = open(fs::absolute(file).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (folder < 0) return;
  fsync(folder);
  close(folder);
}

// A temporary file that one writer uses at a time, also of several programs. It is removed unless it takes the place of
// another file. What a killed writer has left can be used again, since the system gives up its lock.
class PartFile {
 public:
  explicit PartFile(fs::path path)
      : _path(std::move(path)), _descriptor(open(_path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666)) {
    if (_descriptor < 0) throw IoError(_path.string() + ": " + std::generic_category().message(errno));
    struct stat opened, named;
    const bool isTaken = flock(_descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    // The last writer may just have moved the file that was opened here.
    const bool isThere = fstat(_descriptor, &opened) == 0 && stat(_path.c_str(), &named) == 0 &&
                         opened.st_ino == named.st_ino && opened.st_dev == named.st_dev;
    _isOurs = !isTaken && isThere;
  }
  ~PartFile() {
    std::error_code ignored;
    if (_isOurs) fs::remove(_path, ignored);
    close(_descriptor);
  }
  PartFile(const PartFile&) = delete;
  PartFile& operator=(const PartFile&) = delete;

  const fs::path& Path() const { return _path; }
  bool IsOurs() const { return _isOurs; }
  void MoveTo(const fs::path& file) {
    fs::rename(_path, file);
    _isOurs = false;
  }

 private:
  const fs::path _path;
  const int _descriptor;
  bool _isOurs;
};

// A temporary file's path beside `file`. Where the file's name is as long as the file system allows, it is cut short.
fs::path PartOf(const fs::path& file, const std::string& ending) {
  const std::string name = file.filename();
  const std::size_t room = NAME_MAX - ending.size();
  return file.parent_path() / ((name.size() > room ? name.substr(0, CharacterBegin(name, room + 1)) : name) + ending);
}

// Replaces a file by a new one once its content is complete.
class Replacement {
 public:
  explicit Replacement(const fs::path& file) : _file(file) {
    _part.emplace(PartOf(file, ".part"));
    for (int number = 2; !_part->IsOurs(); ++number)
      _part.emplace(PartOf(file, "." + std::to_string(number) + ".part"));
    _content.emplace(_part->Path(), FileMode::Create);
  }

  Stream& Content() { return *_content; }
  void TakePlace() {
    _content->Sync();
    _part->MoveTo(_file);
    SyncFolderOf(_file);
  }

 private:
  const fs::path _file;
  std::optional<PartFile> _part;
  std::optional<FileStream> _content;
};

fs::path HomeFolder() {
  const char* home = std::getenv("HOME");
  if (!home || !*home) throw InvalidOperationError("The home folder is unknown: HOME is not set.");
  return home;
}

fs::path FolderOr(const char* variable, const fs::path& usual) {
  const char* value = std::getenv(variable);
  return value && *value == '/' ? fs::path(value) : usual;
}

// A user's folder such as Documents or Pictures. Its name follows the user's language, and the desktop keeps it in a
// file of lines like XDG_PICTURES_DIR="$HOME/Bilder".
fs::path DesktopFolder(const std::string& key, const char* usualName) {
  const fs::path home = HomeFolder();
  std::ifstream list(FolderOr("XDG_CONFIG_HOME", home / ".config") / "user-dirs.dirs");
  const std::string start = key + "=\"";
  for (std::string line; std::getline(list, line);) {
    const std::size_t end = line.rfind('"');
    if (!line.starts_with(start) || end < start.size()) continue;
    const std::string value = line.substr(start.size(), end - start.size());
    if (value.starts_with("$HOME/")) return home / value.substr(6);
    if (value.starts_with("/")) return value;
  }
  return home / usualName;
}

// The nearest folder named "resources", searched from the program's folder upwards, since in a build tree it lies above
// the program.
fs::path ResourceFolder() {
  const fs::path program = fs::read_symlink("/proc/self/exe").parent_path();
  for (fs::path folder = program; folder.has_relative_path(); folder = folder.parent_path()) {
    if (fs::is_directory(folder / "resources")) return folder / "resources";
  }
  return program / "resources";
}

std::string WithoutSlash(const fs::path& folder) {
  std::string text = folder.string();
  while (text.size() > 1 && text.back() == '/') text.pop_back();
  return text;
}

// Shortens a file name to Files::LongestName bytes. The extension is kept, and no UTF-8 character is cut in two.
std::string Shorten(const std::string& name) {
  if (name.size() <= Files::LongestName) return name;
  constexpr std::size_t LongestEnding = 8;
  const std::size_t dot = name.find('.', name.size() - LongestEnding);
  const std::string ending = dot == name.npos ? "" : name.substr(dot);
  return name.substr(0, CharacterBegin(name, Files::LongestName - ending.size() + 1)) + ending;
}

}  // namespace

Folders Folders::OfUser(const std::string& company, const std::string& product) {
  const fs::path home = HomeFolder();
  return {.Data = FolderOr("XDG_DATA_HOME", home / ".local/share") / company / product,
          .Cache = FolderOr("XDG_CACHE_HOME", home / ".cache") / company / product,
          .Documents = DesktopFolder("XDG_DOCUMENTS_DIR", "Documents"),
          .Pictures = DesktopFolder("XDG_PICTURES_DIR", "Pictures"),
          .Resources = ResourceFolder()};
}

const Folders& Folders::Current() {
  if (current.Data.empty()) throw InvalidOperationError("The program's folders are not settled yet.");
  return current;
}

void Folders::Use(Folders folders) {
  fs::create_directories(folders.Data);
  fs::create_directories(folders.Cache);
  current = std::move(folders);
}

FileLock::FileLock(const fs::path& file) : _file(open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {}

FileLock::~FileLock() {
  if (_file >= 0) close(_file);
}

FileLock::Result FileLock::Take() const {
  if (flock(_file, LOCK_EX | LOCK_NB) == 0) return Result::Taken;
  return errno == EWOULDBLOCK ? Result::HeldElsewhere : Result::Impossible;
}

std::string Files::Data() { return WithoutSlash(Folders::Current().Data); }
std::string Files::Cache() { return WithoutSlash(Folders::Current().Cache); }
std::string Files::Documents() { return WithoutSlash(Folders::Current().Documents); }
std::string Files::Pictures() { return WithoutSlash(Folders::Current().Pictures); }

std::vector<std::uint8_t> Files::Read(const fs::path& file) { return ReadAll(FileStream(file, FileMode::Read)); }

void Files::Write(const fs::path& file, std::span<const std::uint8_t> content) {
  Replacement replacement(file);
  replacement.Content().Write(content);
  replacement.TakePlace();
}

void Files::Replace(const fs::path& from, const fs::path& to) {
  std::error_code error;
  fs::rename(from, to, error);
  if (!error) return;
  if (error != std::errc::cross_device_link) throw fs::filesystem_error("Moving failed", from, to, error);

  FileStream source(from, FileMode::Read);
  Replacement replacement(to);
  Bytes block(1 << 20);
  while (const std::size_t count = source.Read(block)) replacement.Content().Write(std::span(block).first(count));
  replacement.TakePlace();
  fs::remove(from);
}

std::vector<fs::path> Files::List(const fs::path& folder, std::string_view ending) {
  std::vector<fs::path> files;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
    if (entry.path().native().ends_with(ending) && entry.is_regular_file()) files.push_back(entry.path());
  }
  std::sort(files.begin(), files.end());
  return files;
}

bool Files::IsPlainName(std::string_view name) {
  constexpr std::string_view separators("/\\\0", 3);
  return !name.empty() && name != "." && name != ".." && name.find_first_of(separators) == std::string_view::npos;
}

std::string Files::AsFileName(std::string name) {
  const auto forbidden = [](unsigned char byte) { return byte < 0x20 || byte == 0x7f || byte == '/' || byte == '\\'; };
  std::replace_if(name.begin(), name.end(), forbidden, '_');
  return IsPlainName(name) ? Shorten(name) : "_" + name;
}

}  // namespace tessor::engine
