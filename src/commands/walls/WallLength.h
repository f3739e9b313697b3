#pragma once
#include "model/settings/Settings.h"

// How short a wall may be.
namespace tessor {

// Walls are drawn and typed with Settings::MinimumWallLength at least. One that closes a gap, or that gives way to
// others, may be as short as this: a shorter one is rather an error in measuring.
constexpr Distance ShortestWall = Distance::FromMM(50);

// Rounding may take as much from the length of a slanted wall.
constexpr Distance LengthRounding = Distance::FromMM(0.05f);

// Whether a wall of this length can't be drawn.
inline bool IsTooShort(Distance length) { return length < Settings::MinimumWallLength - LengthRounding; }

}  // namespace tessor
