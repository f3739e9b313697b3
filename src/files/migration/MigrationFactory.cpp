#include "files/migration/MigrationFactory.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "files/StringCompressor.h"
#include "files/ZipArchive.h"
#include "model/JsonValues.h"
#include "model/Settings.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

bool HasAt(const Bytes& file, size_t position, std::initializer_list<std::uint8_t> mark) {
  return file.size() >= position + mark.size() && std::equal(mark.begin(), mark.end(), file.begin() + position);
}

bool IsArchive(const Bytes& file) { return HasAt(file, 0, {'P', 'K', 3, 4}); }
bool IsCompressedText(const Bytes& file) { return HasAt(file, 4, {0x1F, 0x8B, 8}); }

Guid ReadFormatId(const Bytes& file) {
  if (IsCompressedText(file))
    return Guid::Parse(JsonExtensions::ReadString(ParseJson(StringCompressor::Decompress(file)), "format_id"));
  const Bytes id = ZipArchive(file).Read("package.data");
  Guid::Binary binary;
  if (id.size() != binary.size()) throw FormatError("The format id of the project is damaged.");
  std::ranges::copy(id, binary.begin());
  return Guid::FromBinary(binary);
}

}  // namespace

bool MigrationFactory::IsProjectFile(const Bytes& file) { return IsArchive(file) || IsCompressedText(file); }

Bytes MigrationFactory::MigrateToCurrentFormat(Bytes file) {
  if (ReadFormatId(file) != Settings::DocumentFormatId)
    throw FormatError("The project was made by another version of the application.");
  return file;
}

}  // namespace tessor
