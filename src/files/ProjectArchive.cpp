/*
 * Presents a project archive as two layers: _changed holds what Set has stored and hides entries
 * of the same name in _file, the archive that was read. Without Read there is no _file, and
 * _changed is the whole project. Lookups ask FindChanged first, and Write merges both layers.
 */
#include "files/ProjectArchive.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "utility/Errors.h"

namespace tessor {

ProjectArchive ProjectArchive::Read(Bytes archive) {
  ProjectArchive project;
  project._file.emplace(std::move(archive));
  return project;
}

Bytes ProjectArchive::Write() const {
  if (!_file) return ZipArchive::Pack(_changed);
  std::vector<ZipArchive::Entry> entries;
  // The file's order is kept and new entries follow: A, B with the changes B, C gives A, the new
  // B, C.
  for (const std::string& name : _file->Names()) {
    const ZipArchive::Entry* changed = FindChanged(name);
    entries.push_back(changed ? *changed : ZipArchive::Entry{name, _file->Read(name)});
  }
  for (const ZipArchive::Entry& entry : _changed)
    if (!_file->SizeOf(entry.Name)) entries.push_back(entry);
  return ZipArchive::Pack(entries);
}

// The pointer leads into _changed, so it must not be kept across a call of Set.
const ZipArchive::Entry* ProjectArchive::FindChanged(const std::string& name) const {
  const auto found = std::ranges::find(_changed, name, &ZipArchive::Entry::Name);
  return found == _changed.end() ? nullptr : &*found;
}

bool ProjectArchive::Has(const std::string& name) const { return FindChanged(name) || (_file && _file->SizeOf(name)); }

std::uint64_t ProjectArchive::SizeOf(const std::string& name) const {
  if (!Has(name)) throw FormatError("The project file has no entry \"" + name + "\".");
  const ZipArchive::Entry* changed = FindChanged(name);
  // Has was true, so an entry that isn't in _changed is in _file and has a size.
  return changed ? changed->Data.size() : *_file->SizeOf(name);
}

void ProjectArchive::CheckSize(const std::vector<std::string>& names, std::uint64_t largest) const {
  for (const std::string& name : names) {
    const std::uint64_t size = SizeOf(name);
    if (size > largest) throw FormatError("The project file is too large.");
    // Subtracting can't overflow as a sum could. With a limit of 10, sizes 6 and 5 fail, since 5
    // exceeds the remaining 4.
    largest -= size;
  }
}

Bytes ProjectArchive::Entry(const std::string& name, std::uint64_t largest) const {
  CheckSize({name}, largest);
  const ZipArchive::Entry* changed = FindChanged(name);
  return changed ? changed->Data : _file->Read(name);
}

void ProjectArchive::Set(std::string name, Bytes data, ZipArchive::Packing packing) {
  ZipArchive::Entry entry{std::move(name), std::move(data), packing};
  // Replacing in place keeps the names in _changed unique, which FindChanged and Write rely on.
  for (ZipArchive::Entry& old : _changed)
    if (old.Name == entry.Name) return void(old = std::move(entry));
  _changed.push_back(std::move(entry));
}

Json ReadJson(const ProjectArchive& archive, const std::string& name) {
  const Bytes entry = archive.Entry(name, InputLimits::LargestJson);
  return ParseJson({reinterpret_cast<const char*>(entry.data()), entry.size()});
}

void SetJson(ProjectArchive& archive, std::string name, const Json& value) {
  const std::string text = WriteJson(value, 2);
  archive.Set(std::move(name), Bytes(text.begin(), text.end()));
}

}  // namespace tessor
