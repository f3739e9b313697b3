#pragma once
#include "files/ZipArchive.h"
#include "model/text/JsonValues.h"

namespace tessor {

// The entries of a project file, without its cipher. Whoever changes some of them keeps the others as they are.
class ProjectArchive {
 public:
  static ProjectArchive Read(const Bytes& archive);
  Bytes Write() const { return ZipArchive::Pack(_entries); }

  bool Has(std::string_view name) const { return Find(name) != nullptr; }
  const Bytes& Entry(std::string_view name) const;  // raises a FormatError when it is missing
  void Set(std::string name, Bytes data, ZipArchive::Packing packing = ZipArchive::Packing::Deflated);

 private:
  const ZipArchive::Entry* Find(std::string_view name) const;

  std::vector<ZipArchive::Entry> _entries;
};

Json ReadJson(const ProjectArchive& archive, std::string_view name);
void SetJson(ProjectArchive& archive, std::string name, const Json& value);

}  // namespace tessor
