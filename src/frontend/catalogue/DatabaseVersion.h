#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>

#include "utility/Stream.h"

// The version of a catalogue container. There is none for one that is missing, and none but a line in the log for one
// that is damaged or made for other versions of the program.
namespace tessor::DatabaseVersion {

std::optional<std::int64_t> Of(const std::filesystem::path& file);
std::optional<std::int64_t> Of(const Bytes& container, const std::string& name);

}  // namespace tessor::DatabaseVersion
