#include "commands/walls/OutlineClosing.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "commands/walls/GivingWay.h"
#include "commands/walls/MeantDirections.h"
#include "commands/walls/OutlineFit.h"
#include "commands/walls/WallConstraint.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using GivingWay::FindWaysToClose, GivingWay::GetSides, GivingWay::GetWallsFrom;
using MeantDirections::FitsWall;
using OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::GetGap;
using OutlineFit::Side, OutlineFit::Sides, OutlineFit::Vector;
using Walls = std::vector<Ref<Wall>>;

// The first wall of an open outline.
Ref<Wall> GetFirstWall(Ref<Wall> wall) {
  while (const Ref<Wall> previous = WallExtensions::PreviousWall(*wall)) wall = previous;
  return wall;
}

// The side as it is left if the other one crosses it, or ends on it or up to `beside` from it; nothing if it doesn't.
// The gap is that between their own ends.
std::optional<Side> CutWhereOtherMeets(Side side, Vector other, Vector gap, Distance beside) {
  const Vector direction = GetDirection(side.Way);
  const double partBeyond = -Cross(direction, gap) / Cross(direction, other);
  const Vector meeting = partBeyond > 0 && partBeyond < 1 ? -gap - other * partBeyond : -gap;
  const double excess = Dot(direction, meeting), left = std::abs(side.Way) - excess;
  if (std::abs(Cross(direction, meeting)) > beside.ToMM() || excess <= 0 || left < WallConstraint::ShortestWall.ToMM())
    return {};
  side.Way = direction * left;
  side.HasLength = false;
  return side;
}

// Whether the last side of the outline meets the first one before its end, or the first one the last.
bool IsASideTooLong(const Sides& sides, Distance beside) {
  const Vector gap = GetGap(sides), first = sides.front().Way, last = sides.back().Way;
  return CutWhereOtherMeets(sides.front(), last, gap, beside) || CutWhereOtherMeets(sides.back(), first, gap, beside);
}

WallPlaces MoveAll(const Walls& walls, Distance2 move) {
  return SelectArray(walls, [&](const Ref<Wall>& wall) {
    return WallPlace{wall, wall->StartKnot->Location + move, wall->EndKnot->Location + move};
  });
}

}  // namespace

std::vector<WallPlaces> OutlineClosing::FindPlacesToMeet(const Room& room, const WallKnot1& brought,
                                                         const WallKnot1& other, bool isMeant) {
  const Walls walls = GetWallsFrom(GetFirstWall(brought.Wall));
  if (!std::ranges::count(walls, Ref<Wall>(other.Wall))) {
    const Distance2 gap = other.Location - brought.Location;
    if (!WallConstraint::IsTooShort(other.Location.DistanceTo(brought.Location))) return {};
    return {MoveAll(walls, gap)};
  }
  size_t first = 0, last = walls.size() - 1;  // in the order of drawing
  if (walls[last] != Ref<Wall>(brought.Wall)) std::swap(first, last);
  Sides drawn = GetSides(walls);
  drawn[last].HasLength = drawn[last].IsTyped;  // else it ends where people see the other end
  // Nobody measures exactly from which wall to which. But a partition may still come as close to another wall as that.
  const Distance beside = isMeant ? Settings::MinimumWallLength : Distance::FromMM(50);
  // Sides that cross leave no room for another one.
  const bool isComplete = isMeant || IsASideTooLong(drawn, beside), isTold = drawn[last].IsTyped || isMeant;
  const Sides asMeant = isTold || !FitsWall(GetGap(drawn)) ? MeantDirections::Find(drawn, isComplete) : drawn;
  Sides sides = asMeant;
  if (const Vector gap = GetGap(sides); FitsWall(gap)) {
    // They may still cross in the directions that they were meant to have.
    const auto askew = IsASideTooLong(sides, beside) ? MeantDirections::FindAskew(drawn) : std::nullopt;
    const auto cut = CutWhereOtherMeets(sides[first], sides[last].Way, gap, beside);
    if (askew)
      sides = *askew;
    else if (cut)
      sides[first] = *cut;
    if (FitsWall(GetGap(sides))) return {};
  }
  // A clicked wall takes the way that is left, unless another one was drawn with right angles.
  const bool areOthersPointedOut = std::ranges::count(sides, false, &Side::IsPointedOut) <= 1;
  if (!sides[last].HasLength && areOthersPointedOut) sides[last].IsPointedOut = true;
  return FindWaysToClose(room, walls, sides, asMeant);
}

WallPlaces OutlineClosing::FindPlacesForLastWall(const Room& room, const WallKnot1& end, bool hasRightAngles) {
  const Walls walls = GetWallsFrom(GetFirstWall(end.Wall));
  Sides sides = MeantDirections::Find(GetSides(walls), true);
  Vector last = GetGap(sides), direction = GetDirection(OutlineFit::GetMainDirection(sides));
  if (std::abs(Dot(last, direction)) < std::abs(Cross(last, direction))) direction *= Vector(0, 1);
  if (hasRightAngles && !FitsWall(Cross(last, direction))) last = direction * Dot(last, direction);
  sides.push_back({.Way = last, .HasLength = false});
  sides = MeantDirections::Find(sides, true);
  const std::vector<WallPlaces> ways = FindWaysToClose(room, walls, sides, sides);
  return ways.empty() ? WallPlaces() : ways.front();
}

}  // namespace tessor
