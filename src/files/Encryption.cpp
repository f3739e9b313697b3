/*
 * Holds three independent pieces: the AES-256-CBC cipher of project files, a reversible reordering
 * of picture bytes, and HMAC-SHA256 signatures for e-mail requests. The cipher's Encrypt and
 * Decrypt both run through Transform, which passes its output to a callback, so that one loop can
 * fill a byte vector or write to a Stream. The two picture functions make the same swaps in
 * opposite order, and check the key before they move a byte.
 */
#include "files/Encryption.h"

#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include <algorithm>
#include <memory>

#include "utility/Errors.h"

namespace tessor {
namespace {

// In bytes. OpenSSL gets bare pointers to the key and the vector and reads exactly this much from
// them.
constexpr std::size_t KeySize = 32, BlockSize = 16;

const std::uint8_t* Data(const std::string& text) { return reinterpret_cast<const std::uint8_t*>(text.data()); }

}  // namespace

SaveEncryption::SaveEncryption(std::string key, std::string vector) : _key(std::move(key)), _vector(std::move(vector)) {
  if (_key.size() != KeySize) throw ArgumentError("The key must have 32 characters.", "key");
  if (_vector.size() != BlockSize) throw ArgumentError("The vector must have 16 characters.", "vector");
}

// Encrypts or decrypts the input, and passes the result to `write` in chunks.
template <class Write>
void SaveEncryption::Transform(std::span<const std::uint8_t> input, bool encrypt, Write write) const {
  // 262144 bytes, so that a chunk's length fits the int of EVP_CipherUpdate however long the input
  // is.
  constexpr std::size_t Step = 1 << 18;
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                               &EVP_CIPHER_CTX_free);
  bool good = EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, Data(_key), Data(_vector), encrypt);

  // An update can put out up to one block more than it takes in, since the cipher holds back
  // incomplete blocks.
  Bytes piece(Step + BlockSize);
  int count = 0;
  while (good && !input.empty()) {
    const auto chunk = input.first(std::min(input.size(), Step));
    good = EVP_CipherUpdate(cipher.get(), piece.data(), &count, chunk.data(), int(chunk.size()));
    if (good) write(std::span(piece).first(count));
    input = input.subspan(chunk.size());
  }
  // Adds the padding, or checks and removes it when decrypting. Earlier chunks have already gone
  // to `write` if this fails.
  good = good && EVP_CipherFinal_ex(cipher.get(), piece.data(), &count);
  if (!good) {
    // OpenSSL queues its errors per thread, and a later call could take these for its own.
    ERR_clear_error();
    throw FormatError("The data is not enciphered with this key.");
  }
  write(std::span(piece).first(count));
}

namespace {

auto AppendTo(Bytes& bytes, std::size_t size) {
  bytes.reserve(size);
  return [&bytes](std::span<const std::uint8_t> piece) { bytes.insert(bytes.end(), piece.begin(), piece.end()); };
}

}  // namespace

Bytes SaveEncryption::Encrypt(std::span<const std::uint8_t> plain) const {
  Bytes enciphered;
  Transform(plain, true, AppendTo(enciphered, plain.size() + BlockSize));
  return enciphered;
}

void SaveEncryption::Encrypt(std::span<const std::uint8_t> plain, Stream& output) const {
  Transform(plain, true, [&](std::span<const std::uint8_t> piece) { output.Write(piece); });
}

Bytes SaveEncryption::Decrypt(std::span<const std::uint8_t> enciphered) const {
  Bytes plain;
  Transform(enciphered, false, AppendTo(plain, enciphered.size()));
  return plain;
}

namespace ImageEncryption {
namespace {

constexpr std::size_t Period = 9;  // the swaps cycle through the key's first 9 entries; its last is never used

// The size must be at least 2, which both callers ensure. A picture of 4 bytes makes 3 swaps, so
// only the first 3 entries are checked.
void Check(std::size_t size, const Key& key) {
  for (std::size_t i = 0; i < std::min(Period, size - 1); ++i)
    if (key[i] < 0 || std::size_t(key[i]) >= size) throw IndexOutOfRangeError("The picture is too small for the key.");
}

}  // namespace

void Encrypt(std::span<std::uint8_t> image, const Key& key) {
  if (image.size() <= 1) return;
  Check(image.size(), key);
  // With a key that begins 0, 2, the bytes a b c become c b a and then c a b.
  for (std::size_t i = 0; i + 1 < image.size(); ++i) std::swap(image[image.size() - 1 - i], image[key[i % Period]]);
}

void Decrypt(std::span<std::uint8_t> image, const Key& key) {
  if (image.size() <= 1) return;
  Check(image.size(), key);
  // A swap undoes itself, so the same swaps run backwards from i = size - 2 restore the picture.
  for (std::size_t i = image.size() - 1; i-- > 0;) std::swap(image[image.size() - 1 - i], image[key[i % Period]]);
}

}  // namespace ImageEncryption

std::string EmailEncryption::CreateSignature(std::span<const std::uint8_t> message, const std::string& key) {
  if (key.empty()) throw ArgumentError("E-mails can't be signed: the key is missing.", "key");
  std::array<std::uint8_t, SHA256_DIGEST_LENGTH> digest;
  HMAC(EVP_sha256(), key.data(), int(key.size()), message.data(), message.size(), digest.data(), nullptr);
  std::string signature;
  for (const std::uint8_t byte : digest) {
    signature += "0123456789abcdef"[byte >> 4];
    signature += "0123456789abcdef"[byte & 15];
  }
  return signature;
}

bool EmailEncryption::ValidateMessage(std::string_view signature, std::span<const std::uint8_t> message,
                                      const std::string& key) {
  const std::string expected = CreateSignature(message, key);
  // CRYPTO_memcmp takes equally long wherever the texts differ. It needs equal lengths, so these
  // are compared first.
  return signature.size() == expected.size() && CRYPTO_memcmp(signature.data(), expected.data(), expected.size()) == 0;
}

}  // namespace tessor
