/*
 * Turns a slash-separated name into a path under the resource folder and reads the file there,
 * trying the exact name before the stems in the same folder.
 */
#include "engine/services/Resources.h"

#include <algorithm>

#include "engine/services/Files.h"

namespace tessor::engine {
namespace fs = std::filesystem;

namespace {

// The path of a resource, or nothing if the name would lead out of the resource folder.
std::optional<fs::path> PathOf(std::string_view name) {
  fs::path path = Folders::Current().Resources;
  // Each part is checked by itself before it is appended, so "a//b" also puts its empty middle
  // part to the test.
  while (true) {
    const std::size_t slash = name.find('/');
    const std::string_view part = name.substr(0, slash);
    if (!Files::IsPlainName(part)) return std::nullopt;
    path /= part;
    if (slash == std::string_view::npos) return path;
    name.remove_prefix(slash + 1);
  }
}

}  // namespace

std::optional<std::vector<std::uint8_t>> Resource(std::string_view name) {
  const std::optional<fs::path> path = PathOf(name);
  if (!path) return std::nullopt;
  if (fs::is_regular_file(*path)) return Files::Read(*path);
  if (!fs::is_directory(path->parent_path())) return std::nullopt;

  const std::vector<fs::path> files = Files::List(path->parent_path(), "");
  // Only the last extension of a file is dropped: "a.b" finds "a.b.png" but not "a.png".
  const auto found = std::ranges::find(files, path->filename(), [](const fs::path& file) { return file.stem(); });
  if (found == files.end()) return std::nullopt;
  return Files::Read(*found);
}

}  // namespace tessor::engine
