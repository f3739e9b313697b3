// The file half of Texture: decoding PNG, JPEG and SVG, and encoding PNG.
#include <SDL_image.h>

#include <algorithm>
#include <optional>

#include "engine/graphics/Surface.h"
#include "engine/graphics/Texture.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

using Bytes = std::span<const std::uint8_t>;

struct PictureInfo {
  int Width, Height;
  SDL_Surface* (*Load)(SDL_RWops* file);
};

unsigned BigEndian(Bytes bytes) {
  unsigned value = 0;
  for (const std::uint8_t byte : bytes) value = value << 8 | byte;
  return value;
}

std::optional<PictureInfo> ReadPngHeader(Bytes file) {
  static constexpr std::uint8_t Start[] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n',
                                           0,    0,   0,   13,  'I',  'H',  'D',  'R'};
  if (file.size() < sizeof Start + 8 || !std::ranges::equal(file.first(sizeof Start), Start)) return {};
  const Bytes size = file.subspan(sizeof Start, 8);
  return PictureInfo{int(BigEndian(size.first(4))), int(BigEndian(size.last(4))), IMG_LoadPNG_RW};
}

// A JPEG file is a list of segments: 0xFF, a kind, the length, content. The frame's segment has the picture's size.
std::optional<PictureInfo> ReadJpegHeader(Bytes file) {
  if (file.size() < 2 || file[0] != 0xFF || file[1] != 0xD8) return {};
  file = file.subspan(2);
  while (file.size() >= 9 && file[0] == 0xFF) {
    const std::uint8_t kind = file[1];
    if (kind == 0xFF) {  // a fill byte, which may precede any marker
      file = file.subspan(1);
      continue;
    }
    const bool frame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    if (frame)
      return PictureInfo{int(BigEndian(file.subspan(7, 2))), int(BigEndian(file.subspan(5, 2))), IMG_LoadJPG_RW};
    file = file.subspan(std::min<std::size_t>(2 + BigEndian(file.subspan(2, 2)), file.size()));
  }
  return {};
}

SDL_RWops* Open(Bytes file) { return SDL_RWFromConstMem(file.data(), int(file.size())); }

std::size_t SDLCALL Append(SDL_RWops* file, const void* data, std::size_t size, std::size_t count) {
  auto& content = *static_cast<std::vector<std::uint8_t>*>(file->hidden.unknown.data1);
  const auto* bytes = static_cast<const std::uint8_t*>(data);
  content.insert(content.end(), bytes, bytes + size * count);
  return count;
}

}  // namespace

Ref<Texture> Texture::Decode(std::span<const std::uint8_t> pngOrJpeg, int largestSide) {
  std::optional<PictureInfo> info = ReadPngHeader(pngOrJpeg);
  if (!info) info = ReadJpegHeader(pngOrJpeg);
  const auto allowed = [largestSide](int side) { return side >= 1 && side <= largestSide; };
  if (!info || !allowed(info->Width) || !allowed(info->Height)) return {};

  const Owned<SDL_RWops, SDL_RWclose> file(Open(pngOrJpeg));
  const Surface surface(info->Load(file.get()));
  return surface ? FromSurface(*surface) : Ref<Texture>();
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
