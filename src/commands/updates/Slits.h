#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

// A flat side of something solid. The normal of its plane points away from the solid.
struct SolidSide {
  Area Outline;
  CoordinateSpace2d Plane;
};

// A space between two sides that face each other, which is too narrow for a tile and a hand. People correct walls by a
// few centimetres, and what stands at them stays where it is.
struct Slit {
  SolidSide Start;           // the part of the one side at which the slit lies
  CoordinateSpace2d Behind;  // the plane of the other side

  // How far it is from a point of Start to the other side, in mm.
  float GetWidth(Float2 point) const;
  float GetGreatestWidth() const;
  // The open ends of the slit, as if it were solid.
  std::vector<SolidSide> GetMouths() const;
};

// The slits between two sides. What is wider than deep is none, such as the space between a corner and a flat pilaster:
// all of that can be tiled.
std::vector<Slit> FindSlits(const SolidSide& side, const SolidSide& other);

// No slit is wider (mm). It is less than 60, since rounding would decide about a measure that people type.
constexpr float WidestSlit = 59.9f;

}  // namespace tessor
