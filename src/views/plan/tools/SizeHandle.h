#pragma once
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// The eight places of handles on a frame. They count half sizes from its centre.
inline constexpr Float2 SizeHandlePlaces[] = {{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}};

// A square that is as large on the screen at every zoom.
Ref<IUiAdapterShape> MakeSizeHandle(Float2 center, float zoom);

}  // namespace tessor
