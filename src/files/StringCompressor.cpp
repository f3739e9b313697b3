#include "files/StringCompressor.h"

#include <zlib.h>

#include <algorithm>
#include <limits>

#include "model/settings/InputLimits.h"
#include "utility/Base64.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

constexpr int GzipWindow = MAX_WBITS + 16;  // 16 asks for the header and trailer of gzip
constexpr std::size_t PrefixSize = 4;

std::int32_t ReadPrefix(std::span<const std::uint8_t> compressed) {
  if (compressed.size() < PrefixSize) throw FormatError("The compressed text ends early.");
  std::uint32_t length = 0;
  for (std::size_t i = 0; i < PrefixSize; ++i) length |= std::uint32_t(compressed[i]) << 8 * i;
  return static_cast<std::int32_t>(length);
}

// The buffer grows with what really unpacks, so that a damaged `length` can't force a huge allocation.
std::string Unzip(std::span<const std::uint8_t> member, std::size_t length) {
  constexpr std::size_t FirstStep = 1 << 16;
  z_stream zip{};
  if (inflateInit2(&zip, GzipWindow) != Z_OK) throw InvalidOperationError("There is no memory to unpack a text.");
  zip.next_in = const_cast<Bytef*>(member.data());
  zip.avail_in = static_cast<uInt>(member.size());

  std::string text;
  int state = Z_OK;
  while (state == Z_OK && text.size() <= length) {
    const std::size_t done = text.size();
    text.resize(std::min(std::max(2 * done, FirstStep), length + 1));  // one byte extra detects excess data
    zip.next_out = reinterpret_cast<Bytef*>(text.data() + done);
    zip.avail_out = static_cast<uInt>(text.size() - done);
    state = inflate(&zip, Z_NO_FLUSH);
    text.resize(text.size() - zip.avail_out);
  }
  inflateEnd(&zip);
  if (state != Z_STREAM_END || text.size() != length) throw FormatError("The compressed text is damaged.");
  return text;
}

}  // namespace

Bytes StringCompressor::Compress(std::string_view text) {
  const std::string base64 = ToBase64String(text);
  if (base64.size() > std::numeric_limits<std::int32_t>::max()) throw ArgumentOutOfRangeError("text");

  // Z_BEST_SPEED takes a third of the default level's time for a fifth more bytes, and rooms are saved between frames.
  z_stream zip{};
  if (deflateInit2(&zip, Z_BEST_SPEED, Z_DEFLATED, GzipWindow, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY) != Z_OK)
    throw InvalidOperationError("There is no memory to pack a text.");
  Bytes compressed(PrefixSize + deflateBound(&zip, base64.size()));
  for (std::size_t i = 0; i < PrefixSize; ++i) compressed[i] = static_cast<std::uint8_t>(base64.size() >> 8 * i);
  zip.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(base64.data()));
  zip.avail_in = static_cast<uInt>(base64.size());
  zip.next_out = compressed.data() + PrefixSize;
  zip.avail_out = static_cast<uInt>(compressed.size() - PrefixSize);
  deflate(&zip, Z_FINISH);  // one call is enough, since the buffer has the size of deflateBound
  compressed.resize(PrefixSize + zip.total_out);
  deflateEnd(&zip);
  return compressed;
}

std::string StringCompressor::Decompress(std::span<const std::uint8_t> compressed) {
  const std::int32_t length = ReadPrefix(compressed);
  if (length < 0) throw FormatError("The compressed text is damaged.");
  if (std::size_t(length) / 4 * 3 > InputLimits::LargestJson) throw FormatError("The compressed text is too long.");
  return FromBase64String(Unzip(compressed.subspan(PrefixSize), length));
}

}  // namespace tessor
