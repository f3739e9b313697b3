/*
 * Decodes a picture from a stream and hands out its size and PNG data.
 */
#include "frontend/drawing/CoreTexture.h"

#include "model/services/OrvLogger.h"
#include "utility/Stream.h"

namespace tessor {

CoreTexture::CoreTexture(Stream& stream, bool canDestroy) : DestroyPermitted(canDestroy) {
  Bytes file(stream.Length());
  // Cuts the buffer to the bytes actually read, so the decoder doesn't see unused zeros.
  file.resize(stream.ReadAt(0, file));
  Image = engine::Texture::Decode(file);
  if (Image) return;
  OrvLogger::Error("Failed to load texture from stream!");
  // Size and GetPngTexture use Image without a check, so it must not stay null.
  Image = New<engine::Texture>(4, 4);
}

Float2 CoreTexture::Size() const { return {float(Image->Width()), float(Image->Height())}; }
std::vector<std::uint8_t> CoreTexture::GetPngTexture() const { return Image->EncodePng(); }

}  // namespace tessor
