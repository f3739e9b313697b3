#pragma once
#include "math/primitives/Distance2Rectangle.h"
#include "utility/Ref.h"
#include "views/drawing/IZoomChangeNotifier.h"

namespace tessor {

class View2DBase;
struct PointEventPosition;

// How much one sees of what a view draws of the room. Dimension lines and handles don't count.
struct Overview {
  bool IsComplete = false;  // whether no part of the room is outside the work area
  float RoomSize = 0;       // the longer side of what is drawn, in mm; 0 for an empty room
  float FramedSize = 0;     // the room size when the view was framed; 0 if it was moved since
  int HiddenArrows = 0;     // of those beside a wall that lead to the next ones
  AnimatableScaleOffset Place = {};
  Float2 PixelSize = {};            // of the view
  Ref<const Overview> Former = {};  // from before a smaller window framed the view; null if it was moved since
};

// Pans and zooms 2D views. A zoom step starts from the target of a running animation, so that quick steps add up.
namespace ZoomOffsetHelper {

// The scale for `FrameAll` that leaves the usual margin around what is shown.
constexpr float FrameScale = 1.2f;

// What a view shows: its zoom, and the place at its top left pixel.
struct ZoomOffset {
  float Zoom;
  Distance2 Offset;
};

// The view's zoom and offset as they will be once a running animation has ended.
AnimatableScaleOffset GetAnimatableScaleOffset(const View2DBase& view);
// The zoom and offset that fit `frame` into the middle of a screen of `screenSize`.
ZoomOffset CalculateZoomOffsetToFit(const Distance2Rectangle& frame, Distance2 screenSize);
void AnimateTo(View2DBase& view, const AnimatableScaleOffset& end, bool ease);

// Zooms to `newZoom`, which isn't limited. The point `about` stays at its pixel.
void ZoomInOut(View2DBase& view, const PointEventPosition& about, float newZoom, bool animate);
// Zoom in or out by one animated step within the zoom limits. The point `about` stays at its pixel.
void ZoomIn(View2DBase& view, const PointEventPosition& about);
void ZoomOut(View2DBase& view, const PointEventPosition& about);
// Adds `pinchDelta` to the zoom, without animation.
void Pinch(View2DBase& view, const PointEventPosition& about, float pinchDelta);

// Fits a rectangle into the part of the view that no panel covers. Does nothing while there is no such part.
void FrameSelection(View2DBase& view, const Distance2Rectangle& frame, bool animate);
// Zooms to fit all the view's drawables, with their bounds enlarged by `additionalScale` about their centre.
void FrameAll(View2DBase& view, bool animate, float additionalScale);

// Pans the view so that what is in the middle of `before` comes to the middle of `after`. Both are in pixels.
void KeepInMiddle(View2DBase& view, const BoundingBoxN<Float2>& before, const BoundingBoxN<Float2>& after);

// Stops a running zoom animation, leaving the view where it is now.
void StopAnimation(View2DBase& view);

}  // namespace ZoomOffsetHelper

}  // namespace tessor
