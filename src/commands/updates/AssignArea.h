#pragma once

namespace tessor {

namespace Geom2D {
class Area;
}

// False if the target has these very outlines already.
bool AssignArea(Geom2D::Area& target, const Geom2D::Area& value);

}  // namespace tessor
