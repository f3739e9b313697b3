#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace tessor::engine {

// The content of a file shipped with the program, or nothing. "Grout/orvane" finds the file of exactly that name, or
// else the first with that name and any extension.
std::optional<std::vector<std::uint8_t>> Resource(std::string_view name);

}  // namespace tessor::engine
