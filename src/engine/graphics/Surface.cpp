/*
 * Copies pictures row by row between textures and 32-bit SDL surfaces, and throws with SDL's
 * message if a surface can't be made.
 */
#include "engine/graphics/Surface.h"

#include <cstring>

#include "utility/Errors.h"

namespace tessor::engine {
namespace {

// The address in the SDL surface of the texture's row `row`, which counts from the bottom.
void* Row(SDL_Surface& surface, int row) {
  // In a surface 4 rows high, row 0 starts at 3 * pitch. The pitch counts bytes and may include
  // padding, so the rows can't be copied as one block.
  return static_cast<std::uint8_t*>(surface.pixels) + std::size_t(surface.h - 1 - row) * surface.pitch;
}

std::size_t RowSize(const Texture& texture) { return texture.Width() * sizeof(Pixel); }

}  // namespace

Surface ToSurface(const Texture& texture) {
  Surface surface(SDL_CreateRGBSurfaceWithFormat(0, texture.Width(), texture.Height(), 32, SDL_PIXELFORMAT_RGBA32));
  if (!surface) throw InvalidOperationError(SDL_GetError());
  for (int row = 0; row < texture.Height(); ++row) {
    const Pixel* pixels = &texture.Pixels()[std::size_t(row) * texture.Width()];
    std::memcpy(Row(*surface, row), pixels, RowSize(texture));
  }
  return surface;
}

Ref<Texture> FromSurface(SDL_Surface& surface) {
  // RGBA32 means the byte order R, G, B, A on any platform, the same as in Pixel, so memcpy works
  // whatever format came in.
  const Surface converted(SDL_ConvertSurfaceFormat(&surface, SDL_PIXELFORMAT_RGBA32, 0));
  if (!converted) throw InvalidOperationError(SDL_GetError());
  auto texture = New<Texture>(converted->w, converted->h);
  const std::span<Pixel> pixels = texture->Edit();
  for (int row = 0; row < texture->Height(); ++row) {
    std::memcpy(&pixels[std::size_t(row) * texture->Width()], Row(*converted, row), RowSize(*texture));
  }
  return texture;
}

}  // namespace tessor::engine
