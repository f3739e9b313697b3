#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/graphics/GpuCopy.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

namespace tessor::engine {

struct Pixel {
  std::uint8_t R, G, B, A;
  bool operator==(const Pixel&) const = default;
};

enum class TextureWrap { Clamp, Repeat };

// A picture in memory, copied to the GPU when it is first drawn. Row 0 is the bottom row.
class Texture {
 public:
  Texture(int width, int height, bool mipLevels = true);
  virtual ~Texture();
  Texture(const Texture&) = default;
  Texture& operator=(const Texture&) = default;

  // Gives null for a file that is damaged or too large.
  static Ref<Texture> Decode(std::span<const std::uint8_t> pngOrJpeg, int largestSide = 8192);
  // A photo or panorama, resampled to fit a square of `side` pixels. Gives null for a damaged file, and for one of more
  // than 128 megapixels.
  static Ref<Texture> DecodePhoto(std::span<const std::uint8_t> pngOrJpeg, int side);
  static Ref<Texture> DrawSvg(std::span<const std::uint8_t> svg, int longerSide);  // only for our own SVG files
  std::vector<std::uint8_t> EncodePng(bool alpha = true) const;
  Ref<Texture> Resized(int width, int height) const;  // smoothly resampled

  int Width() const { return _width; }
  int Height() const { return _height; }
  TextureWrap Wrap = TextureWrap::Clamp;
  float MipBias = 0;  // -1 sharpens small previews

  std::span<const Pixel> Pixels() const { return _pixels; }
  Float4 At(int x, int y) const;                    // channels from 0 to 1; Wrap decides beyond the edges
  std::span<Pixel> Edit();                          // marks the whole texture for a new upload
  std::span<Pixel> EditRows(int first, int count);  // marks only these rows for a new upload

  // Uploads what has changed and binds the texture to this texture unit. Needs a window.
  virtual void Bind(int unit) const;

 protected:
  GpuCopy _gpu;

 private:
  struct Rows {
    int First, End;
  };

  int _width, _height;
  bool _mipLevels;
  std::vector<Pixel> _pixels;
  mutable Rows _changed{0, 0};  // the rows edited since the last upload
};

// A texture that a camera can draw into instead of the window, with a 24-bit depth buffer.
class RenderTexture : public Texture {
 public:
  RenderTexture(int width, int height);
  void Resize(int width, int height);  // the content is lost if the size changes
  Ref<Texture> Read() const;           // a copy of the content; transparent without a window

  void Bind(int unit) const override;
  void BindAsTarget(int samples = 0) const;  // makes this the render target; multisampled if `samples` > 0
};

// A cube map of the surroundings of Centre, rendered by a ReflectionProbe.
struct CubeTexture {
  int Side = 0;
  Float3 Centre{0, 0, 0};
  GpuCopy Gpu = {};
};

}  // namespace tessor::engine
