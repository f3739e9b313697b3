#pragma once
#include <cstdint>
#include <vector>

#include "math/vectors/Float2.h"
#include "utility/Ref.h"

namespace tessor {

class Stream;

// A picture as the planner knows it: the front end makes and draws it.
struct ITexture {
  virtual ~ITexture() = default;
  virtual Float2 Size() const = 0;  // pixels
  virtual std::vector<uint8_t> GetPngTexture() const = 0;
};

struct ITextureFactory {
  virtual ~ITextureFactory() = default;
  virtual Ref<ITexture> MakeTexture(Stream& stream) = 0;
};

struct TextureFactory {
  inline static Ref<ITextureFactory> Factory;  // the front end sets it at start-up
};

}  // namespace tessor
