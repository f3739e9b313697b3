#pragma once
#include "math/primitives/LineN.h"

// Tests of an area against the lines of the single-precision math.
// Not used by the planner.
namespace tessor {
struct LineSegment;
}

namespace tessor::Geom2D {

class Area;

// Whether a line meets an outer outline of an area. The outlines of holes don't count.
bool Intersects(const Area& area, const LineN<Float2>& line);
bool Intersects(const Area& area, const LineSegment& lineSegment);

}  // namespace tessor::Geom2D
