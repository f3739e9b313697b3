#pragma once

namespace tessor {

namespace Geom2D {
class Area;
}

// Assigns `value` to `target` and returns whether that changed it: false if both have exactly the same outlines.
bool AssignArea(Geom2D::Area& target, const Geom2D::Area& value);

}  // namespace tessor
