#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/numbers/Range.h"
#include "model/derived/RoofBevelExtensions.h"

// How far the roof slopes of a room reach, and what that leaves of upright faces. Lengths are in mm.
namespace tessor {

// One of a slope's two surfaces: the one seen from the room, or the outer one.
struct RoofSurface {
  Float2 Foot;    // on the side of the wall where the surface starts
  Float2 Uphill;  // into the room, of length 1
  float FootHeight = 0;
  float Rise = 0;  // for each mm uphill
  Area Footprint;  // what the surface covers of the plan

  float HeightAt(Float2 point) const { return FootHeight + Float2::Dot(point - Foot, Uphill) * Rise; }
};

struct RoofSlope {
  const RoofBevel* Bevel = nullptr;
  const tessor::Wall* Wall = nullptr;
  float Depth = 0;  // how far it reaches into the room
  RoofBevelEnd Left, Right;
  RoofSurface Front, Back;
  // The upright faces that close the slope where it ends free in the room, as one sees them from the slope's left: x
  // runs along the line into the room, y down from the ceiling.
  Area LeftFace, RightFace;
};

// A face that stands on a line of the plan and reaches up to the roof on one side of it.
struct UprightFace {
  Float2 Start, Direction;
  Range<float> Extent;  // along the direction
  Float2 RoofSide;      // square to the direction
};

namespace RoofBevelHelper {

// All slopes that are bound to a wall and rise to the ceiling. Where several would cover a point of the plan, it
// belongs to the lowest.
std::vector<RoofSlope> CalculateCuttedBevels(const Room& room);

// What a slope on this wall would show if there were no others, in the plane of its front face.
Area GetRoofFrontArea(const RoofBevel& bevel, const Wall& wall, const Room& room);

// The face below the roof. Its y runs down from the room's ceiling; beside the slopes it starts at `top`, and above
// `highest` it is cut off.
Area GetAreaBelowRoof(const UprightFace& face, const std::vector<RoofSlope>& slopes, RoofSurface RoofSlope::*surface,
                      float roomHeight, float top, float highest);

}  // namespace RoofBevelHelper

}  // namespace tessor
