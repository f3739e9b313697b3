#pragma once
#include "geometry/shapes/Area.h"
#include "model/derived/RoofBevelExtensions.h"

// A roof slope as it lies in its room, between the walls and the other slopes. Lengths are in mm.
namespace tessor {

// Outlines of the roof that are nearer to each other than this are meant to be one: a cut along a wall misses the wall
// by up to a hundredth of a millimetre.
constexpr float RoofHairline = 0.05f;

// One of a slope's two surfaces: the one seen from the room, or the outer one.
struct RoofSurface {
  Float2 Foot;    // on the side of the wall where the surface starts
  Float2 Uphill;  // into the room, of length 1
  float FootHeight = 0;
  float Rise = 0;  // for each mm uphill
  Area Footprint;  // what the surface covers of the plan

  float HeightAt(Float2 point) const { return FootHeight + Float2::Dot(point - Foot, Uphill) * Rise; }
};

struct RoofSlopeEnd : RoofBevelEnd {
  bool RunsOn = false;  // the slope goes on beyond the end's line
  // The upright face that closes the slope on that line, as one sees it from the slope's left: x runs along the line
  // into the room, y down from the ceiling.
  Area Face;
};

struct RoofSlope {
  const RoofBevel* Bevel = nullptr;
  const tessor::Wall* Wall = nullptr;
  float Depth = 0;  // how far it reaches into the room
  RoofSlopeEnd Left, Right;
  RoofSurface Front, Back;
};

}  // namespace tessor
