/*
 * Copies a text byte by byte, without a terminating zero.
 */
#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace tessor {

inline std::vector<std::uint8_t> ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

}  // namespace tessor
