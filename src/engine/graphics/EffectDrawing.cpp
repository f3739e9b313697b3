#include "engine/graphics/EffectDrawing.h"

#include <epoxy/gl.h>

#include <cmath>
#include <memory>
#include <utility>

#include "engine/App.h"
#include "engine/SceneObject.h"
#include "engine/graphics/GlProgram.h"
#include "math/vectors/MathHelper.h"

namespace tessor::engine {
namespace {

// A texture with its framebuffer: one pass draws into it, and the next pass samples it.
class Layer {
 public:
  Layer(int width, int height, GLenum format) : _width(width), _height(height) {
    Bind(0);
    glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
    const bool isDepth = format == GL_DEPTH_COMPONENT24;
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
      glTexParameteri(GL_TEXTURE_2D, filter, isDepth ? GL_NEAREST : GL_LINEAR);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
      glTexParameteri(GL_TEXTURE_2D, axis, GL_CLAMP_TO_EDGE);
    BindAsTarget();
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, isDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                           _texture, 0);
  }

  void Bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, _texture);
  }

  void BindAsTarget() const {
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _framebuffer);
    glViewport(0, 0, _width, _height);
  }

 private:
  int _width, _height;
  GlObject _texture{GlKind::Texture}, _framebuffer{GlKind::Framebuffer};
};

const GlProgram& UseProgram(const char* name, const char* words) {
  const GlProgram& program = GlContext::Current().Program(name, words);
  program.Use();
  return program;
}

}  // namespace

// The shifts of any number of exposures spread evenly over a pixel. The steps are chosen so that the shifts don't lie
// in a few rows, also together with the places of the samples in each exposure: a thin line along such rows would be
// dashed.
Float2 Exposures::ShiftOf(int exposure) {
  const auto along = [exposure](float step) { return std::fmod(0.5f + step * float(exposure), 1.0f) - 0.5f; };
  return {along(0.9059947f), along(0.6732022f)};
}

void Exposures::AddToMean(const RenderTexture& picture, int exposure) {
  UseProgram("Effects", "COPY").Set("picture", 0);
  picture.Bind(0);
  glDisable(GL_DEPTH_TEST);
  glEnable(GL_BLEND);
  glBlendColor(0, 0, 0, 1 / float(exposure + 1));
  glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA);
  GlContext::Current().FillViewport();
}

// The intermediate textures. Shade and Mean have ten bits a channel, so that rounding doesn't add up to visible bands
// when many renderings (exposures) are averaged.
struct EffectDrawing::Layers {
  Layers(int width, int height, int samples)
      : Samples(samples),
        Depth(width, height, GL_DEPTH_COMPONENT24),
        Facing(width, height, GL_RGB10_A2),
        Shade((width + 1) / 2, (height + 1) / 2, GL_RGB10_A2),
        Mean(width, height, GL_RGB10_A2) {
    glBindRenderbuffer(GL_RENDERBUFFER, SampledFacing);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGB10_A2, width, height);
  }

  int Samples;
  Layer Depth, Facing, Shade, Mean;
  GlObject SampledFacing{GlKind::Renderbuffer};  // has as many samples a pixel as the exposure that it is drawn with
};

bool EffectDrawing::Follow(const Camera& camera, const ViewDrawing& view) {
  const PostEffects& effects = camera.Effects;
  const PostProfile profile = effects.Active && effects.Global ? effects.Profile : PostProfile();
  const int samples = App::Current().Graphics.Samples;
  ViewDrawing::Contents contents = view.GetContents();
  const bool changed = contents != _shown || profile != _profile || samples != _samples;
  if (changed || !GpuSide<std::unique_ptr<Layers>>(_layers)) _exposures = 0;
  _shown = std::move(contents);
  _profile = profile;
  _samples = samples;
  _wanted = effects.Exposures;
  return changed;
}

void EffectDrawing::Expose(const Camera& camera, const ViewDrawing& view) {
  if (IsFinished()) return;
  std::unique_ptr<Layers>& layers = GpuSide<std::unique_ptr<Layers>>(_layers);
  const int width = int(camera.PixelRect().Width), height = int(camera.PixelRect().Height);
  if (!layers || _samples != layers->Samples || width != _exposure.Width() || height != _exposure.Height()) {
    _exposure.Resize(width, height);
    layers = std::make_unique<Layers>(width, height, _samples);
  }
  _exposure.BindAsTarget(_samples);
  const bool hasShade = _profile.Occlusion > 0;
  if (hasShade) DrawFacingToo(*layers);
  view.Draw({0, 0, float(width), float(height)}, Exposures::ShiftOf(_exposures), [&] {
    if (hasShade) ShadeCorners(camera, *layers);
  });
  layers->Mean.BindAsTarget();
  Exposures::AddToMean(_exposure, _exposures++);
}

// Has the solid meshes draw their normals into a second target. Normals that are guessed from the depths instead are
// wrong at each edge, and so at each joint that is a few pixels wide.
void EffectDrawing::DrawFacingToo(const Layers& layers) {
  constexpr GLenum targets[] = {GL_COLOR_ATTACHMENT0, GL_COLOR_ATTACHMENT1};
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT1, GL_RENDERBUFFER, layers.SampledFacing);
  glDrawBuffers(2, targets);
}

// Screen-space ambient occlusion: finds at half resolution how enclosed each point is, and darkens the exposure by
// that.
void EffectDrawing::ShadeCorners(const Camera& camera, const Layers& layers) const {
  const int width = _exposure.Width(), height = _exposure.Height();
  const auto use = [&](const char* step) -> const GlProgram& {
    const GlProgram& program = UseProgram("Occlusion", step);
    program.Set("depths", 0);
    program.Set("facings", 1);
    program.Set("range", Float2(camera.Near, camera.Far));
    return program;
  };
  constexpr GLenum onlyColour = GL_COLOR_ATTACHMENT0;
  glDrawBuffers(1, &onlyColour);
  layers.Depth.BindAsTarget();
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
  layers.Facing.BindAsTarget();
  glReadBuffer(GL_COLOR_ATTACHMENT1);
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glReadBuffer(GL_COLOR_ATTACHMENT0);
  layers.Depth.Bind(0);
  layers.Facing.Bind(1);

  layers.Shade.BindAsTarget();
  const GlProgram& search = use("SEARCH");
  search.Set("pixelSlope", 2 * std::tan(MathHelper::ToRadians(camera.FieldOfView) / 2) / float(height));
  search.Set("toCamera", camera.Object().World().Invert());
  search.Set("exposure", _exposures);
  GlContext::Current().FillViewport();

  _exposure.BindAsTarget(_samples);
  glViewport(0, 0, width, height);
  layers.Shade.Bind(2);
  const GlProgram& darken = use("");
  darken.Set("shades", 2);
  darken.Set("strength", _profile.Occlusion);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ZERO, GL_SRC_COLOR);
  GlContext::Current().FillViewport();
}

void EffectDrawing::Show(const Camera& camera) const {
  const Rect pixels = camera.PixelRect();
  const GlProgram& program = UseProgram(
      "Effects", camera.Effects.Active && camera.Effects.FastAntialiasing && _exposures == 1 ? "SMOOTH" : "");
  glViewport(int(pixels.X), int(pixels.Y), int(pixels.Width), int(pixels.Height));
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_BLEND);
  program.Set("picture", 0);
  program.Set("corner", Float2(pixels.X, pixels.Y));
  program.Set("contrast", _profile.Contrast);
  program.Set("saturation", _profile.Saturation);
  program.Set("vignette", _profile.Vignette);
  GpuSide<std::unique_ptr<Layers>>(_layers)->Mean.Bind(0);
  GlContext::Current().FillViewport();
}

}  // namespace tessor::engine
