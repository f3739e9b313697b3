// The OpenGL half of Texture and RenderTexture: uploading pixels, and reading back what was rendered.
#include <epoxy/gl.h>

#include <algorithm>
#include <memory>

#include "engine/graphics/GlContext.h"
#include "engine/graphics/Texture.h"

namespace tessor::engine {
namespace {

struct UploadedTexture {
  GlObject Name{GlKind::Texture};
  bool Filled = false;
};

// The multisampled framebuffer of a RenderTexture. With antialiasing it is drawn into first, and then resolved into the
// texture.
struct SampledTarget {
  GlObject Framebuffer{GlKind::Framebuffer}, Colour{GlKind::Renderbuffer}, Depth{GlKind::Renderbuffer};
  int Samples = 0;
};

// Colour is the texture that gets sampled and read. Sampled is null without antialiasing, and
// drawing then goes straight into Framebuffer.
struct Target {
  GlObject Framebuffer{GlKind::Framebuffer}, Colour{GlKind::Texture}, Depth{GlKind::Renderbuffer};
  std::unique_ptr<SampledTarget> Sampled;
  bool Made = false;
};

// Restores the bound draw framebuffer at the end of a scope.
class KeepTarget {
 public:
  KeepTarget() { glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &_framebuffer); }
  // GL_FRAMEBUFFER stands for both bindings, so the read framebuffer also becomes the one that was
  // bound for drawing.
  ~KeepTarget() { glBindFramebuffer(GL_FRAMEBUFFER, unsigned(_framebuffer)); }
  KeepTarget(const KeepTarget&) = delete;
  KeepTarget& operator=(const KeepTarget&) = delete;

 private:
  int _framebuffer = 0;
};

// Sends to the bound texture. `end` is one past the last row: 3 and 5 send the two rows 3 and 4,
// starting at pixel 3 * Width.
void SendRows(const Texture& texture, int first, int end) {
  const Pixel* pixels = &texture.Pixels()[std::size_t(first) * texture.Width()];
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.Width(), end - first, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

// Uploads the whole texture. One that exceeds the GPU's largest texture size is halved until it fits.
void SendWhole(const Texture& texture) {
  const int largest = GlContext::Current().LargestTexture();
  if (std::max(texture.Width(), texture.Height()) > largest) {
    // With a limit of 4096, a texture of 10000 x 3 becomes 5000 x 1 and then 2500 x 1. The lower
    // bound of 1 keeps the short side from reaching 0.
    return SendWhole(*texture.Resized(std::max(texture.Width() / 2, 1), std::max(texture.Height() / 2, 1)));
  }
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
               texture.Pixels().data());
}

// Runs at every bind, so a changed Wrap takes effect without a new upload. The minifying filter
// must be set even without mipmaps, because OpenGL's default one expects them and would leave the
// texture incomplete.
void SetSampling(TextureWrap wrap, bool mipLevels) {
  const int edge = wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mipLevels ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

// Width and height count only on the first call for a copy. Another size needs a fresh GpuCopy,
// which Resize brings about by assigning a new Texture.
Target& TargetOf(const GpuCopy& copy, int width, int height) {
  Target& target = GpuSide<Target>(copy);
  if (std::exchange(target.Made, true)) return target;

  // The first use may be a Bind while another target is being drawn into, and that one must stay
  // bound.
  const KeepTarget keep;
  glBindTexture(GL_TEXTURE_2D, target.Colour);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  glBindRenderbuffer(GL_RENDERBUFFER, target.Depth);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
  glBindFramebuffer(GL_FRAMEBUFFER, target.Framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.Colour, 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, target.Depth);
  // Storage made from a null pointer has undefined content, so this makes a target that was never
  // drawn into read as transparent black.
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  return target;
}

// Leaves the new framebuffer bound. BindAsTarget, its caller, binds the right one afterwards.
std::unique_ptr<SampledTarget> MakeSampled(int width, int height, int samples) {
  auto target = std::make_unique<SampledTarget>();
  target->Samples = samples;
  glBindFramebuffer(GL_FRAMEBUFFER, target->Framebuffer);
  const auto attach = [&](const GlObject& buffer, GLenum format, GLenum place) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
  };
  attach(target->Colour, GL_RGBA8, GL_COLOR_ATTACHMENT0);
  attach(target->Depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  return target;
}

// Resolves the samples into the texture. This has to happen before the texture is sampled or read,
// as drawing with antialiasing doesn't touch it. Both rectangles have the same size because a
// multisampled blit can't scale.
void MixSamples(const Target& target, int width, int height) {
  if (!target.Sampled) return;
  const KeepTarget keep;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target.Sampled->Framebuffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.Framebuffer);
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

}  // namespace

void Texture::Bind(int unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  UploadedTexture& copy = GpuSide<UploadedTexture>(_gpu);
  glBindTexture(GL_TEXTURE_2D, copy.Name);
  SetSampling(Wrap, _mipLevels);

  // A first upload includes all changed rows, so the record of changes is cleared in either case.
  // Equal First and End mean that no row has changed since the last bind.
  const bool whole = !std::exchange(copy.Filled, true);
  const Rows changed = std::exchange(_changed, {0, 0});
  if (!whole && changed.First == changed.End) return;
  whole ? SendWhole(*this) : SendRows(*this, changed.First, changed.End);
  // The smaller levels are derived from the full picture, so they're rebuilt even after a few
  // rows.
  if (_mipLevels) glGenerateMipmap(GL_TEXTURE_2D);
}

RenderTexture::RenderTexture(int width, int height) : Texture(width, height, false) {}

void RenderTexture::Resize(int width, int height) {
  // Assigning the Texture part also drops its GPU copy, so the next use makes a target of the new
  // size. An unchanged size keeps the rendered picture.
  if (width != Width() || height != Height()) static_cast<Texture&>(*this) = Texture(width, height, false);
}

void RenderTexture::Bind(int unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  const Target& target = TargetOf(_gpu, Width(), Height());
  MixSamples(target, Width(), Height());
  glBindTexture(GL_TEXTURE_2D, target.Colour);
  SetSampling(Wrap, false);
}

void RenderTexture::BindAsTarget(int samples) const {
  Target& target = TargetOf(_gpu, Width(), Height());
  // No Sampled counts as 0 samples, so asking for 0 again changes nothing. On a change, the old
  // samples are resolved before their buffers are freed: going from 2 to 0 keeps what was drawn so
  // far.
  if (samples != (target.Sampled ? target.Sampled->Samples : 0)) {
    MixSamples(target, Width(), Height());
    target.Sampled = samples > 0 ? MakeSampled(Width(), Height(), samples) : nullptr;
  }
  glBindFramebuffer(GL_FRAMEBUFFER, target.Sampled ? target.Sampled->Framebuffer : target.Framebuffer);
}

Ref<Texture> RenderTexture::Read() const {
  // Nothing can have been rendered without an OpenGL context, so the caller gets a new texture of
  // the same size.
  if (!GlContext::Exists()) return New<Texture>(Width(), Height());
  const KeepTarget keep;
  const Target& target = TargetOf(_gpu, Width(), Height());
  // Resolving comes first, since the pixels are read from the plain framebuffer, which drawing
  // with antialiasing bypasses. `keep` then gives the caller its own target back.
  MixSamples(target, Width(), Height());
  glBindFramebuffer(GL_FRAMEBUFFER, target.Framebuffer);
  return GlContext::Current().ReadTarget(Width(), Height());
}

}  // namespace tessor::engine
