#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/GpuCopy.h"
#include "engine/graphics/ViewDrawing.h"

namespace tessor::engine {

// Makes the picture of a camera with effects. While nothing moves, each frame adds an exposure that is shifted by a
// fraction of a pixel: their mean shows what is thinner than a pixel, as joints are. After the last exposure the
// picture is only shown again, which costs next to nothing.
class EffectDrawing {
 public:
  void Expose(const Camera& camera, const ViewDrawing& view);  // once more, or anew if anything has changed
  bool IsFinished() const { return _exposures >= _profile.Exposures; }
  void Show(const Camera& camera) const;  // in the target in use

 private:
  struct Layers;

  void ShadeCorners(const Camera& camera, const Layers& layers) const;
  void AddExposure(const Layers& layers) const;

  ViewDrawing::Contents _shown;
  PostProfile _profile;
  int _samples = 0, _exposures = 0;
  RenderTexture _exposure{1, 1};
  GpuCopy _layers;
};

}  // namespace tessor::engine
