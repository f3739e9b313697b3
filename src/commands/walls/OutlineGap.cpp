#include "commands/walls/OutlineGap.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "commands/walls/MeantDirections.h"
#include "commands/walls/WallConstraint.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

using OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::GetGap;
using OutlineFit::Sides, OutlineFit::Vector;
using OutlineGap::Ends, OutlineGap::Gap, OutlineGap::GetLargestError;

// Whether the outline is to be closed now, rather than to go on.
bool ClosesRoom(JoinedBy by) { return by == JoinedBy::CloseRoom || by == JoinedBy::CloseRoomSquarely; }

// Whether no wall fits into that length.
bool IsNear(double length) { return WallConstraint::IsTooShort(Distance::FromMM(float(std::abs(length)))); }

// Of parallel sides, the one runs on whose length nobody has told, or else the longer one.
Gap JudgeInLine(const Sides& sides, Ends ends, JoinedBy by) {
  const Vector gap = GetGap(sides), direction = GetDirection(sides[ends.Other].Way);
  const double across = std::abs(Cross(gap, direction)), along = Dot(gap, direction);
  if (!ClosesRoom(by) || across >= std::min(along, GetLargestError(by))) return {.IsWall = true};
  const auto rate = [&](size_t i) { return std::pair(!sides[i].IsTyped, std::abs(sides[i].Way)); };
  return {.Adapted = rate(ends.Brought) < rate(ends.Other) ? ends.Other : ends.Brought, .Growth = along};
}

Gap JudgeAsDrawn(const Sides& sides, Ends ends, JoinedBy by) {
  constexpr double parallel = 0.1;  // the sine of the angle between two sides
  const Vector gap = GetGap(sides);
  if (std::abs(gap) <= SmallestOffset.ToMM()) return {};
  const Vector a = GetDirection(sides[ends.Brought].Way), b = GetDirection(sides[ends.Other].Way);
  if (std::abs(Cross(a, b)) < parallel) return JudgeInLine(sides, ends, by);

  struct End {
    size_t Side;
    double Missing;  // how much longer the side would have to be to end at the corner
  };
  End nearer{ends.Brought, Cross(gap, b) / Cross(a, b)}, farther{ends.Other, Cross(a, gap) / Cross(a, b)};
  if (std::abs(nearer.Missing) > std::abs(farther.Missing)) std::swap(nearer, farther);
  const Gap wall{.IsWall = true}, adapted{.Adapted = farther.Side, .Growth = farther.Missing};
  if (std::abs(nearer.Missing) >= GetLargestError(by)) return wall;
  if (farther.Missing > 0 && !IsNear(farther.Missing) && ClosesRoom(by)) return adapted;
  if (std::abs(farther.Missing) < GetLargestError(by)) return {};
  if (farther.Missing > 0) return wall;
  // One that was just drawn too long is refused, so that its length can be typed again.
  const bool mayBeCut = ClosesRoom(by) || farther.Side == ends.Other;
  const double left = std::abs(sides[farther.Side].Way) + farther.Missing;
  return mayBeCut && left > WallConstraint::ShortestWall.ToMM() ? adapted : wall;
}

// A gap that runs along the sides looks like a wall that is still to be drawn, even if turning sides would close it. It
// does so up to some degrees, which are 23 cm on a wall of 3 m.
bool RunsAlongSides(const Sides& sides) {
  constexpr Angle hardlySlanted = Angle::FromDegrees(4.3f);
  return MeantDirections::GetSlant(GetGap(sides), MeantDirections::GetMainDirection(sides)) <= hardlySlanted;
}

}  // namespace

double OutlineGap::GetLargestError(JoinedBy by) {
  constexpr double unnoticed = 200;  // people would see a larger one in the room on the screen
  const bool isCertain = by == JoinedBy::Pointer || by == JoinedBy::CloseRoomSquarely;
  return (isCertain ? unnoticed : Settings::MinimumWallLength.ToMM()) - Tolerances::Touching;
}

Gap OutlineGap::Judge(const Sides& sides, Ends ends, JoinedBy by) {
  Sides turned = sides;
  MeantDirections::FreeSlantedSides(turned);
  turned = TurnToMeet(turned);
  const bool fitOnceTurned =
      std::abs(GetGap(turned)) < SmallestOffset.ToMM() && MeantDirections::WerePointedOut(sides, turned);
  // A side whose length nobody has told may grow to the corner, but not by another wall that is still to be drawn.
  const double growth = std::abs(turned[ends.Brought].Way) - std::abs(sides[ends.Brought].Way);
  if (fitOnceTurned && !RunsAlongSides(sides) && IsNear(growth)) return {};
  const Gap gap = JudgeAsDrawn(sides, ends, by);
  // No side is cut where turning is enough.
  return fitOnceTurned && gap.Adapted && gap.Growth < 0 ? Gap() : gap;
}

}  // namespace tessor
