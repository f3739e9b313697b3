// The file half of Texture: decoding PNG, JPEG and SVG, and encoding PNG.
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/graphics/Surface.h"
#include "engine/graphics/Texture.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

using Bytes = std::span<const std::uint8_t>;

// The EXIF orientation of a picture that needs no turning. The orientations 2 to 8 mean that its pixels are stored
// rotated or mirrored, as when the camera was held sideways.
constexpr unsigned StoredUpright = 1;

struct PictureInfo {
  int Width, Height;
  SDL_Surface* (*Load)(SDL_RWops* file);
  unsigned Orientation = StoredUpright;
};

unsigned BigEndian(Bytes bytes) {
  unsigned value = 0;
  for (const std::uint8_t byte : bytes) value = value << 8 | byte;
  return value;
}

unsigned LittleEndian(Bytes bytes) {
  unsigned value = 0;
  for (std::size_t i = bytes.size(); i-- > 0;) value = value << 8 | bytes[i];
  return value;
}

std::optional<PictureInfo> ReadPngHeader(Bytes file) {
  static constexpr std::uint8_t Start[] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n',
                                           0,    0,   0,   13,  'I',  'H',  'D',  'R'};
  if (file.size() < sizeof Start + 8 || !std::ranges::equal(file.first(sizeof Start), Start)) return {};
  const Bytes size = file.subspan(sizeof Start, 8);
  return PictureInfo{int(BigEndian(size.first(4))), int(BigEndian(size.last(4))), IMG_LoadPNG_RW};
}

// EXIF data begins with its byte order and the offset of a directory: a count, then entries of tag, type, count, value.
std::optional<unsigned> ReadExifOrientation(Bytes segment) {
  static constexpr std::uint8_t Start[] = {'E', 'x', 'i', 'f', 0, 0};
  constexpr std::size_t HeaderSize = 8, EntrySize = 12;
  constexpr unsigned OrientationTag = 0x0112;
  if (segment.size() < sizeof Start + HeaderSize || !std::ranges::equal(segment.first(sizeof Start), Start)) return {};
  const Bytes exif = segment.subspan(sizeof Start);
  // Reads an integer of `size` bytes in the EXIF data's byte order; 0 if it reaches beyond the data's end.
  const auto number = [exif](std::size_t offset, std::size_t size) {
    if (offset > exif.size() || size > exif.size() - offset) return 0u;
    return (exif[0] == 'I' ? LittleEndian : BigEndian)(exif.subspan(offset, size));
  };
  const std::size_t directory = number(4, 4);
  for (std::size_t i = 0; i < number(directory, 2); ++i) {
    const std::size_t entry = directory + 2 + i * EntrySize;
    if (number(entry, 2) == OrientationTag) return number(entry + 8, 2);
  }
  return {};
}

// A JPEG file is a list of segments, each made of 0xFF, a kind byte, a length and the content. The picture's size is in
// the start-of-frame segment.
std::optional<PictureInfo> ReadJpegHeader(Bytes file) {
  if (file.size() < 2 || file[0] != 0xFF || file[1] != 0xD8) return {};
  file = file.subspan(2);
  std::optional<unsigned> orientation;
  while (file.size() >= 9 && file[0] == 0xFF) {
    const std::uint8_t kind = file[1];
    if (kind == 0xFF) {  // a fill byte, which may precede any marker
      file = file.subspan(1);
      continue;
    }
    const bool frame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    if (frame) {
      return PictureInfo{int(BigEndian(file.subspan(7, 2))), int(BigEndian(file.subspan(5, 2))), IMG_LoadJPG_RW,
                         orientation.value_or(StoredUpright)};
    }
    const std::size_t end = std::clamp<std::size_t>(2 + BigEndian(file.subspan(2, 2)), 4, file.size());
    if (kind == 0xE1 && !orientation) orientation = ReadExifOrientation(file.first(end).subspan(4));
    file = file.subspan(end);
  }
  return {};
}

Ref<Texture> TurnUpright(Ref<Texture> stored, unsigned orientation) {
  // For each EXIF orientation, how a pixel of the upright picture is found in the stored one: first x and y may be
  // swapped, then each may be mirrored.
  static constexpr struct {
    bool Swap, MirrorX, MirrorY;
  } Ways[] = {{false, false, false}, {false, true, false}, {false, true, true},  {false, false, true},
              {true, true, true},    {true, true, false},  {true, false, false}, {true, false, true}};
  if (orientation <= StoredUpright || orientation > std::size(Ways)) return stored;
  const auto way = Ways[orientation - 1];
  const int width = stored->Width(), height = stored->Height();
  const auto upright = way.Swap ? New<Texture>(height, width) : New<Texture>(width, height);
  const std::span<const Pixel> pixels = stored->Pixels();
  auto next = upright->Edit().begin();
  for (int y = 0; y < upright->Height(); ++y) {
    for (int x = 0; x < upright->Width(); ++x) {
      int column = way.Swap ? y : x, row = way.Swap ? x : y;
      if (way.MirrorX) column = width - 1 - column;
      if (way.MirrorY) row = height - 1 - row;
      *next++ = pixels[std::size_t(row) * width + column];
    }
  }
  return upright;
}

SDL_RWops* Open(Bytes file) { return SDL_RWFromConstMem(file.data(), int(file.size())); }

std::optional<PictureInfo> ReadHeader(Bytes file) {
  const std::optional<PictureInfo> png = ReadPngHeader(file);
  return png ? png : ReadJpegHeader(file);
}

Ref<Texture> Load(const PictureInfo& info, Bytes content) {
  const Owned<SDL_RWops, SDL_RWclose> file(Open(content));
  Surface surface(info.Load(file.get()));
  if (!surface) return {};
  Ref<Texture> picture = FromSurface(*surface);
  surface.reset();  // frees the memory before the picture is copied once more
  return TurnUpright(std::move(picture), info.Orientation);
}

std::size_t SDLCALL Append(SDL_RWops* file, const void* data, std::size_t size, std::size_t count) {
  auto& content = *static_cast<std::vector<std::uint8_t>*>(file->hidden.unknown.data1);
  const auto* bytes = static_cast<const std::uint8_t*>(data);
  content.insert(content.end(), bytes, bytes + size * count);
  return count;
}

}  // namespace

Ref<Texture> Texture::Decode(std::span<const std::uint8_t> pngOrJpeg, int largestSide) {
  const std::optional<PictureInfo> info = ReadHeader(pngOrJpeg);
  const auto allowed = [largestSide](int side) { return side >= 1 && side <= largestSide; };
  if (!info || !allowed(info->Width) || !allowed(info->Height)) return {};
  return Load(*info, pngOrJpeg);
}

Ref<Texture> Texture::DecodePhoto(std::span<const std::uint8_t> pngOrJpeg, int side) {
  constexpr std::int64_t MostPixels = 128'000'000;
  const std::optional<PictureInfo> info = ReadHeader(pngOrJpeg);
  if (!info || info->Width < 1 || info->Height < 1 || std::int64_t(info->Width) * info->Height > MostPixels) return {};
  const Ref<Texture> photo = Load(*info, pngOrJpeg);
  if (!photo) return {};
  const double scale = double(side) / std::max(photo->Width(), photo->Height());
  const auto scaled = [scale](int length) { return std::max(1, int(std::lround(length * scale))); };
  return photo->Resized(scaled(photo->Width()), scaled(photo->Height()));
}

Ref<Texture> Texture::DrawSvg(std::span<const std::uint8_t> svg, int longerSide) {
  if (longerSide < 1) throw ArgumentOutOfRangeError("longerSide");
  const Owned<SDL_RWops, SDL_RWclose> file(Open(svg));
  const Surface surface(IMG_LoadSizedSVG_RW(file.get(), longerSide, longerSide));
  if (!surface) throw FormatError("The drawing cannot be read.");
  return FromSurface(*surface);
}

std::vector<std::uint8_t> Texture::EncodePng(bool alpha) const {
  Surface surface = ToSurface(*this);
  if (!alpha) surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGB24, 0));

  std::vector<std::uint8_t> content;
  const Owned<SDL_RWops, SDL_FreeRW> file(SDL_AllocRW());
  if (!file) throw InvalidOperationError(SDL_GetError());
  file->hidden.unknown.data1 = &content;
  file->write = Append;
  if (IMG_SavePNG_RW(surface.get(), file.get(), 0) != 0) throw IoError("The picture cannot be encoded.");
  return content;
}

}  // namespace tessor::engine
