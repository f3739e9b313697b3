#include "engine/graphics/Texture.h"

#include <algorithm>

#include "utility/Errors.h"

namespace tessor::engine {
namespace {

int Wrapped(int index, int count, TextureWrap wrap) {
  if (wrap == TextureWrap::Clamp) return std::clamp(index, 0, count - 1);
  const int rest = index % count;
  return rest < 0 ? rest + count : rest;
}

}  // namespace

Texture::Texture(int width, int height, bool mipLevels) : _width(width), _height(height), _mipLevels(mipLevels) {
  if (width < 1 || height < 1) throw ArgumentOutOfRangeError("width, height", "A picture has at least one pixel.");
  _pixels.resize(std::size_t(width) * height);
}

Texture::~Texture() = default;

std::span<Pixel> Texture::Edit() {
  _gpu = {};
  return _pixels;
}

Float4 Texture::At(int x, int y) const {
  const Pixel& pixel = _pixels[std::size_t(Wrapped(y, _height, Wrap)) * _width + Wrapped(x, _width, Wrap)];
  return {pixel.R / 255.0f, pixel.G / 255.0f, pixel.B / 255.0f, pixel.A / 255.0f};
}

}  // namespace tessor::engine
