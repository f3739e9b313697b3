/*
 * Makes, reads and writes 128-bit identifiers. Bytes stays in text order, so parsing and printing
 * walk straight through it; only the binary form is converted, by a reversal that undoes itself
 * and so serves both directions.
 */
#include "utility/Guid.h"

#include <algorithm>
#include <cstring>
#include <random>

#include "utility/Errors.h"
#include "utility/Text.h"

namespace tessor {
namespace {

// Swaps the byte order of a GUID's first three fields, which are four, two and two bytes long.
std::array<uint8_t, 16> WithLeadingFieldsReversed(std::array<uint8_t, 16> bytes) {
  // A text that starts 00112233-4455-6677 becomes 33 22 11 00 55 44 77 66; the last eight bytes
  // keep their order.
  std::reverse(bytes.begin(), bytes.begin() + 4);
  std::reverse(bytes.begin() + 4, bytes.begin() + 6);
  std::reverse(bytes.begin() + 6, bytes.begin() + 8);
  return bytes;
}

int HexValue(char digit) {
  if (digit >= '0' && digit <= '9') return digit - '0';
  if (digit >= 'a' && digit <= 'f') return digit - 'a' + 10;
  if (digit >= 'A' && digit <= 'F') return digit - 'A' + 10;
  return -1;
}

std::string_view WithoutBrackets(std::string_view text) {
  // Only a matching pair is removed; a lone or mixed bracket stays and makes TryParse fail.
  bool bracketed = (text.starts_with('{') && text.ends_with('}')) || (text.starts_with('(') && text.ends_with(')'));
  return bracketed ? text.substr(1, text.size() - 2) : text;
}

bool IsHyphenPlace(size_t place) { return place == 8 || place == 13 || place == 18 || place == 23; }

}  // namespace

Guid Guid::New() {
  std::random_device random;
  Guid guid;
  for (size_t i = 0; i < guid.Bytes.size(); i += 4) {
    uint32_t word = random();
    std::memcpy(&guid.Bytes[i], &word, 4);
  }
  guid.Bytes[6] = (guid.Bytes[6] & 0x0f) | 0x40;  // version 4: random
  guid.Bytes[8] = (guid.Bytes[8] & 0x3f) | 0x80;  // variant bits 10: the RFC 4122 layout
  return guid;
}

std::optional<Guid> Guid::TryParse(std::string_view text) {
  text = WithoutBrackets(Trim(text));
  bool hyphens = text.size() == 36;
  if (!hyphens && text.size() != 32) return {};
  Guid guid;
  size_t digits = 0;
  for (size_t i = 0; i < text.size(); i++) {
    if (hyphens && IsHyphenPlace(i)) {
      if (text[i] != '-') return {};
      continue;
    }
    int value = HexValue(text[i]);
    if (value < 0) return {};
    // Two digits share a byte: 'a' then '7' gives 0x0a, then 0xa7. Both accepted lengths leave 32
    // digits, so the index ends at 15.
    uint8_t& byte = guid.Bytes[digits++ / 2];
    byte = uint8_t(byte << 4 | value);
  }
  return guid;
}

Guid Guid::Parse(std::string_view text) {
  if (auto guid = TryParse(text)) return *guid;
  throw FormatError("The text is no GUID.");
}

Guid Guid::FromBinary(const Binary& binary) { return {WithLeadingFieldsReversed(binary)}; }
Guid::Binary Guid::ToBinary() const { return WithLeadingFieldsReversed(Bytes); }

std::string Guid::ToString() const {
  std::string text;
  for (uint8_t byte : Bytes) {
    // The length includes hyphens already written: it is 8 after four bytes and 13 after six, the
    // places that TryParse checks.
    if (IsHyphenPlace(text.size())) text += '-';
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

}  // namespace tessor
