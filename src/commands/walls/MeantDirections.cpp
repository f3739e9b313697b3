#include "commands/walls/MeantDirections.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

using OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::GetGap;
using OutlineFit::Side, OutlineFit::Sides, OutlineFit::Vector;

// A side that is less slanted is square to the others, but for rounding. On a wall of 3 m it is 7 mm.
constexpr Angle Askew = Angle::FromDegrees(0.14f);

// A side that is less slanted may have been meant to be square: few people point a wall out more exactly, and corners
// are seldom cut at so small an angle. On a wall of 3 m it is 64 cm.
constexpr Angle HardlySlanted = Angle::FromDegrees(12);

// A side that is more slanted may have been meant so: attics and bays have such walls. On a wall of 3 m it is 26 cm.
constexpr Angle PlainlySlanted = Angle::FromDegrees(5);

// Whether all sides were drawn without right angles. Then none of them is surely square.
bool AreAllPointedOut(const Sides& sides) {
  return std::ranges::none_of(sides, [](const Side& side) { return side.IsTyped && !side.IsPointedOut; });
}

// The direction to which the sides were meant to be parallel or square: along the window, as most people draw, unless
// the direction of a side fits far better.
Vector GetMeantDirection(const Sides& sides) {
  const auto getMisfit = [&](Vector axis) {
    double misfit = 0;
    for (const Side& side : sides)
      misfit += std::abs(side.Way) * std::min(MeantDirections::GetSlant(side.Way, axis), HardlySlanted).ToRadians();
    return misfit;
  };
  Vector best(1, 0);
  for (const Side& side : sides)
    if (2 * getMisfit(side.Way) < getMisfit(best)) best = side.Way;
  return GetDirection(best);
}

// The way along the axis, or square to it, that is as long and leads nearly there.
Vector MakeSquare(Vector way, Vector axis) {
  const double along = Dot(axis, way), across = Cross(axis, way), length = std::abs(way);
  return std::abs(along) > std::abs(across) ? axis * std::copysign(length, along)
                                            : axis * Vector(0, std::copysign(length, across));
}

Sides MakeSquareBelow(Angle limit, Sides sides, Vector axis) {
  for (Side& side : sides)
    if (side.IsPointedOut && MeantDirections::GetSlant(side.Way, axis) < limit) side.Way = MakeSquare(side.Way, axis);
  return sides;
}

// Whether the slanted sides lead to that gap, or a smaller one, near where they were pointed out.
bool Meet(Sides sides, double gap) {
  constexpr Angle beside = Angle::FromDegrees(4);  // few people are farther off, snapping included
  MeantDirections::FreeSlantedSides(sides);
  const Sides turned = TurnToMeet(sides);
  return std::abs(GetGap(turned)) < gap + Tolerances::Unseen && MeantDirections::GetLargestTurn(sides, turned) < beside;
}

}  // namespace

Angle MeantDirections::GetSlant(Vector a, Vector b) {
  const double sineOfTwice =
      std::abs(2 * Cross(GetDirection(a), GetDirection(b)) * Dot(GetDirection(a), GetDirection(b)));
  return Angle::FromRadians(float(std::asin(std::min(sineOfTwice, 1.0)) / 2));
}

Vector MeantDirections::GetMainDirection(const Sides& sides) {
  const auto rate = [&](const Side& axis) {
    double length = 0;
    for (const Side& side : sides)
      if (GetSlant(side.Way, axis.Way) < Askew) length += std::abs(side.Way);
    return std::pair(length, std::abs(axis.Way));
  };
  return std::ranges::max_element(sides, {}, rate)->Way;
}

bool MeantDirections::IsSquare(const Sides& sides, size_t side) {
  const auto isSquareTo = [&](Vector way) { return GetSlant(sides[side].Way, way) < Askew; };
  const size_t next = (side + 1) % sides.size(), previous = (side + sides.size() - 1) % sides.size();
  return isSquareTo(sides[next].Way) || isSquareTo(sides[previous].Way) || isSquareTo(GetMainDirection(sides));
}

Sides MeantDirections::Straighten(const Sides& sides) {
  if (!AreAllPointedOut(sides)) return sides;
  const Vector axis = GetMeantDirection(sides);
  const Sides slanted = MakeSquareBelow(PlainlySlanted, sides, axis);
  const Sides straight = MakeSquareBelow(HardlySlanted, sides, axis);
  const double asIs = std::abs(GetGap(sides)), asStraight = std::abs(GetGap(straight));
  if (Meet(slanted, std::min(asIs, asStraight))) return slanted;
  return asStraight + Tolerances::Unseen < asIs ? straight : sides;
}

void MeantDirections::FreeSlantedSides(Sides& sides) {
  const bool areSlantedOnPurpose = !AreAllPointedOut(sides);  // right angles were only turned off for them
  const Vector main = GetMainDirection(sides);
  for (Side& side : sides) side.Turns = side.IsPointedOut && (areSlantedOnPurpose || GetSlant(side.Way, main) > Askew);
}

bool MeantDirections::WerePointedOut(const Sides& sides, const Sides& turned) {
  constexpr Angle mostBeside = Angle::FromDegrees(25);  // for a short wall, which is pointed out from nearby
  constexpr double farthestBeside = 450;                // mm, at the end of a long one
  for (size_t i = 0; i < sides.size(); i++) {
    const double length = std::abs(sides[i].Way);
    if (std::abs(GetDirection(turned[i].Way) - GetDirection(sides[i].Way)) * length > farthestBeside) return false;
  }
  return GetLargestTurn(sides, turned) < mostBeside;
}

Angle MeantDirections::GetLargestTurn(const Sides& sides, const Sides& turned) {
  double largest = 0;
  for (size_t i = 0; i < sides.size(); i++)
    largest = std::max(largest, std::abs(std::arg(turned[i].Way / sides[i].Way)));
  return Angle::FromRadians(float(largest));
}

}  // namespace tessor
