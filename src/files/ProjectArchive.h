#pragma once
#include <optional>

#include "files/ZipArchive.h"
#include "model/settings/InputLimits.h"
#include "model/text/JsonValues.h"

namespace tessor {

// The entries of a project file, after decryption. An entry is unpacked when it is asked for. Set overrides single
// entries, and Write keeps all others as they are.
class ProjectArchive {
 public:
  static ProjectArchive Read(Bytes archive);
  Bytes Write() const;

  bool Has(const std::string& name) const;
  // Raises a FormatError if the entry is missing, damaged or larger than `largest` bytes.
  Bytes Entry(const std::string& name, std::uint64_t largest = InputLimits::LargestProject) const;
  // Raises a FormatError if these entries together would unpack to more than `largest` bytes. Repeated names count each
  // time, since a damaged file may refer to one entry again and again.
  void CheckSize(const std::vector<std::string>& names, std::uint64_t largest) const;
  void Set(std::string name, Bytes data, ZipArchive::Packing packing = ZipArchive::Packing::Deflated);

 private:
  const ZipArchive::Entry* FindChanged(const std::string& name) const;
  std::uint64_t SizeOf(const std::string& name) const;

  std::optional<ZipArchive> _file;
  std::vector<ZipArchive::Entry> _changed;
};

Json ReadJson(const ProjectArchive& archive, const std::string& name);
void SetJson(ProjectArchive& archive, std::string name, const Json& value);

}  // namespace tessor
