#pragma once
#include <functional>

namespace tessor {

class View2DBase;

// Calls `changed` on every change of the room, its walls, slopes, murals, openings and objects, until the view is
// deactivated. That can be many times a frame.
void WatchElements(View2DBase& view, const std::function<void()>& changed);

}  // namespace tessor
