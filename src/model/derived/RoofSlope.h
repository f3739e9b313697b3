#pragma once
#include "geometry/shapes/Area.h"
#include "model/derived/RoofBevelExtensions.h"

// A roof slope as it lies in its room, between the walls and the other slopes. Lengths are in mm.
namespace tessor {

// Roof outlines nearer to each other than this count as coincident: rounding makes a cut along a wall miss the wall by
// up to 0.01 mm.
constexpr float RoofHairline = 0.05f;
constexpr float FarAway = 50'000;  // beyond every room

// One of a slope's two surfaces: the one seen from the room, or the outer one.
struct RoofSurface {
  Float2 Foot;    // a point of the plan on the surface's lower edge, at the wall
  Float2 Uphill;  // the direction in the plan from the wall into the room, of length 1
  float FootHeight = 0;
  float Rise = 0;  // height gained for each mm along Uphill
  Area Footprint;  // what the surface covers of the plan

  float HeightAt(Float2 point) const { return FootHeight + Float2::Dot(point - Foot, Uphill) * Rise; }
};

struct RoofSlopeEnd : RoofBevelEnd {
  bool RunsOn = false;  // the slope extends past the corner instead of stopping there
  // The upright face that closes the slope at this end, as seen from the slope's left: x runs along
  // RoofBevelEnd::IntoRoom, y down from the ceiling.
  Area Face;
};

struct RoofSlope {
  const RoofBevel* Bevel = nullptr;
  const tessor::Wall* Wall = nullptr;
  float Depth = 0;  // how far the slope reaches from its wall into the room, in mm
  RoofSlopeEnd Left, Right;
  RoofSurface Front, Back;
};

}  // namespace tessor
