#pragma once
#include <span>
#include <vector>

#include "math/primitives/Segment.h"

// A polygon is the list of its corners; its last side leads back to the first one.
namespace tessor::DistanceTools {

std::vector<Segment> GetSegments(std::span<const Distance2> polygon);

Distance2 GetNearestPoint(std::span<const Distance2> polygon, Distance2 point);

// Not used by the planner:
// The first of equally near sides. Raises an InvalidOperationError for a polygon without points.
Segment GetNearestSegment(std::span<const Distance2> polygon, Distance2 point);

}  // namespace tessor::DistanceTools
