#pragma once
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// The eight places of handles on a frame. They count half sizes from its centre.
inline constexpr Float2 SizeHandlePlaces[] = {{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}};

// A square that is as large on the screen at every zoom.
Ref<IUiAdapterShape> MakeSizeHandle(Float2 center, float zoom);

// The corners that go with such a handle.
std::vector<Float2> GetMovedCorners(Float2 handle);

// A circle outside the frame, on a line from the middle of a side.
struct RotationHandle {
  Ref<IUiAdapterShape> Circle, Line;
};
RotationHandle MakeRotationHandle(Float2 middleOfSide, Float2 outwards, float zoom);

}  // namespace tessor
