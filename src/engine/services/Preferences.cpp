/*
 * Keeps each preference as a file of its own, named after its escaped key, and reads it from disk
 * again at every call, so no values are cached in memory. Secrets take the same path through Set
 * and Get, but are first encrypted with a key that lies in the same folder and is created when the
 * first secret is stored. Reading a secret never creates that key.
 */
#include "engine/services/Preferences.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <optional>

#include "engine/services/Files.h"
#include "utility/Base64.h"
#include "utility/Errors.h"
#include "utility/Owned.h"

namespace tessor::engine {
namespace fs = std::filesystem;

namespace {

constexpr std::string_view SecretMark = "p1:";
constexpr std::size_t KeySize = 32, NonceSize = 12, TagSize = 16;
const char* const KeyFile = "secret.key";  // can't collide with a preference, as PathOf escapes dots

// One file a preference, in a folder that only the user can enter.
fs::path Folder() {
  const fs::path folder = fs::path(Files::Data()) / "preferences";
  // A new folder gets its permissions from the process's umask, so the check below also narrows
  // one that was just created.
  fs::create_directories(folder);
  // A folder that was restored from a backup may be open to others.
  if (fs::status(folder).permissions() != fs::perms::owner_all) fs::permissions(folder, fs::perms::owner_all);
  return folder;
}

bool IsPlain(char character) {
  return (character >= '0' && character <= '9') || (character >= 'A' && character <= 'Z') ||
         (character >= 'a' && character <= 'z') || character == '_' || character == '-';
}

// The file of a preference. Any text may be a key: bytes that fail IsPlain are escaped, a dot for example as "=2E".
fs::path PathOf(const std::string& key) {
  // "a.b" becomes "a=2Eb": the dot is byte 0x2E, whose halves 2 and 14 pick the digits "2" and
  // "E". As "=" is itself escaped, to "=3D", two different keys never share a name.
  constexpr char Digits[] = "0123456789ABCDEF";
  std::string name;
  for (const char character : key) {
    if (IsPlain(character)) {
      name += character;
    } else {
      // Where char is signed, a byte above 0x7F would be negative and index outside Digits.
      const auto byte = static_cast<unsigned char>(character);
      name += {'=', Digits[byte >> 4], Digits[byte & 15]};
    }
  }
  if (name.empty()) throw ArgumentError("A preference needs a key.");
  return Folder() / name;
}

// Only a view: the text must outlive the span.
std::span<const std::uint8_t> BytesOf(std::string_view text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

std::string Random(std::size_t size) {
  std::string bytes(size, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(size)) != 1) {
    throw InvalidOperationError("The system gives no random numbers.");
  }
  return bytes;
}

// Returns whatever the file holds, or nothing without a file. Callers must compare the size with
// KeySize, since Cipher reads 32 bytes unchecked.
std::string StoredKey() {
  const fs::path file = Folder() / KeyFile;
  if (!fs::exists(file)) return {};
  const std::vector<std::uint8_t> key = Files::Read(file);
  return {key.begin(), key.end()};
}

std::string StoredOrNewKey() {
  std::string key = StoredKey();
  // Covers a missing key as well as one of the wrong length. Values encrypted under an earlier key
  // can't be decrypted after this.
  if (key.size() != KeySize) {
    key = Random(KeySize);
    Files::Write(Folder() / KeyFile, BytesOf(key));
  }
  return key;
}

// Encrypts or decrypts with AES-256-GCM. Encrypting writes `tag`; decrypting checks it and returns nothing if it
// differs.
std::optional<std::string> Cipher(bool encrypt, const std::string& key, const std::string& nonce,
                                  std::string_view input, std::array<char, TagSize>& tag) {
  const auto bytes = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  const Owned<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free> context(EVP_CIPHER_CTX_new());
  std::string output(input.size(), '\0');
  auto* const target = reinterpret_cast<unsigned char*>(output.data());
  int size = 0;
  // The order matters: GCM needs the expected tag before the final step when decrypting, and has a
  // tag to give only after it when encrypting. The output is as long as the input, without
  // padding.
  const bool done =
      EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(nonce), encrypt) == 1 &&
      EVP_CipherUpdate(context.get(), target, &size, bytes(input), static_cast<int>(input.size())) == 1 &&
      (encrypt || EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, TagSize, tag.data()) == 1) &&
      EVP_CipherFinal_ex(context.get(), target + size, &size) == 1 &&
      (!encrypt || EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, TagSize, tag.data()) == 1);
  if (!done) return std::nullopt;
  return output;
}

}  // namespace

std::string Preferences::Get(const std::string& key) {
  if (!Has(key)) return {};
  const std::vector<std::uint8_t> value = Files::Read(PathOf(key));
  return {value.begin(), value.end()};
}

bool Preferences::Has(const std::string& key) { return fs::exists(PathOf(key)); }

fs::file_time_type Preferences::TimeOf(const std::string& key) {
  // With an error code, a missing file gives file_time_type::min() instead of an exception.
  std::error_code absent;
  return fs::last_write_time(PathOf(key), absent);
}

void Preferences::Set(const std::string& key, std::string_view value) { Files::Write(PathOf(key), BytesOf(value)); }

// Removing an absent key does nothing.
void Preferences::Remove(const std::string& key) { fs::remove(PathOf(key)); }

void Preferences::SetSecret(const std::string& key, std::string_view value) {
  // GCM must not use a nonce twice with the same key, so every call draws a new one, even for an
  // unchanged value.
  const std::string nonce = Random(NonceSize);
  std::array<char, TagSize> tag;
  const std::optional<std::string> hidden = Cipher(true, StoredOrNewKey(), nonce, value, tag);
  if (!hidden) throw InvalidOperationError("The secret could not be encrypted.");
  // Nonce, tag and ciphertext are joined in this order, which GetSecret relies on. A secret of 5
  // bytes gives 12 + 16 + 5 = 33 bytes before Base64.
  Set(key, std::string(SecretMark) + ToBase64String(nonce + std::string(tag.data(), TagSize) + *hidden));
}

std::string Preferences::GetSecret(const std::string& key) {
  const std::string stored = Get(key), encryptionKey = StoredKey();
  if (!stored.starts_with(SecretMark)) return stored;
  if (encryptionKey.size() != KeySize) return {};
  try {
    const std::string parts = BytesFromBase64String(std::string_view(stored).substr(SecretMark.size()));
    // Anything under 28 bytes can't hold nonce and tag; exactly 28 is an encrypted empty text.
    if (parts.size() < NonceSize + TagSize) return {};
    std::array<char, TagSize> tag;
    parts.copy(tag.data(), TagSize, NonceSize);
    return Cipher(false, encryptionKey, parts.substr(0, NonceSize), std::string_view(parts).substr(NonceSize + TagSize),
                  tag)
        .value_or("");
  } catch (const FormatError&) {
    return {};
  }
}

}  // namespace tessor::engine
