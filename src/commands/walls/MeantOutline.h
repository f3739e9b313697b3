#pragma once
#include <vector>

#include "commands/walls/OutlineFit.h"

// What an open outline was meant to be. Lengths are read wrong, directions are only pointed out, and walls are still
// missing: several of these always explain a gap. One sum of prices tells which explanation is the best, and its price
// list stands in the source file.
namespace tessor::MeantOutline {

// Few people point a square wall out farther beside its direction. On a wall of 3 m it is 31 cm.
constexpr Angle LargestMiss = Angle::FromDegrees(6);

// A side as it was drawn.
struct DrawnSide {
  OutlineFit::Vector Way;
  bool IsTyped = true;        // the user has told its length; else its end was clicked
  bool IsPointedOut = false;  // it was drawn without right angles, and nobody measures a direction
  bool IsRest = false;        // it only filled what the others left: a button drew it when the room was closed
  bool IsCorrected = false;   // its length was measured again
};

struct Explanation {
  OutlineFit::Sides Sides;         // closed; one more than were drawn if a wall is missing, which comes last
  std::vector<double> Turns = {};  // the angle by which each side turns so that the outline closes
  size_t Fixed = 0;                // the start of this side stays where it is
  double Price = 0;
  bool IsWallMissing = false, IsMissingSlanted = false;
  size_t Mistakes = 0;  // how many lengths and directions change by more than errors in measuring
};

// All explanations of the sides in their order along the outline, the cheapest first. Drawing began with the first of
// them or, if it `beganAtEnd`, with the last. With `hasRightAngles`, a missing wall is hardly slanted.
std::vector<Explanation> Explain(const std::vector<DrawnSide>& drawn, bool beganAtEnd, bool hasRightAngles = true);

// What it costs to assume that more walls are to be drawn. While that is cheaper, the outline stays open.
double GetPriceToGoOn(const std::vector<DrawnSide>& drawn, bool beganAtEnd);

// What it costs to assume that two straight walls are missing.
double GetPriceOfTwoWalls(const std::vector<DrawnSide>& drawn);

// Whether two straight walls can be missing up to the start of the first side or, if they are drawn `towardsEnd`, up to
// the end of the last one. The second one must not run back over the wall there.
bool CanMissTwoWalls(const std::vector<DrawnSide>& drawn, bool towardsEnd);

}  // namespace tessor::MeantOutline
