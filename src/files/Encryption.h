#pragma once
#include <array>
#include <string>
#include <string_view>

#include "utility/Stream.h"

namespace tessor {

// The cipher of project files: AES-256 in CBC mode with padding, without a header or a checksum. A file can only be
// read with the key and the initialisation vector it was written with.
class SaveEncryption {
 public:
  SaveEncryption(std::string key, std::string vector);  // 32 and 16 characters

  void Encrypt(std::span<const std::uint8_t> plain, Stream& output) const;
  Bytes Decrypt(std::span<const std::uint8_t> enciphered) const;  // raises a FormatError for invalid data

  // Not used by the planner:
  Bytes Encrypt(std::span<const std::uint8_t> plain) const;

 private:
  template <class Write>
  void Transform(std::span<const std::uint8_t> input, bool encrypt, Write write) const;

  std::string _key, _vector;
};

// Some catalogue pictures arrive with their bytes in another order. The key is a table of positions inside the picture.
namespace ImageEncryption {

using Key = std::array<std::int32_t, 10>;

// Works in place. A picture too small for the key raises an IndexOutOfRangeError and is unchanged.
void Decrypt(std::span<std::uint8_t> image, const Key& key);
// The reverse of Decrypt, with which the sample catalogues are made.
void Encrypt(std::span<std::uint8_t> image, const Key& key);

}  // namespace ImageEncryption

// Signs requests to the service that delivers e-mails: HMAC-SHA256 as lower-case hexadecimal digits.
namespace EmailEncryption {

// An empty key raises an ArgumentError: everybody could sign with it.
std::string CreateSignature(std::span<const std::uint8_t> message, const std::string& key);

// Not used by the planner:
bool ValidateMessage(std::string_view signature, std::span<const std::uint8_t> message, const std::string& key);

}  // namespace EmailEncryption
}  // namespace tessor
