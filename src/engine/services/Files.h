#pragma once
#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace tessor::engine {

// Where the program keeps its files. App sets the current Folders when it starts.
struct Folders {
  std::filesystem::path Data, Cache, Documents, Pictures, Resources;

  // The user's own folders by the desktop's conventions, and the resources that lie beside the program.
  static Folders OfUser(const std::string& company, const std::string& product);
  static const Folders& Current();
  static void Use(Folders folders);  // creates the data and the cache folder
};

// A file that only one holder can lock, in whatever program. The lock ends with its holder, however that ends.
class FileLock {
 public:
  enum class Result { Taken, HeldElsewhere, Impossible };  // impossible on some network drives, or if the disk is full

  explicit FileLock(const std::filesystem::path& file);
  FileLock(FileLock&& other) noexcept : _file(std::exchange(other._file, -1)) {}
  ~FileLock();

  Result Take() const;

 private:
  int _file;
};

// The paths of the current Folders, and reading and writing of whole files.
namespace Files {

std::string Data();  // none of these four paths ends in "/"
std::string Cache();
std::string Documents();
std::string Pictures();

std::vector<std::uint8_t> Read(const std::filesystem::path& file);

// Writes the file atomically: a failure leaves the old file as it was.
void Write(const std::filesystem::path& file, std::span<const std::uint8_t> content);

// Moves a file over another one or to a new name, also from one file system to another.
void Replace(const std::filesystem::path& from, const std::filesystem::path& to);

// The files of a folder whose names end in `ending`, sorted by name. Subfolders are not searched.
std::vector<std::filesystem::path> List(const std::filesystem::path& folder, std::string_view ending);

// The longest file name that the program makes, in bytes. File systems allow 255, which leaves room for an extension, a
// number and the suffix of a temporary file.
constexpr std::size_t LongestName = 200;

// Whether the name is a single component of a path: not empty, "." or "..", and without "/", "\" and NUL.
bool IsPlainName(std::string_view name);

// Makes a valid file name of a project's name, which may be too long or hold characters that file names can't.
std::string AsFileName(std::string name);

}  // namespace Files
}  // namespace tessor::engine
