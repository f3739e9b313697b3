#include "commands/walls/MeantDirections.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "commands/walls/WallConstraint.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

using OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::GetGap;
using OutlineFit::Side, OutlineFit::Sides, OutlineFit::Vector;

// Few people point a wall out farther beside its direction. On a wall of 3 m it is 31 cm.
constexpr Angle LargestMiss = Angle::FromDegrees(6);

// Nobody points a side out farther beside its direction, even a short one, which is pointed out from nearby.
constexpr double MostBeside = Angle::FromDegrees(25).ToRadians();

// Whether all sides were drawn without right angles. Then none of them is surely square.
bool AreAllPointedOut(const Sides& sides) {
  return std::ranges::none_of(sides, [](const Side& side) { return side.IsTyped && !side.IsPointedOut; });
}

// The direction to which most of the outline was meant to be parallel or square: along the window, as people draw,
// unless more fits that of a side.
Vector GetMeantDirection(const Sides& sides) {
  const auto rate = [&](Vector axis) {
    double length = 0;
    for (const Side& side : sides)
      if (OutlineFit::GetSlant(side.Way, axis) < LargestMiss) length += std::abs(side.Way);
    return length;
  };
  Vector best(1, 0);
  for (const Side& side : sides)
    if (rate(side.Way) > rate(best)) best = side.Way;
  return GetDirection(best);
}

// The way along the axis, or square to it, that is as long and leads nearly there.
Vector MakeSquare(Vector way, Vector axis) {
  const double along = Dot(axis, way), across = Cross(axis, way), length = std::abs(way);
  return std::abs(along) > std::abs(across) ? axis * std::copysign(length, along)
                                            : axis * Vector(0, std::copysign(length, across));
}

Sides Straighten(Sides sides) {
  if (!AreAllPointedOut(sides)) return sides;
  const Vector axis = GetMeantDirection(sides);
  for (Side& side : sides)
    if (side.IsPointedOut && OutlineFit::GetSlant(side.Way, axis) < LargestMiss) side.Way = MakeSquare(side.Way, axis);
  return sides;
}

// Lets those sides turn whose direction was only pointed out. If all were, the square ones stay. Returns how many turn.
int FreeSlantedSides(Sides& sides) {
  const bool areSlantedOnPurpose = !AreAllPointedOut(sides);  // right angles were only turned off for them
  const Vector main = OutlineFit::GetMainDirection(sides);
  int count = 0;
  for (Side& side : sides) {
    side.Turns = side.IsPointedOut && (areSlantedOnPurpose || OutlineFit::GetSlant(side.Way, main) > OutlineFit::Askew);
    count += side.Turns;
  }
  return count;
}

double GetTurn(const Side& before, const Side& after) { return std::arg(after.Way / before.Way); }

// Whether somebody who meant the sides as they have turned can have pointed them out as they were.
bool WerePointedOut(const Sides& sides, const Sides& turned) {
  constexpr double farthestBeside = 850;  // mm, at the end of a long side
  for (size_t i = 0; i < sides.size(); i++) {
    const double turn = std::abs(GetTurn(sides[i], turned[i]));
    if (turn > MostBeside || turn * std::abs(sides[i].Way) > farthestBeside) return false;
  }
  return true;
}

// The sides turned until they meet, if people can have meant that and it leaves less than `gap`. Else as they are.
Sides TurnIfNearer(const Sides& sides, double gap) {
  const Sides turned = TurnToMeet(sides);
  return WerePointedOut(sides, turned) && std::abs(GetGap(turned)) < gap ? turned : sides;
}

// How far the gap is from being straight, and so from one that a square wall closes.
double GetOffset(const Sides& sides) {
  const Vector gap = GetGap(sides), axis = GetDirection(OutlineFit::GetMainDirection(sides));
  return std::min(std::abs(Dot(gap, axis)), std::abs(Cross(gap, axis)));
}

// The sides if one that was pointed out takes the whole way that the others leave for it; nothing if the length of each
// is wrong for that by `least` or more.
std::optional<Sides> LeanToMeet(const Sides& sides, double least) {
  const Vector gap = GetGap(sides);
  std::optional<Sides> best;
  for (size_t i = 0; i < sides.size(); i++) {
    const double misfit = std::abs(std::abs(sides[i].Way + gap) - std::abs(sides[i].Way));
    if (!sides[i].IsPointedOut || misfit >= least) continue;
    Sides leaning = sides;
    leaning[i].Way += gap;
    if (WerePointedOut(sides, leaning)) best = leaning, least = misfit;
  }
  return best;
}

}  // namespace

bool MeantDirections::FitsWall(Vector gap) {
  return !WallConstraint::IsTooShort(Distance::FromMM(float(std::abs(gap))));
}

Sides MeantDirections::Find(const Sides& pointedOut, bool isComplete) {
  constexpr double unread = 5;  // mm; nobody reads a tape more exactly
  Sides sides = Straighten(pointedOut);
  const int slanted = FreeSlantedSides(sides);
  const Vector gap = GetGap(sides);
  if (!FitsWall(gap)) return TurnIfNearer(sides, std::abs(gap));
  if (!FitsWall(GetGap(pointedOut))) return pointedOut;
  if (std::ranges::any_of(sides, [](const Side& side) { return side.HasLength && !side.IsTyped; })) return sides;

  const auto free = slanted + std::ranges::count(sides, false, &Side::HasLength);
  if (!isComplete && free != 1) return sides;
  if (free > 1) return TurnIfNearer(sides, std::abs(gap));  // they always meet, so how well they fit tells nothing

  // A side that was slanted on purpose leans in a complete outline, be the gap as straight as it may.
  const bool mustLean = isComplete && !AreAllPointedOut(sides);
  const double offset = GetOffset(sides);
  if (const auto leaning = LeanToMeet(sides, mustLean ? unread : std::min(unread, offset))) return *leaning;
  return TurnIfNearer(sides, offset);
}

std::optional<Sides> MeantDirections::FindAskew(Sides sides) {
  if (!std::ranges::all_of(sides, &Side::IsPointedOut)) return {};
  for (Side& side : sides) side.Turns = true;
  const Sides turned = TurnToMeet(sides);
  std::vector<double> turns;
  for (size_t i = 0; i < sides.size(); i++) turns.push_back(GetTurn(sides[i], turned[i]));
  // Nobody who means two sides to lean farther from each other points them out like that.
  const auto [least, most] = std::ranges::minmax(turns);
  const bool canBeMeant = most - least <= LargestMiss.ToRadians() && !FitsWall(GetGap(turned));
  return canBeMeant ? std::optional(turned) : std::nullopt;
}

}  // namespace tessor
