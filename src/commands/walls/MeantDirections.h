#pragma once
#include "commands/walls/OutlineFit.h"
#include "math/vectors/Angle.h"

// How the sides of an outline were meant to run. Nobody measures a direction: without right angles people only point it
// out, some degrees beside.
namespace tessor::MeantDirections {

using OutlineFit::Sides, OutlineFit::Vector;

// By how much the two are from being parallel or square to each other, up to 45°.
Angle GetSlant(Vector a, Vector b);

// The direction of the sides to which most of the outline is parallel or square. The longest side may be a slanted one.
Vector GetMainDirection(const Sides& sides);

// Whether the side is parallel or square to most of the outline, or to a side next to it.
bool IsSquare(const Sides& sides, size_t side);

// The sides of an open outline as they were meant. Those that were pointed out a little beside the square are square,
// unless they meet as well near where they were pointed out: then the room is really slanted.
Sides Straighten(const Sides& sides);

// Lets those sides turn whose direction was only pointed out. If all were, the square ones stay.
void FreeSlantedSides(Sides& sides);

// Whether somebody who meant the sides as they have turned can have pointed them out as they were. Beyond these limits,
// a wall of another direction was meant.
bool WerePointedOut(const Sides& sides, const Sides& turned);

// How far a side has turned, at most.
Angle GetLargestTurn(const Sides& sides, const Sides& turned);

}  // namespace tessor::MeantDirections
