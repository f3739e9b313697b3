#pragma once
#include "engine/graphics/Texture.h"
#include "model/services/ITexture.h"

namespace tessor {

// A picture of the platform layer, as the planner knows it.
struct CoreTexture : ITexture {
  CoreTexture(Ref<engine::Texture> image, bool canDestroy) : Image(std::move(image)), DestroyPermitted(canDestroy) {}
  // Reads a PNG or JPEG. One that can't be read leaves a small empty picture.
  CoreTexture(Stream& stream, bool canDestroy);

  Float2 Size() const override;
  std::vector<std::uint8_t> GetPngTexture() const override;
  Ref<engine::Texture> GetCopy() const { return New<engine::Texture>(*Image); }

  Ref<engine::Texture> Image;
  bool DestroyPermitted;
};

struct CoreTextureFactory : ITextureFactory {
  Ref<ITexture> MakeTexture(Stream& stream) override { return New<CoreTexture>(stream, true); }
};

}  // namespace tessor
