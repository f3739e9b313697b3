#pragma once
#include <functional>

namespace tessor {

class View2DBase;

// Calls back on every change of the room, its walls, slopes, murals, openings and objects, as long as the view lives.
// That can be many times a frame.
void WatchElements(View2DBase& view, const std::function<void()>& changed);

}  // namespace tessor
