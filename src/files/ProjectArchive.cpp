#include "files/ProjectArchive.h"

#include <nlohmann/json.hpp>

#include "utility/Errors.h"

namespace tessor {

ProjectArchive ProjectArchive::Read(const Bytes& archive) {
  // Entries may share their packed bytes, so a small file could unpack to any number of large ones.
  constexpr std::size_t LargestProject = std::size_t(2) << 30;
  const ZipArchive zip(archive);
  ProjectArchive project;
  std::size_t size = 0;
  for (const std::string& name : zip.Names()) {
    Bytes data = zip.Read(name);
    size += data.size();
    if (size > LargestProject) throw FormatError("The project file is too large.");
    project.Set(name, std::move(data));
  }
  return project;
}

const ZipArchive::Entry* ProjectArchive::Find(std::string_view name) const {
  for (const ZipArchive::Entry& entry : _entries)
    if (entry.Name == name) return &entry;
  return nullptr;
}

const Bytes& ProjectArchive::Entry(std::string_view name) const {
  if (const ZipArchive::Entry* entry = Find(name)) return entry->Data;
  throw FormatError("The project file has no entry \"" + std::string(name) + "\".");
}

void ProjectArchive::Set(std::string name, Bytes data, ZipArchive::Packing packing) {
  ZipArchive::Entry entry{std::move(name), std::move(data), packing};
  for (ZipArchive::Entry& old : _entries)
    if (old.Name == entry.Name) return void(old = std::move(entry));
  _entries.push_back(std::move(entry));
}

Json ReadJson(const ProjectArchive& archive, std::string_view name) {
  const Bytes& entry = archive.Entry(name);
  return ParseJson({reinterpret_cast<const char*>(entry.data()), entry.size()});
}

void SetJson(ProjectArchive& archive, std::string name, const Json& value) {
  const std::string text = WriteJson(value, 2);
  archive.Set(std::move(name), Bytes(text.begin(), text.end()));
}

}  // namespace tessor
