/*
 * Checks the Base64 functions in both directions, for text and for raw bytes. Decoding to text
 * cleans up malformed UTF-8, so raw bytes need the separate byte function.
 */
#include "utility/Base64.h"

#include <gtest/gtest.h>

#include "utility/Errors.h"

namespace tessor {
namespace {

TEST(Base64, KnownTexts) {
  constexpr std::pair<const char*, const char*> cases[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"Straße €", "U3RyYcOfZSDigqw="}};
  for (auto [text, base64] : cases) {
    EXPECT_EQ(ToBase64String(text), base64);
    EXPECT_EQ(FromBase64String(base64), text);
  }
  // Padding must be complete and end the text, and even a trailing line break is refused.
  for (auto wrong : {"Zg", "Zg=", "Zg==Zg==", "====", "Z===", "Zm 9", "Zm9v\n"})
    EXPECT_THROW(FromBase64String(wrong), FormatError) << wrong;
}

TEST(Base64, CarriesBytesThatAreNoText) {
  std::string bytes;
  for (int i = 0; i < 256; ++i) bytes += char(i);
  EXPECT_EQ(BytesFromBase64String(ToBase64String(bytes)), bytes);
  // 0xFF never occurs in UTF-8, so the text reader yields U+FFFD in its place.
  EXPECT_EQ(FromBase64String(ToBase64String("a\xFF")), "a\uFFFD");
}

}  // namespace
}  // namespace tessor
