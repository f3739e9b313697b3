#include "commands/walls/GivingWay.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OutlineFit.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using namespace OutlineFit;
using Walls = std::vector<Ref<Wall>>;
using Indices = std::vector<size_t>;

// The first wall of an open outline.
Ref<Wall> GetFirstWall(Ref<Wall> wall) {
  while (const Ref<Wall> previous = WallExtensions::PreviousWall(*wall)) wall = previous;
  return wall;
}

Vector ToVector(Distance2 place) { return {place.X.ToMM(), place.Y.ToMM()}; }
Vector GetWay(const Wall& wall) { return ToVector(wall.EndKnot->Location) - ToVector(wall.StartKnot->Location); }
bool IsAlong(Vector a, Vector b, double tolerance) { return std::abs(Cross(a, GetDirection(b))) <= tolerance; }

// How far the two are from being parallel or square to each other: from 0 to 1, which is 45°.
double GetSlant(Vector a, Vector b) {
  return std::abs(2 * Cross(GetDirection(a), GetDirection(b)) * Dot(GetDirection(a), GetDirection(b)));
}

// A wall that is less slanted was meant to be straight, by somebody who drew without right angles.
constexpr double Slanted = 0.15;

Vector GetLongest(const Sides& sides) {
  return std::ranges::max_element(sides, {}, [](const Side& side) { return std::abs(side.Way); })->Way;
}

// Walls turn that were drawn without right angles. If all were, only the slanted ones do.
void SetEase(Sides& sides, const Walls& walls) {
  const auto isTyped = [](const Ref<Wall>& wall, bool mayTurn) {
    const auto measure = GivingWay::FindMeasure(*wall);
    return measure && measure->IsTyped && measure->MayTurn == mayTurn;
  };
  const bool isAnySquare = std::ranges::any_of(walls, [&](const Ref<Wall>& wall) { return isTyped(wall, false); });
  const Vector longest = GetLongest(sides);
  for (size_t i = 0; i < walls.size(); i++)
    if (isTyped(walls[i], true) && (isAnySquare || GetSlant(sides[i].Way, longest) > Slanted)) sides[i].Ease = 1;
}

// The places of the walls if they run along these sides, which close the outline. The start of the wall `fixed` stays,
// and so does each corner that only rounding would move.
WallPlaces PlaceWalls(const Walls& walls, const Sides& sides, size_t fixed) {
  std::vector<Vector> starts(sides.size(), ToVector(walls[fixed]->StartKnot->Location));
  for (size_t i = 1; i < sides.size(); i++) {
    const size_t side = (fixed + i) % sides.size(), previous = (fixed + i - 1) % sides.size();
    starts[side] = starts[previous] + sides[previous].Way;
  }
  const auto place = [](Vector corner, Distance2 present) {
    const Distance2 next = Distance2::FromMM(float(corner.real()), float(corner.imag()));
    return next.EpsilonEquals(present, Distance::FromMM(Tolerances::Rounding)) ? present : next;
  };
  WallPlaces places;
  for (size_t i = 0; i < walls.size(); i++)
    places.push_back({walls[i], place(starts[i], walls[i]->StartKnot->Location),
                      place(starts[(i + 1) % sides.size()], walls[i]->EndKnot->Location)});
  return places;
}

double GetGrowth(const Side& before, const Side& after) { return std::abs(after.Way) - std::abs(before.Way); }

// Whether no wall fits into that length.
bool IsNear(double length) { return WallConstraint::IsTooShort(Distance::FromMM(float(std::abs(length)))); }

// A gap that is too small for a drawn wall comes from errors in measuring, unless that wall would stand square to both
// its neighbours, which run the same way: then it may be a real offset. So the first wall and the last one are meant to
// meet if they nearly do, or if the last one ends on the first.
bool NearlyMeet(const Sides& sides) {
  const Vector gap = GetGap(sides);
  const double reach = Settings::MinimumWallLength.ToMM(), nearby = SmallestOffset.ToMM();
  if (std::abs(gap) <= nearby) return true;
  Sides met = sides;
  if (!StretchToMeet(met, {sides.size() - 1, 0}))
    return std::abs(gap) < reach && IsAlong(gap, sides.back().Way, nearby);
  return IsNear(GetGrowth(sides.back(), met.back())) &&
         GetGrowth(sides.front(), met.front()) < Settings::MinimumWallLength.ToMM();
}

// Whether the last wall ends on the first one, which then has to be cut there.
bool EndsOnFirst(const Sides& sides) {
  Sides met = sides;
  return StretchToMeet(met, {sides.size() - 1, 0}) && IsNear(GetGrowth(sides.back(), met.back())) &&
         GetGrowth(sides.front(), met.front()) < -Settings::MinimumWallLength.ToMM();
}

// Whether all sides have nearly kept their directions.
bool HaveTurnedLittle(const Sides& sides, const Sides& turned, Angle most) {
  for (size_t i = 0; i < sides.size(); i++)
    if (Dot(GetDirection(sides[i].Way), GetDirection(turned[i].Way)) < std::cos(most.ToRadians())) return false;
  return true;
}

// Slanted walls may have been pointed out some degrees beside their direction, which makes a larger gap. It counts as
// such if they can close it, and if it doesn't look like a wall that is still to be drawn.
bool NearlyMeetOnceTurned(const Sides& sides, const Sides& turned) {
  constexpr double remaining = 10;
  return std::abs(GetGap(turned)) < remaining && GetSlant(GetGap(sides), GetLongest(sides)) > Slanted &&
         IsNear(GetGrowth(sides.back(), turned.back())) && HaveTurnedLittle(sides, turned, Angle::FromDegrees(25));
}

// The candidates, from those that have to give way first to all. The indices are those of `walls`, of which the first
// one is corrected. A wall gives way first that has done so before, and last one that was corrected itself.
std::vector<Indices> GetCandidates(const Walls& walls) {
  const auto getTrust = [](const Wall& wall) {
    const auto measure = GivingWay::FindMeasure(wall);
    return measure && measure->HasGivenWay ? 0 : measure && measure->IsCorrected ? 2 : 1;
  };
  std::vector<Indices> all;
  Indices candidates;
  for (const int trust : {0, 1, 2}) {
    for (size_t i = 1; i < walls.size(); i++)
      if (getTrust(*walls[i]) == trust) candidates.push_back(i);
    all.push_back(candidates);
  }
  return all;
}

// The rest of an open outline moves along, so that only this wall changes.
WallPlaces MoveRestAlong(const Walls& walls, Distance length) {
  const Distance2 newEnd = WallExtensions::EndKnotLocationForLength(*walls.front(), length);
  const Distance2 move = newEnd - walls.front()->EndKnot->Location;
  WallPlaces places{{walls.front(), walls.front()->StartKnot->Location, newEnd}};
  for (size_t i = 1; i < walls.size(); i++)
    places.push_back({walls[i], places.back().End, walls[i]->EndKnot->Location + move});
  return places;
}

}  // namespace

std::vector<Ref<Wall>> GivingWay::GetWallsFrom(const Ref<Wall>& first) {
  Walls walls{first};
  while (const Ref<Wall> next = WallExtensions::NextWall(*walls.back())) {
    if (next == first) break;
    walls.push_back(next);
  }
  return walls;
}

std::optional<WallMeasure> GivingWay::FindMeasure(const Wall& wall) {
  const bool isValid = wall.Measure && wall.Measure->Present.EpsilonEquals(WallExtensions::Length(wall),
                                                                           Distance::FromMM(Tolerances::Touching));
  return isValid ? wall.Measure : std::nullopt;
}

std::vector<WallPlaces> GivingWay::FindPlacesToMeet(const WallKnot1& brought, const WallKnot1& other, bool isMeant) {
  const Walls walls = GetWallsFrom(GetFirstWall(brought.Wall));
  if (!std::ranges::count(walls, Ref<Wall>(other.Wall))) {
    const Distance2 gap = other.Location - brought.Location;
    if (!isMeant && gap.ToMM().Length() > SmallestOffset.ToMM()) return {};
    return {SelectArray(walls, [&](const Ref<Wall>& wall) {
      return WallPlace{wall, wall->StartKnot->Location + gap, wall->EndKnot->Location + gap};
    })};
  }
  Sides sides = SelectArray(walls, [](const Ref<Wall>& wall) { return Side{GetWay(*wall)}; });
  SetEase(sides, walls);
  sides[IndexOf(walls, Ref<Wall>(brought.Wall))].HasLength = FindMeasure(*Ref<Wall>(brought.Wall)).has_value();
  sides.front().HasLength &= !EndsOnFirst(sides);
  Sides turned = sides;
  TurnToMeet(turned);
  if (!isMeant && !NearlyMeet(sides) && !NearlyMeetOnceTurned(sides, turned)) return {};

  Indices all(walls.size() - 1);
  std::iota(all.begin(), all.end(), 0);
  all.insert(all.begin(), walls.size() - 1);
  std::vector<WallPlaces> ways;
  for (const Indices& candidates : {Indices{walls.size() - 1, 0}, all})
    if (Sides met = turned; StretchToMeet(met, candidates)) ways.push_back(PlaceWalls(walls, met, 1));
  return ways;
}

bool GivingWay::WouldGoOnInLine(const WallKnot1& start, const WallKnot1& end) {
  const Ref<Wall> first = end.Wall, last = start.Wall;
  const Vector gap = ToVector(end.Location) - ToVector(start.Location);
  const double nearby = Settings::MinimumWallLength.ToMM();
  return IsAlong(gap, GetWay(*first), nearby) != IsAlong(gap, GetWay(*last), nearby);
}

WallPlaces GivingWay::FindPlacesForSquareWall(const WallKnot1& end) {
  const Walls walls = GetWallsFrom(GetFirstWall(end.Wall));
  Sides sides = SelectArray(walls, [](const Ref<Wall>& wall) { return Side{GetWay(*wall)}; });
  const Vector gap = GetGap(sides);
  Vector direction = GetDirection(GetLongest(sides));
  if (std::abs(Dot(gap, direction)) < std::abs(Cross(gap, direction))) direction *= Vector(0, 1);
  if (!WallConstraint::IsTooShort(Distance::FromMM(float(std::abs(Cross(gap, direction)))))) return {};

  SetEase(sides, walls);
  const size_t last = walls.size() - 1, added = walls.size();
  const bool isFirstLonger = std::abs(sides.front().Way) >= std::abs(sides.back().Way);
  sides.push_back({.Way = direction * Dot(gap, direction), .HasLength = false});
  TurnToMeet(sides);
  const Indices candidates = isFirstLonger ? Indices{added, 0, last} : Indices{added, last, 0};
  return StretchToMeet(sides, candidates) ? PlaceWalls(walls, sides, 1) : WallPlaces();
}

std::vector<WallPlaces> GivingWay::FindPlacesForLength(const Ref<Wall>& wall, Distance length) {
  const Walls walls = GetWallsFrom(wall);
  if (!WallExtensions::PreviousWall(*wall) || WallExtensions::NextWall(*walls.back()) != wall)
    return {MoveRestAlong(walls, length)};

  Sides sides = SelectArray(walls, [](const Ref<Wall>& each) {
    const auto measure = FindMeasure(*each);
    return Side{measure ? GetDirection(GetWay(*each)) * double(measure->Length.ToMM()) : GetWay(*each)};
  });
  sides.front().Way = GetDirection(sides.front().Way) * double(length.ToMM());
  SetEase(sides, walls);

  // Slanted walls turn only if all measures fit together then.
  constexpr double negligible = 5;
  Sides turned = sides;
  TurnToMeet(turned);
  if (std::abs(GetGap(turned)) < negligible && HaveTurnedLittle(sides, turned, Angle::FromDegrees(15))) sides = turned;

  std::vector<WallPlaces> ways;
  for (const Indices& candidates : GetCandidates(walls))
    if (Sides met = sides; StretchToMeet(met, candidates)) ways.push_back(PlaceWalls(walls, met, 0));
  return ways;
}

Ref<CommandBase> GivingWay::MakeFittingCommand(Room& room, const WallPlaces& places) {
  const Ref<CompositeCommand> fitting = New<CompositeCommand>();
  fitting->Add(MakeMoveCommand(room, places));
  const bool isClosed = RoomExtensions::IsClosed(room);  // before that, a length that nobody typed wasn't meant exactly
  for (const auto& [wall, start, end] : places) {
    std::optional<WallMeasure> measure = FindMeasure(*wall);
    const Distance before = WallExtensions::Length(*wall), after = start.DistanceTo(end);
    if (!measure && isClosed) measure = {.Length = before, .Present = after, .IsTyped = false};
    if (measure) {
      measure->Present = after;
      measure->HasGivenWay |= !measure->Present.EpsilonEquals(measure->Length, Distance::FromMM(Tolerances::Unseen));
    }
    fitting->Add(New<SetWallMeasureCommand>(wall, measure));
  }
  return fitting;
}

}  // namespace tessor
