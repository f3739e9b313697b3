#pragma once
#include <optional>

#include "commands/walls/OutlineFit.h"

// How the sides of an outline were meant to run. Nobody measures a direction: without right angles people only point it
// out, some degrees beside.
namespace tessor::MeantDirections {

using OutlineFit::Sides, OutlineFit::Vector;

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
