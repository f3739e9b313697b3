#pragma once
#include "math/primitives/LineN.h"

namespace tessor {
struct LineSegment;
}

namespace tessor::Geom2D {

class Area;

// Whether a line meets the outlines of an area. Those of holes don't count.
bool Intersects(const Area& area, const LineN<Float2>& line);
bool Intersects(const Area& area, const LineSegment& lineSegment);

}  // namespace tessor::Geom2D
