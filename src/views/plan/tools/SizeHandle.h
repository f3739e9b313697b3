#pragma once
#include <functional>
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// The eight places of size handles on a frame, in half widths and half heights from its centre.
inline constexpr Float2 SizeHandlePlaces[] = {{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}};

// A square handle that has the same size on the screen at every zoom.
Ref<IUiAdapterShape> MakeSizeHandle(Float2 center, float zoom);

// The corners of the frame that move when the size handle at `handle` is dragged. The handle and the corners are given
// in half widths and half heights from the frame's centre.
std::vector<Float2> GetMovedCorners(Float2 handle);

// The part of `way`, which a size handle is pulled, that `fits`. If not all of it does, a handle at a corner goes on
// along one axis where it can't go on along the other, unless the proportions are locked.
Float2 ShortenToFit(Float2 way, bool isAspectLocked, const std::function<bool(Float2 way)>& fits);

// A circle outside the frame, on a line from the middle of a side.
struct RotationHandle {
  Ref<IUiAdapterShape> Circle, Line;
};
RotationHandle MakeRotationHandle(Float2 middleOfSide, Float2 outwards, float zoom);

}  // namespace tessor
