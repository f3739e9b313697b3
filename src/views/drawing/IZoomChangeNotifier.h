#pragma once
#include "math/vectors/Float2.h"
#include "utility/WeakEvent.h"

namespace tessor {

// The zoom is a length on the screen per length in the room: at 1 the room has its real size.
struct IZoomChangeNotifier {
  virtual ~IZoomChangeNotifier() = default;
  virtual float Zoom() const = 0;
  virtual void SetZoom(float value) = 0;
  virtual EventOut<float>& ZoomChanged() = 0;
};

// Zoom and offset as one value, which can be animated.
struct AnimatableScaleOffset {
  float Zoom = 1;
  Float2 PixelOffset;  // where the origin of the view's plane is drawn
};

}  // namespace tessor
