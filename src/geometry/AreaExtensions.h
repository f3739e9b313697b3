#pragma once
#include "math/primitives/LineN.h"

// Intersection tests between an Area and the single-precision line types, LineN and LineSegment.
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
