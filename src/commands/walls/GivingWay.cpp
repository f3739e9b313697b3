#include "commands/walls/GivingWay.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OutlineFit.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "commands/walls/WhoPays.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::GetGap;
using OutlineFit::Side, OutlineFit::Sides, OutlineFit::Vector;
using OutlineFit::TurnToMeet;
using Walls = std::vector<Ref<Wall>>;

// The first wall of an open outline.
Ref<Wall> GetFirstWall(Ref<Wall> wall) {
  while (const Ref<Wall> previous = WallExtensions::PreviousWall(*wall)) wall = previous;
  return wall;
}

Vector ToVector(Distance2 place) { return {place.X.ToMM(), place.Y.ToMM()}; }
Vector GetWay(const Wall& wall) { return ToVector(wall.EndKnot->Location) - ToVector(wall.StartKnot->Location); }
Sides GetSides(const Walls& walls) {
  return SelectArray(walls, [](const Ref<Wall>& wall) { return Side{GetWay(*wall)}; });
}
bool IsAlong(Vector a, Vector b, double tolerance) { return std::abs(Cross(a, GetDirection(b))) <= tolerance; }

// By how much the two are from being parallel or square to each other, up to 45°.
Angle GetSlant(Vector a, Vector b) {
  const double sineOfTwice =
      std::abs(2 * Cross(GetDirection(a), GetDirection(b)) * Dot(GetDirection(a), GetDirection(b)));
  return Angle::FromRadians(float(std::asin(std::min(sineOfTwice, 1.0)) / 2));
}

// A wall that is less slanted was meant to be straight, by somebody who drew without right angles. On a wall of 3 m it
// is 23 cm: old walls lean by less, and nobody points more exactly.
constexpr Angle Slanted = Angle::FromDegrees(4.3f);

// A wall that is less slanted is square to the others, but for rounding. On a wall of 3 m it is 7 mm.
constexpr Angle Askew = Angle::FromDegrees(0.14f);

// The largest error in measuring that people don't notice as they see the room, in mm.
constexpr double LargestError = 200;

// The direction of the walls to which most of the outline is parallel or square. The longest wall may be a slanted one.
Vector GetMainDirection(const Sides& sides) {
  const auto rate = [&](const Side& axis) {
    double length = 0;
    for (const Side& side : sides)
      if (GetSlant(side.Way, axis.Way) < Askew) length += std::abs(side.Way);
    return std::pair(length, std::abs(axis.Way));
  };
  return std::ranges::max_element(sides, {}, rate)->Way;
}

bool IsTyped(const Ref<Wall>& wall) {
  const auto measure = GivingWay::FindMeasure(*wall);
  return measure && measure->IsTyped;
}

// Walls turn that were drawn without right angles. If all were, only those do that are slanted by more than `least`.
void FreeDirections(Sides& sides, const Walls& walls, Angle least) {
  const bool isAnySquare =
      std::ranges::any_of(walls, [](const Ref<Wall>& wall) { return IsTyped(wall) && !wall->Measure->MayTurn; });
  const Vector main = GetMainDirection(sides);
  for (size_t i = 0; i < walls.size(); i++)
    if (IsTyped(walls[i]) && walls[i]->Measure->MayTurn && (isAnySquare || GetSlant(sides[i].Way, main) > least))
      sides[i].Ease = 1;
}

// The places of the walls if they run along these sides, which close the outline. A side beyond the walls is one to be
// added. The start of the side `fixed` stays, and so does each corner that only rounding would move.
WallPlaces PlaceWalls(const Walls& walls, const Sides& sides, size_t fixed) {
  const auto& stays = fixed < walls.size() ? walls[fixed]->StartKnot : walls.back()->EndKnot;
  std::vector<Vector> starts(sides.size(), ToVector(stays->Location));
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

// Whether the outline is to be closed now, rather than to go on.
bool ClosesRoom(JoinedBy by) { return by == JoinedBy::CloseRoom || by == JoinedBy::CloseRoomSquarely; }

double GetGrowth(const Side& before, const Side& after) { return std::abs(after.Way) - std::abs(before.Way); }

// Whether no wall fits into that length.
bool IsNear(double length) { return WallConstraint::IsTooShort(Distance::FromMM(float(std::abs(length)))); }

// The walls at the two open ends: the one that was just brought to its place, and the other one.
struct Ends {
  size_t Brought, Other;
};

// Whether no side has turned by more than that.
bool HaveTurnedLittle(const Sides& sides, const Sides& turned, Angle most) {
  for (size_t i = 0; i < sides.size(); i++)
    if (Dot(GetDirection(sides[i].Way), GetDirection(turned[i].Way)) < std::cos(most.ToRadians())) return false;
  return true;
}

// Turns walls so that one of unknown length can close the outline. They stay if one would turn much further than it can
// have been pointed out wrongly: one that is hardly slanted does so to make up for a small error in measuring.
Sides TurnToLetClose(const Sides& sides, size_t unknown) {
  const double error = std::abs(Cross(GetGap(sides), GetDirection(sides[unknown].Way)));
  const double most = std::max(LargestError, 2 * error);
  const Sides turned = TurnToMeet(sides);
  for (size_t i = 0; i < sides.size(); i++) {
    const Vector way = sides[i].Way;
    if (std::abs(GetDirection(turned[i].Way) * std::abs(way) - way) > most) return sides;
  }
  return turned;
}

// Slanted walls were pointed out some degrees beside their direction, and `turned` closes the gap that this has made.
bool FitOnceTurned(const Sides& sides, const Sides& turned) {
  constexpr double negligible = 10;                         // mm: each length is read to some mm
  constexpr Angle wronglyPointed = Angle::FromDegrees(25);  // beyond that, a wall of another direction was meant
  return std::abs(GetGap(turned)) < negligible && HaveTurnedLittle(sides, turned, wronglyPointed);
}

// How large an error in measuring may be, in mm. No wall fits into it, unless the user has said that the ends meet.
double GetLargestError(JoinedBy by) {
  const bool isCertain = by == JoinedBy::Pointer || by == JoinedBy::CloseRoomSquarely;
  return (isCertain ? LargestError : Settings::MinimumWallLength.ToMM()) - Tolerances::Touching;
}

// What the gap between two open ends is. The walls there run along two lines, which cross at a corner.
//
//   one wall ends ..   the other one ..      the gap is
//   at the corner      ends there, too       an error
//   at the corner      is longer             an error: the longer wall is cut at the corner
//   at the corner      is shorter            a wall that runs on to the corner, if the room is to be closed
//   elsewhere          ends elsewhere, too   a wall that is still to be drawn
//
// "At the corner" allows for an error in measuring. Parallel walls have no corner: if they are in line, one runs on to
// the other.
struct Gap {
  bool IsWall = false;
  std::optional<size_t> Adapted = {};  // the wall that is cut or runs on
  double Growth = 0;                   // of that wall, in mm
};

Gap JudgeGapInLine(const Sides& sides, const Walls& walls, Ends ends, JoinedBy by) {
  const Vector gap = GetGap(sides), direction = GetDirection(sides[ends.Other].Way);
  const double across = std::abs(Cross(gap, direction)), along = Dot(gap, direction);
  if (!ClosesRoom(by) || across >= std::min(along, GetLargestError(by))) return {.IsWall = true};
  const auto rate = [&](size_t i) { return std::pair(!IsTyped(walls[i]), std::abs(sides[i].Way)); };
  return {.Adapted = rate(ends.Brought) < rate(ends.Other) ? ends.Other : ends.Brought, .Growth = along};
}

Gap JudgeGap(const Sides& sides, const Walls& walls, Ends ends, JoinedBy by) {
  constexpr double parallel = 0.1;  // the sine of the angle between two walls
  const Vector gap = GetGap(sides);
  if (std::abs(gap) <= SmallestOffset.ToMM()) return {};
  const Vector a = GetDirection(sides[ends.Brought].Way), b = GetDirection(sides[ends.Other].Way);
  if (std::abs(Cross(a, b)) < parallel) return JudgeGapInLine(sides, walls, ends, by);

  struct End {
    size_t Wall;
    double Missing;  // how much longer the wall would have to be to end at the corner
  };
  End nearer{ends.Brought, Cross(gap, b) / Cross(a, b)}, farther{ends.Other, Cross(a, gap) / Cross(a, b)};
  if (std::abs(nearer.Missing) > std::abs(farther.Missing)) std::swap(nearer, farther);
  const Gap wall{.IsWall = true}, adapted{.Adapted = farther.Wall, .Growth = farther.Missing};
  if (std::abs(nearer.Missing) >= GetLargestError(by)) return wall;
  if (farther.Missing > 0 && !IsNear(farther.Missing) && ClosesRoom(by)) return adapted;
  if (std::abs(farther.Missing) < GetLargestError(by)) return {};
  if (farther.Missing > 0) return wall;
  // One that was just drawn too long is refused, so that its length can be typed again.
  const bool mayBeCut = ClosesRoom(by) || farther.Wall == ends.Other;
  return mayBeCut && std::abs(sides[farther.Wall].Way) + farther.Missing > SmallestOffset.ToMM() ? adapted : wall;
}

// A gap that runs along the walls looks like one that is still to be drawn, even if turning walls would close it.
bool NearlyMeetOnceTurned(const Sides& sides, const Sides& turned, Ends ends) {
  return FitOnceTurned(sides, turned) && GetSlant(GetGap(sides), GetMainDirection(sides)) > Slanted &&
         IsNear(GetGrowth(sides[ends.Brought], turned[ends.Brought]));
}

// Whether the side is parallel or square to most of the outline, or to a side next to it.
bool IsSquare(const Sides& sides, size_t side) {
  const size_t next = (side + 1) % sides.size(), previous = (side + sides.size() - 1) % sides.size();
  return std::ranges::any_of(std::array{GetMainDirection(sides), sides[next].Way, sides[previous].Way},
                             [&](Vector way) { return GetSlant(sides[side].Way, way) < Askew; });
}

// The walls of a closed room when the length of the first one is corrected. With right angles, those that are square
// stay so, unless they only became square as they gave way. It doesn't matter which lengths were typed and which
// clicked: else the result would depend on the wall at which drawing began.
std::vector<WhoPays::Payer> GetPayers(const Room& room, const Walls& walls, bool hasRightAngles) {
  const Sides sides = GetSides(walls);
  Sides asMeasured = sides;
  std::vector<WhoPays::Payer> payers;
  for (size_t i = 0; i < walls.size(); i++) {
    const Distance length = WallExtensions::Length(*walls[i]);
    const WallMeasure measure =
        GivingWay::FindMeasure(*walls[i]).value_or(WallMeasure{.Length = length, .Present = length});
    const bool hasPaid = measure.Previous > Distance::Zero;
    payers.push_back({.Before = sides[i].Way,
                      .Way = sides[i].Way,
                      .Length = measure.Length.ToMM(),
                      .Previous = (hasPaid ? measure.Previous : measure.Length).ToMM(),
                      .Turned = measure.Turned.ToRadians(),
                      .Follows = !hasRightAngles && (i == 1 || i + 1 == walls.size()),
                      .IsCorrected = measure.IsCorrected,
                      .HasGivenWay = measure.HasGivenWay,
                      .IsOccupied = !RoomExtensions::GetBoxesAt(room, *walls[i]).empty()});
    asMeasured[i].Way *= std::polar(1.0, -payers.back().Turned);
  }
  for (size_t i = 0; i < walls.size(); i++)
    payers[i].KeepsDirection = hasRightAngles && IsSquare(sides, i) && IsSquare(asMeasured, i);
  return payers;
}

// The ways to close the open outline, whose sides have turned already. A side beyond the walls is one to be added.
std::vector<WallPlaces> FindWaysToClose(const Room& room, const Walls& walls, const Sides& sides) {
  std::vector<WhoPays::Payer> payers = GetPayers(room, walls, true);
  payers.resize(sides.size());
  for (size_t i = 0; i < sides.size(); i++) {
    payers[i].Way = sides[i].Way;
    payers[i].KeepsDirection = true;
    payers[i].IsMeasured = i < walls.size() && sides[i].HasLength && IsTyped(walls[i]);
  }
  return SelectArray(WhoPays::FindWaysToClose(payers, true),
                     [&](const WhoPays::Settlement& way) { return PlaceWalls(walls, way.Sides, way.Fixed); });
}

// By how much the wall turns if it goes there.
Angle GetTurn(const Wall& wall, Distance2 newStart, Distance2 newEnd) {
  return Angle::FromRadians(float(std::arg((ToVector(newEnd) - ToVector(newStart)) / GetWay(wall))));
}

WallPlaces MoveAll(const Walls& walls, Distance2 move) {
  return SelectArray(walls, [&](const Ref<Wall>& wall) {
    return WallPlace{wall, wall->StartKnot->Location + move, wall->EndKnot->Location + move};
  });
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

std::vector<WallPlaces> GivingWay::FindPlacesToMeet(const Room& room, const WallKnot1& brought, const WallKnot1& other,
                                                    JoinedBy by) {
  const Walls walls = GetWallsFrom(GetFirstWall(brought.Wall));
  if (!std::ranges::count(walls, Ref<Wall>(other.Wall))) {
    const Distance2 gap = other.Location - brought.Location;
    const double most = by == JoinedBy::Place ? SmallestOffset.ToMM() : GetLargestError(by);
    if (gap.ToMM().Length() > most) return {};
    return {MoveAll(walls, gap)};
  }
  const bool isLast = walls.back() == Ref<Wall>(brought.Wall);
  const Ends ends = isLast ? Ends{walls.size() - 1, 0} : Ends{0, walls.size() - 1};
  Sides sides = GetSides(walls);
  FreeDirections(sides, walls, Slanted);
  sides[ends.Brought].HasLength = IsTyped(walls[ends.Brought]);
  const Sides turned = TurnToMeet(sides);
  const Gap gap = NearlyMeetOnceTurned(sides, turned, ends) ? Gap() : JudgeGap(sides, walls, ends, by);
  if (gap.IsWall) return {};

  const bool runsOn = gap.Growth > 0;
  if (gap.Adapted && (runsOn || !FitOnceTurned(sides, turned))) {
    Side& adapted = sides[*gap.Adapted];
    adapted.Way += GetDirection(adapted.Way) * gap.Growth;
    adapted.HasLength = false;
  }
  FreeDirections(sides, walls, Askew);
  sides = sides[ends.Brought].HasLength ? TurnToMeet(sides) : TurnToLetClose(sides, ends.Brought);
  std::vector<WallPlaces> ways = FindWaysToClose(room, walls, sides);
  if (runsOn)
    for (WallPlaces& places : ways) places[*gap.Adapted].RunsOn = true;
  return ways;
}

WallPlaces GivingWay::FindPlacesForSquareWall(const Room& room, const WallKnot1& end) {
  const Walls walls = GetWallsFrom(GetFirstWall(end.Wall));
  Sides sides = GetSides(walls);
  const Vector gap = GetGap(sides);
  Vector direction = GetDirection(GetMainDirection(sides));
  if (std::abs(Dot(gap, direction)) < std::abs(Cross(gap, direction))) direction *= Vector(0, 1);
  // Where the ends are farther beside each other than errors in measuring bring them, a slanted wall is meant.
  if (!IsAlong(gap, direction, GetLargestError(JoinedBy::CloseRoomSquarely))) return {};

  FreeDirections(sides, walls, Askew);
  sides.push_back({.Way = direction * Dot(gap, direction), .HasLength = false});
  sides = TurnToLetClose(sides, walls.size());
  const std::vector<WallPlaces> ways = FindWaysToClose(room, walls, sides);
  return ways.empty() ? WallPlaces() : ways.front();
}

std::vector<WallPlaces> GivingWay::FindPlacesForLength(const Room& room, const Ref<Wall>& wall, Distance length,
                                                       bool hasRightAngles) {
  const Walls walls = GetWallsFrom(wall);
  if (!WallExtensions::PreviousWall(*wall) || WallExtensions::NextWall(*walls.back()) != wall)
    return {MoveRestAlong(walls, length)};

  std::vector<WhoPays::Payer> payers = GetPayers(room, walls, hasRightAngles);
  payers.front().Way = GetDirection(payers.front().Way) * double(length.ToMM());
  payers.front().KeepsLength = true;
  return SelectArray(WhoPays::FindWaysToClose(payers, false),
                     [&](const WhoPays::Settlement& way) { return PlaceWalls(walls, way.Sides, way.Fixed); });
}

Ref<CommandBase> GivingWay::MakeFittingCommand(Room& room, const WallPlaces& places) {
  const Ref<CompositeCommand> fitting = New<CompositeCommand>();
  fitting->Add(MakeMoveCommand(room, places));
  const bool isClosed = RoomExtensions::IsClosed(room);  // before that, a length that nobody typed wasn't meant exactly
  for (const auto& [wall, start, end, runsOn] : places) {
    std::optional<WallMeasure> measure = runsOn ? std::nullopt : FindMeasure(*wall);
    const Distance before = WallExtensions::Length(*wall), after = start.DistanceTo(end);
    if (!measure && isClosed) measure = {.Length = before, .Present = after, .IsTyped = false};
    if (measure) {
      measure->Present = after;
      if (isClosed && !after.EpsilonEquals(before, Distance::FromMM(Tolerances::Unseen))) measure->Previous = before;
      if (isClosed) measure->Turned = measure->Turned + GetTurn(*wall, start, end);
      measure->HasGivenWay |= !measure->Present.EpsilonEquals(measure->Length, Distance::FromMM(Tolerances::Unseen));
    }
    fitting->Add(New<SetWallMeasureCommand>(wall, measure));
  }
  return fitting;
}

}  // namespace tessor
