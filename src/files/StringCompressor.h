#pragma once
#include <string>
#include <string_view>

#include "utility/Stream.h"

namespace tessor {

// The compressed form of a text: the length of its Base64 form as four bytes, lowest first, then that form as gzip.
namespace StringCompressor {

Bytes Compress(std::string_view text);
std::string Decompress(std::span<const std::uint8_t> compressed);  // raises a FormatError for invalid data

}  // namespace StringCompressor
}  // namespace tessor
