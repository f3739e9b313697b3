#pragma once
#include "math/primitives/Distance2Rectangle.h"

namespace tessor {

class View2DBase;
struct AnimatableScaleOffset;
struct PointEventPosition;

// Moves and scales 2D views. Animated changes start from where a running one leads, so that quick steps add up.
namespace ZoomOffsetHelper {

// The scale for `FrameAll` that leaves the usual margin around what is shown.
constexpr float FrameScale = 1.2f;

// What a view shows: its zoom, and the place at its top left pixel.
struct ZoomOffset {
  float Zoom;
  Distance2 Offset;
};

// As they will be once a running animation has ended.
AnimatableScaleOffset GetAnimatableScaleOffset(const View2DBase& view);
// The frame in the middle of a screen of this size.
ZoomOffset CalculateZoomOffsetToFit(const Distance2Rectangle& frame, Distance2 screenSize);
void AnimateTo(View2DBase& view, const AnimatableScaleOffset& end, bool ease);

// To any zoom; the place stays at its pixel.
void ZoomInOut(View2DBase& view, const PointEventPosition& about, float newZoom, bool animate);
// The same by one step.
void ZoomIn(View2DBase& view, const PointEventPosition& about);
void ZoomOut(View2DBase& view, const PointEventPosition& about);
// Adds to the zoom, at once.
void Pinch(View2DBase& view, const PointEventPosition& about, float pinchDelta);

// Fits a rectangle into the part of the view that no panel covers. Does nothing while there is no such part.
void FrameSelection(View2DBase& view, const Distance2Rectangle& frame, bool animate);
// Fits in all that the view shows, enlarged by the scale about its centre.
void FrameAll(View2DBase& view, bool animate, float additionalScale);

// Leaves the view where a running animation has brought it.
void StopAnimation(View2DBase& view);

}  // namespace ZoomOffsetHelper

}  // namespace tessor
