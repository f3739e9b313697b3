#pragma once
#include <vector>

#include "math/numbers/Range.h"
#include "model/derived/RoofSlope.h"

// Computes the roof's height along a line of the plan, and the outline of an upright face on that line that reaches up
// to the roof. Lengths are in mm.
namespace tessor {

// A face that stands on a line of the plan and reaches up to the roof on one side of it.
struct UprightFace {
  Float2 Start, Direction;
  Range<float> Extent;  // measured from Start along Direction
  Float2 RoofSide;      // perpendicular to Direction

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

// The parts of the face against which the area lies on the face's roof side.
std::vector<Range<float>> FindPartsAlong(const Area& area, const UprightFace& face);

// Divides the whole face into stretches, in order along its Direction.
std::vector<RoofStretch> FindStretches(const UprightFace& face, const std::vector<RoofSlope>& slopes, Surface surface);

// The stretches of `face` where `slope` ends in mid-room: its footprint lies on the face's RoofSide, and there is still
// floor on the other side. Each stretch's Slope is the slope above that other side, or null for the ceiling.
std::vector<RoofStretch> FindFreeEdges(const RoofSlope& slope, const UprightFace& face,
                                       const std::vector<RoofSlope>& slopes, const Area& floor);

// The outline of the face from the floor up to the roof, with y running down from the ceiling. Where no slope is above,
// the outline ends at y = `top`; it never rises above y = `highest`.
Area GetAreaBelowRoof(const UprightFace& face, const std::vector<RoofStretch>& stretches, Surface surface,
                      float roomHeight, float top, float highest);

}  // namespace RoofProfile

}  // namespace tessor
