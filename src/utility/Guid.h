#pragma once
#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace tessor {

// A 128-bit identifier. The default one is all zeros and stands for "none".
struct Guid {
  using Binary = std::array<uint8_t, 16>;

  // A new random identifier.
  static Guid New();

  // Reads 32 hexadecimal digits in any case, with or without hyphens, braces or parentheses.
  static std::optional<Guid> TryParse(std::string_view text);
  // As TryParse, but raises a FormatError for any other text.
  static Guid Parse(std::string_view text);

  // The 16 bytes as stored in files: the first three fields are little-endian.
  static Guid FromBinary(const Binary& binary);
  Binary ToBinary() const;

  // The text in the form 00112233-4455-6677-8899-aabbccddeeff.
  std::string ToString() const;

  auto operator<=>(const Guid&) const = default;

  std::array<uint8_t, 16> Bytes{};  // in the order of the text
};

}  // namespace tessor

template <>
struct std::hash<tessor::Guid> {
  size_t operator()(const tessor::Guid& guid) const noexcept {
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(guid.Bytes.data()), guid.Bytes.size()});
  }
};
