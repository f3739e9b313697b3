/*
 * Opens a container from a path or from bytes in memory, reads its entry "package.data" as JSON
 * and accepts the version only if the protocol fits. Both overloads share ReadVersion, which turns
 * a std::exception into a warning and an empty result.
 */
#include "frontend/catalogue/DatabaseVersion.h"

#include <nlohmann/json.hpp>

#include "catalogue/container/QPX.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "model/services/OrvLogger.h"
#include "model/text/JsonValues.h"

namespace tessor {
namespace {

template <class Source>
std::optional<std::int64_t> ReadVersion(Source source, const std::string& name) {
  try {
    const Json package = ParseJson(QPX::Reader(std::move(source)).ReadFile("package.data"));
    const auto version = package.at("DatabaseVersion").get<std::int64_t>();
    // Version 0 is refused because OnDemandDatabaseProcessor uses 0 for a catalogue that is
    // missing or unusable.
    if (package.at("ProtocolVersion") != ProtocolVersion || version == 0)
      throw FormatError("It is made for another version of the planner.");
    return version;
  } catch (const std::exception& error) {
    OrvLogger::Warn("The catalogue \"" + name + "\" can't be used: " + error.what());
    return std::nullopt;
  }
}

}  // namespace

std::optional<std::int64_t> DatabaseVersion::Of(const std::filesystem::path& file) {
  // Checked first, so that a missing file causes no warning.
  if (!std::filesystem::exists(file)) return std::nullopt;
  return ReadVersion(file.string(), file);
}

std::optional<std::int64_t> DatabaseVersion::Of(const Bytes& container, const std::string& name) {
  return ReadVersion(Ref<const Stream>(New<MemoryStream>(container)), name);
}

}  // namespace tessor
