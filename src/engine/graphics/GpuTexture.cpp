// How textures get onto the GPU, and what was drawn there comes back.
#include <epoxy/gl.h>

#include <algorithm>

#include "engine/graphics/GlContext.h"
#include "engine/graphics/Texture.h"

namespace tessor::engine {
namespace {

struct UploadedTexture {
  GlObject Name{GlKind::Texture};
  bool Filled = false;
};

struct Target {
  GlObject Framebuffer{GlKind::Framebuffer}, Colour{GlKind::Texture}, Depth{GlKind::Renderbuffer};
  bool Made = false;
};

void SendRows(const Texture& texture, int first, int end) {
  const Pixel* pixels = &texture.Pixels()[std::size_t(first) * texture.Width()];
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.Width(), end - first, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

// A picture larger than the device can hold is shown smaller.
void SendWhole(const Texture& texture) {
  const int largest = GlContext::Current().LargestTexture();
  if (std::max(texture.Width(), texture.Height()) > largest) {
    return SendWhole(*texture.Resized(std::max(texture.Width() / 2, 1), std::max(texture.Height() / 2, 1)));
  }
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
               texture.Pixels().data());
}

void SetSampling(TextureWrap wrap, bool mipLevels) {
  const int edge = wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mipLevels ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

Target& TargetOf(const GpuCopy& copy, int width, int height) {
  Target& target = GpuSide<Target>(copy);
  if (std::exchange(target.Made, true)) return target;

  glBindTexture(GL_TEXTURE_2D, target.Colour);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  glBindRenderbuffer(GL_RENDERBUFFER, target.Depth);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
  glBindFramebuffer(GL_FRAMEBUFFER, target.Framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.Colour, 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, target.Depth);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  return target;
}

}  // namespace

void Texture::Bind(int unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  UploadedTexture& copy = GpuSide<UploadedTexture>(_gpu);
  glBindTexture(GL_TEXTURE_2D, copy.Name);
  SetSampling(Wrap, _mipLevels);

  const bool whole = !std::exchange(copy.Filled, true);
  const Rows changed = std::exchange(_changed, {0, 0});
  if (!whole && changed.First == changed.End) return;
  whole ? SendWhole(*this) : SendRows(*this, changed.First, changed.End);
  if (_mipLevels) glGenerateMipmap(GL_TEXTURE_2D);
}

RenderTexture::RenderTexture(int width, int height) : Texture(width, height, false) {}

void RenderTexture::Resize(int width, int height) {
  if (width != Width() || height != Height()) static_cast<Texture&>(*this) = Texture(width, height, false);
}

void RenderTexture::Bind(int unit) const {
  const Target& target = TargetOf(_gpu, Width(), Height());
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, target.Colour);
  SetSampling(Wrap, false);
}

void RenderTexture::BindAsTarget() const {
  glBindFramebuffer(GL_FRAMEBUFFER, TargetOf(_gpu, Width(), Height()).Framebuffer);
}

Ref<Texture> RenderTexture::Read() const {
  if (!GlContext::Exists()) return New<Texture>(Width(), Height());
  BindAsTarget();
  return GlContext::Current().ReadTarget(Width(), Height());
}

}  // namespace tessor::engine
