#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>

#include "utility/Stream.h"

// Reads the version of a catalogue container. Returns nothing for a container that is missing, damaged or made for
// other versions of the program; the last two cases are logged.
namespace tessor::DatabaseVersion {

std::optional<std::int64_t> Of(const std::filesystem::path& file);
std::optional<std::int64_t> Of(const Bytes& container, const std::string& name);

}  // namespace tessor::DatabaseVersion
