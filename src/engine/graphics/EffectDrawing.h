#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/GpuCopy.h"
#include "engine/graphics/ViewDrawing.h"

namespace tessor::engine {

// An exposure is a rendering of a still scene, shifted by a fraction of a pixel. The mean of several exposures shows
// details thinner than a pixel, such as tile joints.
namespace Exposures {
Float2 ShiftOf(int exposure);  // in pixels; the first is zero
// Draws the exposure into the bound target. If that holds the mean of all earlier exposures, it then holds the mean of
// all.
void AddToMean(const RenderTexture& picture, int exposure);
}  // namespace Exposures

// Renders a camera that has post-processing effects, or whose picture is refined while nothing moves: each frame then
// adds an exposure. After the last one the cached picture is shown again, which costs next to nothing.
class EffectDrawing {
 public:
  // Takes note of what is to be drawn, and returns whether the view's contents, the effects or the multisampling have
  // changed since the last call. The average then starts over.
  bool Follow(const Camera& camera, const ViewDrawing& view);
  // Renders the view once more, shifted by a fraction of a pixel, and averages that exposure into the picture, unless
  // that is finished.
  void Expose(const Camera& camera, const ViewDrawing& view);
  bool IsFinished() const { return _exposures >= _wanted; }
  void Show(const Camera& camera) const;  // draws the mean of the exposures into the bound framebuffer

 private:
  struct Layers;

  static void DrawFacingToo(const Layers& layers);
  void ShadeCorners(const Camera& camera, const Layers& layers) const;

  ViewDrawing::Contents _shown;
  PostProfile _profile;
  int _samples = 0, _exposures = 0, _wanted = 0;
  RenderTexture _exposure{1, 1};
  GpuCopy _layers;
};

}  // namespace tessor::engine
