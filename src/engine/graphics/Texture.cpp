#include "engine/graphics/Texture.h"

#include <algorithm>
#include <cmath>

#include "utility/Errors.h"

namespace tessor::engine {
namespace {

int Wrapped(int index, int count, TextureWrap wrap) {
  if (wrap == TextureWrap::Clamp) return std::clamp(index, 0, count - 1);
  const int rest = index % count;
  return rest < 0 ? rest + count : rest;
}

// The weights of the source pixels, from index First on, that are blended into one pixel of a resampled row or column.
struct Weights {
  int First;
  std::vector<float> Values;  // their sum is 1
};

// The weights of a tent filter that resamples `from` pixels to `to`. The tent is two source pixels wide when enlarging,
// and two target pixels wide when shrinking.
std::vector<Weights> TentWeights(int from, int to) {
  const double scale = double(from) / to, radius = std::max(scale, 1.0);
  std::vector<Weights> all(to);
  for (int i = 0; i < to; ++i) {
    const double centre = (i + 0.5) * scale - 0.5;
    Weights& weights = all[i];
    weights.First = int(std::floor(centre - radius)) + 1;
    double sum = 0;
    for (int j = weights.First; j < centre + radius; ++j) {
      weights.Values.push_back(float(1 - std::abs(j - centre) / radius));
      sum += weights.Values.back();
    }
    for (float& value : weights.Values) value = float(value / sum);
  }
  return all;
}

// Resampling works on premultiplied alpha, or the colour of transparent pixels would bleed into the edges.
Float4 Premultiplied(const Pixel& pixel) {
  const float alpha = pixel.A / 255.0f;
  return {pixel.R * alpha, pixel.G * alpha, pixel.B * alpha, float(pixel.A)};
}

Pixel Unpremultiplied(const Float4& colour) {
  const float scale = colour.W > 0 ? 255 / colour.W : 0;
  const auto rounded = [](float value) { return std::uint8_t(std::clamp(value, 0.0f, 255.0f) + 0.5f); };
  return {rounded(colour.X * scale), rounded(colour.Y * scale), rounded(colour.Z * scale), rounded(colour.W)};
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

std::span<Pixel> Texture::EditRows(int first, int count) {
  const bool unchanged = _changed.First == _changed.End;
  _changed = unchanged ? Rows{first, first + count}
                       : Rows{std::min(first, _changed.First), std::max(first + count, _changed.End)};
  return std::span(_pixels).subspan(std::size_t(first) * _width, std::size_t(count) * _width);
}

Float4 Texture::At(int x, int y) const {
  const Pixel& pixel = _pixels[std::size_t(Wrapped(y, _height, Wrap)) * _width + Wrapped(x, _width, Wrap)];
  return {pixel.R / 255.0f, pixel.G / 255.0f, pixel.B / 255.0f, pixel.A / 255.0f};
}

Ref<Texture> Texture::Resized(int width, int height) const {
  auto result = New<Texture>(width, height, _mipLevels);
  result->Wrap = Wrap;
  result->MipBias = MipBias;

  const std::vector<Weights> columns = TentWeights(_width, width), rows = TentWeights(_height, height);
  std::vector<Float4> narrowed(std::size_t(width) * _height);  // the first pass: resampled in x only
  for (int y = 0; y < _height; ++y) {
    const Pixel* source = &_pixels[std::size_t(y) * _width];
    for (int x = 0; x < width; ++x) {
      Float4 sum;
      int column = columns[x].First;
      for (const float weight : columns[x].Values)
        sum += Premultiplied(source[Wrapped(column++, _width, Wrap)]) * weight;
      narrowed[std::size_t(y) * width + x] = sum;
    }
  }
  for (int y = 0; y < height; ++y) {
    std::vector<Float4> sums(width);
    int row = rows[y].First;
    for (const float weight : rows[y].Values) {
      const Float4* source = &narrowed[std::size_t(Wrapped(row++, _height, Wrap)) * width];
      for (int x = 0; x < width; ++x) sums[x] += source[x] * weight;
    }
    std::ranges::transform(sums, &result->_pixels[std::size_t(y) * width], Unpremultiplied);
  }
  return result;
}

}  // namespace tessor::engine
