#pragma once
#include <optional>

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

// Whether a wall fits into the gap. If not, it comes from errors in measuring.
bool FitsWall(Vector gap);

// The sides of an open outline as they were meant:
//
//   pointed out ..               was meant to be
//   hardly beside the square     square, if no wall was drawn with right angles
//   in any other direction       the direction in which all lengths fit together, if that is near
//
// If a straight wall would close the outline better, that one is missing, and no side turns. Unless the outline is
// known to be complete, none turns either if several are slanted, since these would always meet, or if none is, since
// one of them could nearly always lean.
Sides Find(const Sides& sides, bool isComplete);

// The sides of a complete outline whose lengths don't fit if it is square: all of them lean a little. Nothing if that
// isn't enough, or if one was drawn with right angles.
std::optional<Sides> FindAskew(Sides sides);

}  // namespace tessor::MeantDirections
