#include "files/StringCompressor.h"

#include <gtest/gtest.h>

#include "utility/Errors.h"

namespace tessor {
namespace {

// Written by Python's base64 and gzip modules.
const Bytes Known = {0x14, 0x00, 0x00, 0x00, 0x1F, 0x8B, 0x08, 0x00, 0x00, 0x00, 0x00, 0x00, 0x02, 0x03, 0x0B,
                     0x35, 0x0E, 0xAA, 0x8C, 0x4C, 0xF6, 0x4F, 0x8B, 0x0A, 0x76, 0x34, 0xF4, 0xF4, 0xF7, 0x76,
                     0x2E, 0x72, 0xB4, 0xB5, 0x05, 0x00, 0x8F, 0x17, 0xC2, 0x0F, 0x14, 0x00, 0x00, 0x00};

TEST(StringCompressor, ReadsWhatOthersWriteAndItsOwn) {
  EXPECT_EQ(StringCompressor::Decompress(Known), "Straße 5 €");
  std::string large;
  for (int i = 0; i < 50000; ++i) large += std::to_string(i * 7919 % 100003) + ",";
  for (const std::string& text : {std::string(), std::string("Straße 5 €"), large})
    EXPECT_EQ(StringCompressor::Decompress(StringCompressor::Compress(text)), text);
}

// A corrupted byte causes an error, never an oversized allocation. Only the gzip header has bytes that may change
// unnoticed.
TEST(StringCompressor, DamageIsAnError) {
  for (std::size_t size = 0; size < Known.size(); ++size)
    EXPECT_THROW(StringCompressor::Decompress(std::span(Known).first(size)), FormatError) << size;
  for (std::size_t i = 0; i < Known.size(); ++i) {
    Bytes damaged = Known;
    damaged[i] ^= 0xFF;
    const bool free = i >= 8 && i < 14;
    if (free)
      EXPECT_EQ(StringCompressor::Decompress(damaged), "Straße 5 €") << i;
    else
      EXPECT_THROW(StringCompressor::Decompress(damaged), FormatError) << i;
  }
}

}  // namespace
}  // namespace tessor
