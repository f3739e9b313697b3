/*
 * Works out where a 2D view should move in order to zoom, to frame a rectangle or to follow its
 * work area. Zooming and framing end in `MoveTo`, which refuses unusable values and then sets the
 * place at once or animates it. Zoom steps start from the target of a running animation, a pinch
 * from the zoom on display. `View2DBase` calls `StopAnimation` before it frames the room at once.
 */
#include "views/base/ZoomOffsetHelper.h"

#include <algorithm>
#include <cmath>

#include "model/project/Framework.h"
#include "model/settings/Settings.h"
#include "views/animations/Animator.h"
#include "views/base/ShapeBoundsCalculator.h"
#include "views/base/View2DBase.h"
#include "views/base/ViewManipulatorExtensions.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/input/InputEvents.h"

namespace tessor {

namespace {

constexpr AnimatedProperty<View2DBase, AnimatableScaleOffset> ScaleOffset{
    "AnimatableScaleOffset", &View2DBase::AnimatableScaleOffset, &View2DBase::SetAnimatableScaleOffset};

using ZoomOffsetHelper::ZoomOffset;

ValueAnimator<AnimatableScaleOffset> ScaleOffsetAnimator(const AnimatableScaleOffset& start,
                                                         const AnimatableScaleOffset& end) {
  // Zoom and pixel offset both change linearly, so each point of the plane crosses the screen in a
  // straight line.
  return [zoom = LinearAnimator(start.Zoom, end.Zoom),
          offset = LinearAnimator(start.PixelOffset, end.PixelOffset)](double time) {
    return AnimatableScaleOffset{zoom(time), offset(time)};
  };
}

void Animate(View2DBase& view, ValueAnimator<AnimatableScaleOffset> animator, float milliseconds, bool ease) {
  // `shared_from_this` needs a view that is already owned by a shared pointer, as one from
  // `MakeView` is.
  const auto target = std::static_pointer_cast<View2DBase>(view.shared_from_this());
  view.Framework.Animator->Animate(target, ScaleOffset, std::move(animator), Seconds(milliseconds / 1000), ease);
}

bool IsFinitePoint(Float2 point) { return std::isfinite(point.X) && std::isfinite(point.Y); }

void MoveTo(View2DBase& view, const ZoomOffset& target, bool animate, bool ease) {
  const AnimatableScaleOffset end{target.Zoom,
                                  CoordinateSpaceConverter::WorldOffsetToPixelOffset(target.Offset, target.Zoom)};
  // Each later zoom and move starts from the present one, so a view would never recover from a NaN.
  if (!(end.Zoom > 0 && std::isfinite(end.Zoom) && IsFinitePoint(end.PixelOffset))) return;
  if (animate) {
    ZoomOffsetHelper::AnimateTo(view, end, ease);
  } else {
    view.SetAnimatableScaleOffset(end);
  }
}

// Clamps a zoom to the limits in the settings. Framing a large room can go below the minimum: then the present zoom is
// the limit, so that zooming out doesn't jump back in.
float LimitZoom(float newZoom, float presentZoom) {
  // With a setting of 0.02 and a present zoom of 0.01, zooming out to 0.005 is held at 0.01, and
  // `ZoomInOut` then does nothing.
  const float minimum = std::min(Settings::MinimumScale, presentZoom);
  return std::clamp(newZoom, minimum, Settings::MaximumScale);
}

}  // namespace

AnimatableScaleOffset ZoomOffsetHelper::GetAnimatableScaleOffset(const View2DBase& view) {
  return view.Framework.Animator->GetAnimationTarget(view, ScaleOffset);
}

ZoomOffset ZoomOffsetHelper::CalculateZoomOffsetToFit(const Distance2Rectangle& frame, Distance2 screenSize) {
  const float zoom = std::min(frame.CalculateScaleToFit(screenSize), Settings::MaximumScale);
  // At a zoom of 0.1 a screen of 200 mm shows 2000 mm, so a frame with its centre at 3000 gets an
  // offset of 2000.
  return {zoom, frame.GetCenter() - screenSize / zoom / 2};
}

void ZoomOffsetHelper::ZoomInOut(View2DBase& view, const PointEventPosition& about, float newZoom, bool animate) {
  const AnimatableScaleOffset start = GetAnimatableScaleOffset(view);
  if (newZoom == start.Zoom) return;
  // With a zero offset the conversion gives the distance from the window's corner to the pixel at
  // the new zoom. Subtracting it keeps the point under the pointer: 5000 less 1000 puts the corner
  // at 4000.
  const Distance2 offset =
      about.World2DPosition - CoordinateSpaceConverter::PixelToWorld(about.PixelPosition, newZoom, Distance2::Zero);
  MoveTo(view, {newZoom, offset}, animate, false);
}

void ZoomOffsetHelper::AnimateTo(View2DBase& view, const AnimatableScaleOffset& end, bool ease) {
  // Starts from the place on display rather than the old target, so replacing a running animation
  // causes no jump.
  Animate(view, ScaleOffsetAnimator(view.AnimatableScaleOffset(), end), Settings::ZoomAnimationTimeMs, ease);
}

void ZoomOffsetHelper::ZoomIn(View2DBase& view, const PointEventPosition& about) {
  // Quick steps add up: with a multiplier of 1.2 the second leads to 1.44 times the zoom, even if
  // the first animation has barely begun.
  const float zoom = GetAnimatableScaleOffset(view).Zoom;
  ZoomInOut(view, about, LimitZoom(zoom * Settings::ScaleMultiplier, zoom), true);
}

void ZoomOffsetHelper::ZoomOut(View2DBase& view, const PointEventPosition& about) {
  const float zoom = GetAnimatableScaleOffset(view).Zoom;
  ZoomInOut(view, about, LimitZoom(zoom / Settings::ScaleMultiplier, zoom), true);
}

void ZoomOffsetHelper::Pinch(View2DBase& view, const PointEventPosition& about, float pinchDelta) {
  // The change is added, not multiplied, so a strong pinch could take the zoom below zero if it
  // weren't for the limit.
  ZoomInOut(view, about, LimitZoom(view.Zoom() + pinchDelta, view.Zoom()), false);
}

void ZoomOffsetHelper::FrameSelection(View2DBase& view, const Distance2Rectangle& frame, bool animate) {
  const auto workArea = view.WorkArea();
  // Written as a negation so that a NaN size returns as well.
  if (!(workArea.Size() > 0)) return;
  ZoomOffset target =
      CalculateZoomOffsetToFit(frame, CoordinateSpaceConverter::PixelToScreen(workArea.GetDimensions()));
  // The fit assumes that the work area begins at the window's corner. With a panel of 300 pixels
  // on the left, the offset moves back by the length of 300 pixels.
  target.Offset =
      target.Offset - CoordinateSpaceConverter::PixelToWorld(workArea.Minimum, target.Zoom, Distance2::Zero);
  MoveTo(view, target, animate, true);
}

void ZoomOffsetHelper::FrameAll(View2DBase& view, bool animate, float additionalScale) {
  ShapeBoundsCalculator bounds;
  for (const auto& shape : view.VisibleShapes()) shape->Visit(bounds);
  const Distance2Rectangle frame = bounds.Distance2Rectangle();
  if (IsFinitePoint(frame.Minimum.ToMM()) && IsFinitePoint(frame.Maximum.ToMM()) && frame.Minimum != frame.Maximum) {
    FrameSelection(view, frame.Scale(additionalScale), animate);
  } else {
    const Float2 size = view.PixelSize();
    // With nothing to frame, a default rectangle in the window's proportions is shown: a window of
    // 1000 by 500 gets one half as high as wide.
    FrameSelection(view, {Distance2::Zero, {Settings::DefaultZoom, Settings::DefaultZoom * (size.Y / size.X)}},
                   animate);
  }
}

void ZoomOffsetHelper::KeepInMiddle(View2DBase& view, const BoundingBoxN<Float2>& before,
                                    const BoundingBoxN<Float2>& after) {
  if (before == after || !(before.Size() > 0)) return;
  const auto placeAt = [&](Float2 pixel) { return ViewManipulatorExtensions::PixelToWorld(view, pixel); };
  // If the area from 0 to 1000 becomes 200 to 1000, its centre goes from 500 to 600, and the
  // offset moves back by 100 pixels to take the drawing along.
  view.SetViewOffset(view.ViewOffset() + placeAt(before.GetCenter()) - placeAt(after.GetCenter()));
}

void ZoomOffsetHelper::StopAnimation(View2DBase& view) {
  if (!view.Framework.Animator->GetAnimation(&view, ScaleOffset.Name)) return;
  // The animation is replaced by one of zero length rather than cancelled: only an animation that ends raises
  // `AllAnimationsEnded`, on which the views draw their tiles again.
  Animate(
      view, [&view](double) { return view.AnimatableScaleOffset(); }, 0, false);
}

}  // namespace tessor
