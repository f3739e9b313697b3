#pragma once
#include "math/measurements/Distance2.h"

namespace tessor {

class View2DBase;
struct ViewInformation;

// Convert between pixels and the view's plane, at the view's current zoom and offset.
namespace ViewManipulatorExtensions {
Distance2 PixelToWorld(const View2DBase& view, Float2 pixel);
ViewInformation GetViewPortInfo(const View2DBase& view);

// Not used by the planner:
Float2 WorldToPixel(const View2DBase& view, Distance2 world);

}  // namespace ViewManipulatorExtensions

}  // namespace tessor
