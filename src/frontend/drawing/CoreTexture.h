#pragma once
#include "engine/graphics/Texture.h"
#include "model/services/ITexture.h"

namespace tessor {

// Wraps an engine::Texture as the planner's ITexture.
struct CoreTexture : ITexture {
  CoreTexture(Ref<engine::Texture> image, bool canDestroy) : Image(std::move(image)), DestroyPermitted(canDestroy) {}
  // Decodes a PNG or JPEG. Data that can't be decoded gives a small empty picture.
  CoreTexture(Stream& stream, bool canDestroy);

  Float2 Size() const override;
  std::vector<std::uint8_t> GetPngTexture() const override;

  Ref<engine::Texture> Image;
  bool DestroyPermitted;

  // Not used by the planner:
  Ref<engine::Texture> GetCopy() const { return New<engine::Texture>(*Image); }
};

struct CoreTextureFactory : ITextureFactory {
  Ref<ITexture> MakeTexture(Stream& stream) override { return New<CoreTexture>(stream, true); }
};

}  // namespace tessor
