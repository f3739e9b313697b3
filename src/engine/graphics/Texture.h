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

  static Ref<Texture> Decode(std::span<const std::uint8_t> pngOrJpeg, int largestSide = 8192);  // empty: not usable
  static Ref<Texture> DrawSvg(std::span<const std::uint8_t> svg, int longerSide);               // shipped drawings only
  std::vector<std::uint8_t> EncodePng(bool alpha = true) const;
  Ref<Texture> Resized(int width, int height) const;  // smoothly resampled

  int Width() const { return _width; }
  int Height() const { return _height; }
  TextureWrap Wrap = TextureWrap::Clamp;
  float MipBias = 0;  // -1 sharpens small previews

  std::span<const Pixel> Pixels() const { return _pixels; }
  std::span<Pixel> Edit();                          // marks it for a new upload
  std::span<Pixel> EditRows(int first, int count);  // uploads only these
  Float4 At(int x, int y) const;                    // 0 to 1; outside by Wrap

  // For drawing: puts its copy on the GPU into this texture unit. Needs a window.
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
  mutable Rows _changed{0, 0};  // since the last upload
};

// What a camera draws into instead of the window, with 24-bit depth.
class RenderTexture : public Texture {
 public:
  RenderTexture(int width, int height);
  void Resize(int width, int height);  // its content is lost when that changes
  Ref<Texture> Read() const;           // its present content; clear without a window

  void Bind(int unit) const override;
  void BindAsTarget(int samples = 0) const;  // what OpenGL draws next goes here; samples smooth the edges
};

// The surroundings of a point, taken by a ReflectionProbe.
struct CubeTexture {
  int Side = 0;
  Float3 Centre{0, 0, 0};
  GpuCopy Gpu = {};
};

}  // namespace tessor::engine
