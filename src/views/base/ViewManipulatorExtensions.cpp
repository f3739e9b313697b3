/*
 * Answers questions about pixels and places on a 2D view's plane by asking the view's own
 * `CalculateWorldPosition`, so the results hold only until the next move or zoom.
 */
#include "views/base/ViewManipulatorExtensions.h"

#include "views/base/View2DBase.h"
#include "views/input/InputEvents.h"
#include "views/snapping/SnappingSources.h"

namespace tessor::ViewManipulatorExtensions {

Float2 WorldToPixel(const View2DBase& view, Distance2 world) {
  return view.CalculateWorldPosition(world).PixelPosition;
}

Distance2 PixelToWorld(const View2DBase& view, Float2 pixel) {
  return view.CalculateWorldPosition(pixel).World2DPosition;
}

// Both rectangles, of the whole window and of the work area, are converted from two opposite
// corners.
ViewInformation GetViewPortInfo(const View2DBase& view) {
  const auto workArea = view.WorkArea();
  return {view.GridStep(),
          {PixelToWorld(view, {0, 0}), PixelToWorld(view, view.PixelSize())},
          {PixelToWorld(view, workArea.Minimum), PixelToWorld(view, workArea.Maximum)}};
}

}  // namespace tessor::ViewManipulatorExtensions
