#include "commands/walls/GivingWay.h"

#include <algorithm>
#include <cmath>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/MeantDirections.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OutlineFit.h"
#include "commands/walls/OutlineGap.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WhoPays.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallChain.h"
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

// A slanted side was pointed out, even if that isn't known any more: with right angles none gets slanted.
Sides GetSides(const Walls& walls) {
  Sides sides = SelectArray(walls, [](const Ref<Wall>& wall) {
    const WallMeasure measure = GivingWay::GetMeasure(*wall);
    return Side{.Way = GetWay(*wall), .IsTyped = measure.IsTyped, .IsPointedOut = measure.IsTyped && measure.MayTurn};
  });
  for (size_t i = 0; i < sides.size(); i++)
    if (sides[i].IsTyped && !MeantDirections::IsSquare(sides, i)) sides[i].IsPointedOut = true;
  return sides;
}

bool IsAlong(Vector a, Vector b, double tolerance) { return std::abs(Cross(a, GetDirection(b))) <= tolerance; }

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

// Turns slanted sides so that they close the outline with their lengths, unless they can't have been meant so: hardly
// slanted ones would turn far to make up for a small error in measuring.
Sides TurnSlantedSides(Sides sides) {
  MeantDirections::FreeSlantedSides(sides);
  const Sides turned = TurnToMeet(sides);
  return MeantDirections::WerePointedOut(sides, turned) ? turned : sides;
}

// Turns sides so that they close the outline with their lengths. Sides that were drawn straight, but without right
// angles, lean a little for that. If they would lean more than old walls do, a length is wrong, and they stay.
Sides TurnToClose(const Sides& sides) {
  constexpr Angle mostLeaning = Angle::FromDegrees(2);  // on a wall of 3 m it is 10 cm
  const Sides turned = TurnSlantedSides(sides);
  if (std::abs(GetGap(turned)) < Tolerances::Unseen) return turned;
  Sides leaning = turned;
  for (Side& side : leaning) side.Turns = side.IsPointedOut;
  leaning = TurnToMeet(leaning);
  for (size_t i = 0; i < sides.size(); i++) leaning[i].Leaning = std::arg(leaning[i].Way / turned[i].Way);
  const bool fit = std::abs(GetGap(leaning)) < Tolerances::Unseen;
  return fit && MeantDirections::GetLargestTurn(turned, leaning) < mostLeaning ? leaning : turned;
}

// The walls of a closed room when the length of the first one is corrected. With right angles, those that are square
// stay so, unless they only became square as they gave way. It doesn't matter which lengths were typed and which
// clicked: else the result would depend on the wall at which drawing began.
std::vector<WhoPays::Payer> GetPayers(const Room& room, const Walls& walls, bool hasRightAngles) {
  const Sides sides = GetSides(walls);
  Sides asMeasured = sides;
  std::vector<WhoPays::Payer> payers;
  for (size_t i = 0; i < walls.size(); i++) {
    const WallMeasure measure = GivingWay::GetMeasure(*walls[i]);
    payers.push_back({.Before = sides[i].Way,
                      .Way = sides[i].Way,
                      .Length = measure.Length.ToMM(),
                      .Turned = measure.Turned.ToRadians(),
                      .Follows = !hasRightAngles && (i == 1 || i + 1 == walls.size()),
                      .IsCorrected = measure.IsCorrected,
                      .HasGivenWay = measure.HasGivenWay,
                      .IsOccupied = !RoomExtensions::GetBoxesAt(room, *walls[i]).empty()});
    asMeasured[i].Way *= std::polar(1.0, -payers.back().Turned);
  }
  for (size_t i = 0; i < walls.size(); i++) {
    payers[i].IsSquare = MeantDirections::IsSquare(sides, i) && MeantDirections::IsSquare(asMeasured, i);
    payers[i].KeepsDirection = hasRightAngles && payers[i].IsSquare;
  }
  return payers;
}

// The ways to close the open outline, whose sides have turned already. A side beyond the walls is one to be added.
std::vector<WallPlaces> FindWaysToClose(const Room& room, const Walls& walls, const Sides& sides) {
  std::vector<WhoPays::Payer> payers = GetPayers(room, walls, true);
  payers.resize(sides.size());
  for (size_t i = 0; i < sides.size(); i++) {
    payers[i].Way = sides[i].Way;
    payers[i].KeepsDirection = true;
    payers[i].IsMeasured = sides[i].HasLength && sides[i].IsTyped;
  }
  return SelectArray(WhoPays::FindWaysToClose(payers, true), [&](const WhoPays::Settlement& way) {
    WallPlaces places = PlaceWalls(walls, way.Sides, way.Fixed);
    for (size_t i = 0; i < walls.size(); i++) places[i].Leaning = Angle::FromRadians(float(sides[i].Leaning));
    return places;
  });
}

// Whether the first wall was the last one to be corrected, and gets back the length that it had before.
bool TakesBack(const Walls& walls, Distance length) {
  constexpr Distance read = Distance::FromMM(0.6f);  // people type what they read, which is rounded to 1 mm
  const auto isKnown = [](const Ref<Wall>& wall) {
    const auto measure = GivingWay::FindMeasure(*wall);
    return measure && measure->Previous > Distance::Zero;
  };
  if (!std::ranges::all_of(walls, isKnown)) return false;
  const WallMeasure& measure = *walls.front()->Measure;
  return measure.IsCorrected && !measure.HasGivenWay && !measure.Previous.EpsilonEquals(measure.Present, read) &&
         measure.Previous.EpsilonEquals(length, read);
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

WallMeasure GivingWay::GetMeasure(const Wall& wall) {
  const Distance length = WallExtensions::Length(wall);
  return FindMeasure(wall).value_or(WallMeasure{.Length = length, .Present = length, .IsTyped = false});
}

std::vector<WallPlaces> GivingWay::FindPlacesToMeet(const Room& room, const WallKnot1& brought, const WallKnot1& other,
                                                    JoinedBy by) {
  const Walls walls = GetWallsFrom(GetFirstWall(brought.Wall));
  if (!std::ranges::count(walls, Ref<Wall>(other.Wall))) {
    const Distance2 gap = other.Location - brought.Location;
    const double most = by == JoinedBy::Place ? SmallestOffset.ToMM() : OutlineGap::GetLargestError(by);
    if (gap.ToMM().Length() > most) return {};
    return {MoveAll(walls, gap)};
  }
  const bool isLast = walls.back() == Ref<Wall>(brought.Wall);
  const OutlineGap::Ends ends{isLast ? walls.size() - 1 : 0, isLast ? 0 : walls.size() - 1};
  Sides sides = GetSides(walls);
  const bool isPointedAt = !sides[ends.Brought].IsTyped;  // then it ends where people see the other end
  if (!isPointedAt) sides = MeantDirections::Straighten(sides);
  sides[ends.Brought].HasLength = !isPointedAt;
  const OutlineGap::Gap gap = OutlineGap::Judge(sides, ends, by);
  if (gap.IsWall) return {};
  if (gap.Adapted) {
    Side& adapted = sides[*gap.Adapted];
    adapted.Way += GetDirection(adapted.Way) * gap.Growth;
    adapted.HasLength = false;
  }
  std::vector<WallPlaces> ways = FindWaysToClose(room, walls, TurnToClose(sides));
  if (gap.Growth > 0)
    for (WallPlaces& places : ways) places[*gap.Adapted].RunsOn = true;
  return ways;
}

WallPlaces GivingWay::FindPlacesForSquareWall(const Room& room, const WallKnot1& end) {
  const Walls walls = GetWallsFrom(GetFirstWall(end.Wall));
  Sides sides = GetSides(walls);
  const Vector gap = GetGap(sides);
  Vector direction = GetDirection(MeantDirections::GetMainDirection(sides));
  if (std::abs(Dot(gap, direction)) < std::abs(Cross(gap, direction))) direction *= Vector(0, 1);
  // Where the ends are farther beside each other than errors in measuring bring them, a slanted wall is meant.
  if (!IsAlong(gap, direction, OutlineGap::GetLargestError(JoinedBy::CloseRoomSquarely))) return {};

  sides.push_back({.Way = direction * Dot(gap, direction), .HasLength = false});
  const std::vector<WallPlaces> ways = FindWaysToClose(room, walls, TurnToClose(sides));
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
  if (TakesBack(walls, length))  // then the other lengths are to be what they were, too
    for (size_t i = 0; i < walls.size(); i++) payers[i].Length = walls[i]->Measure->Previous.ToMM();
  return SelectArray(WhoPays::FindWaysToClose(payers, false),
                     [&](const WhoPays::Settlement& way) { return PlaceWalls(walls, way.Sides, way.Fixed); });
}

Ref<CommandBase> GivingWay::MakeFittingCommand(Room& room, const WallPlaces& places) {
  const Ref<CompositeCommand> fitting = New<CompositeCommand>();
  fitting->Add(MakeMoveCommand(room, places));
  const bool isClosed = RoomExtensions::IsClosed(room);  // before that, a length that nobody typed wasn't meant exactly
  for (const auto& [wall, start, end, runsOn, leaning] : places) {
    std::optional<WallMeasure> measure;
    if (isClosed)
      measure = GetMeasure(*wall);
    else if (!runsOn)
      measure = FindMeasure(*wall);
    const Distance before = WallExtensions::Length(*wall), after = start.DistanceTo(end);
    if (measure) {
      measure->Present = after;
      if (isClosed) measure->Previous = before;
      measure->Turned = measure->Turned + (isClosed ? GetTurn(*wall, start, end) : leaning);
      measure->HasGivenWay |= !measure->Present.EpsilonEquals(measure->Length, Distance::FromMM(Tolerances::Unseen));
    }
    fitting->Add(New<SetWallMeasureCommand>(wall, measure));
  }
  return fitting;
}

}  // namespace tessor
