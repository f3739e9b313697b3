#include "utility/Base64.h"

#include <algorithm>
#include <array>
#include <cstdint>

#include "utility/Errors.h"
#include "utility/Text.h"

namespace tessor {
namespace {

constexpr std::string_view Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::uint8_t NoDigit = 0xFF;

constexpr std::array<std::uint8_t, 256> DigitValues = [] {
  std::array<std::uint8_t, 256> values;
  values.fill(NoDigit);
  for (std::size_t i = 0; i < Alphabet.size(); ++i) values[std::uint8_t(Alphabet[i])] = i;
  return values;
}();

}  // namespace

std::string ToBase64String(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4, '=');
  char* out = text.data();
  while (!bytes.empty()) {
    const std::size_t count = std::min<std::size_t>(bytes.size(), 3);
    std::uint32_t group = 0;
    for (std::size_t i = 0; i < 3; ++i) group = group << 8 | (i < count ? std::uint8_t(bytes[i]) : 0);
    for (std::size_t i = 0; i <= count; ++i) out[i] = Alphabet[group >> (18 - 6 * i) & 63];
    out += 4;
    bytes.remove_prefix(count);
  }
  return text;
}

std::string BytesFromBase64String(std::string_view base64) {
  const std::size_t padding = base64.ends_with("==") ? 2 : base64.ends_with('=') ? 1 : 0;
  if (base64.size() % 4 != 0) throw FormatError("The text is no Base64.");
  std::string bytes(base64.size() / 4 * 3 - padding, '\0');
  std::uint32_t group = 0;
  int bits = 0;
  std::size_t written = 0;
  for (char digit : base64.substr(0, base64.size() - padding)) {
    const std::uint8_t value = DigitValues[std::uint8_t(digit)];
    if (value == NoDigit) throw FormatError("The text is no Base64.");
    group = group << 6 | value;
    bits += 6;
    if (bits < 8) continue;
    bits -= 8;
    bytes[written++] = char(group >> bits);
  }
  return bytes;
}

std::string FromBase64String(std::string_view base64) { return ToUtf8(ToUtf32(BytesFromBase64String(base64))); }

}  // namespace tessor
