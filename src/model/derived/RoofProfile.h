#pragma once
#include <vector>

#include "math/numbers/Range.h"
#include "model/derived/RoofSlope.h"

// The roof along a line of the plan, and what it leaves of a face that stands on the line. Lengths are in mm.
//
// The line must run along the footprints' outlines, as a wall or the end of a slope does, and not through them.
namespace tessor {

// A face that stands on a line of the plan and reaches up to the roof on one side of it.
struct UprightFace {
  Float2 Start, Direction;
  Range<float> Extent;  // along the direction
  Float2 RoofSide;      // square to the direction

  // The face from one point to another, with the roof on its left.
  static UprightFace Between(Float2 start, Float2 end);
  Float2 PointAt(float x) const { return Start + Direction * x; }
};

// A part of an upright face that has one and the same roof above it.
struct RoofStretch {
  Range<float> Extent;
  const RoofSlope* Slope;  // null for the ceiling
};

namespace RoofProfile {

using Surface = RoofSurface RoofSlope::*;

// Whether the area lies against the face anywhere, on its roof side.
bool Touches(const Area& area, const UprightFace& face);

// The whole face, in order.
std::vector<RoofStretch> FindStretches(const UprightFace& face, const std::vector<RoofSlope>& slopes, Surface surface);

// Where the slope ends at the face while the floor goes on behind it, each with the roof that is behind the face.
std::vector<RoofStretch> FindFreeEdges(const RoofSlope& slope, const UprightFace& face,
                                       const std::vector<RoofSlope>& slopes, const Area& floor);

// The face below the roof. Its y runs down from the room's ceiling; beside the slopes it starts at `top`, and above
// `highest` it is cut off.
Area GetAreaBelowRoof(const UprightFace& face, const std::vector<RoofStretch>& stretches, Surface surface,
                      float roomHeight, float top, float highest);

}  // namespace RoofProfile

}  // namespace tessor
