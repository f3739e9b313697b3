#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace tessor::engine {

// A file shipped with the program. "Grout/orvane" is that file, else the first one of that name with any ending.
std::optional<std::vector<std::uint8_t>> Resource(std::string_view name);

}  // namespace tessor::engine
