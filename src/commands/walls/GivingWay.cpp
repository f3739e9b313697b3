#include "commands/walls/GivingWay.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/MoveWallsCommand.h"
#include "commands/walls/OutlineFit.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "commands/walls/WhoPays.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/RegionPlace.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::GetGap;
using OutlineFit::Side, OutlineFit::Sides, OutlineFit::Vector;
using Walls = std::vector<Ref<Wall>>;

constexpr double ReadingErrors = 20;  // mm; several lengths that were read on a tape are off by as much together

constexpr Angle MostLeaning = Angle::FromDegrees(12);  // a wall that is more slanted is meant so

Vector ToVector(Distance2 place) { return {place.X.ToMM(), place.Y.ToMM()}; }
Vector GetWay(const Wall& wall) { return ToVector(wall.EndKnot->Location) - ToVector(wall.StartKnot->Location); }

FormerWall GetPresent(const Room& room, const Ref<Wall>& wall) {
  FormerWall present{wall.get(), GivingWay::GetMeasure(*wall), wall->StartKnot->Location, wall->EndKnot->Location,
                     !RoomExtensions::GetBoxesAt(room, *wall).empty()};
  present.Measure.Before = {};
  return present;
}

// The walls from which the correction of the first one starts. If that was the last one to be corrected, the length was
// mistyped and leaves no trace: all go on from what they were before it.
std::vector<FormerWall> GetCorrected(const Room& room, const Walls& walls) {
  const auto last = GivingWay::GetMeasure(*walls.front()).Before;
  const auto isUnchanged = [&](const Ref<Wall>& wall) {
    const auto measure = GivingWay::FindMeasure(*wall);
    return measure && measure->Before == last;
  };
  if (last && last->front().Wall == walls.front().get() && last->size() == walls.size() &&
      std::ranges::all_of(walls, isUnchanged))
    return *last;
  return SelectArray(walls, [&](const Ref<Wall>& wall) { return GetPresent(room, wall); });
}

// What is known of the walls. Those that only became square as they gave way don't count as such. It doesn't matter
// which lengths were typed and which clicked: else the result would depend on the wall at which drawing began.
std::vector<WhoPays::Payer> GetPayers(const std::vector<FormerWall>& walls) {
  std::vector<WhoPays::Payer> payers;
  Sides sides, asMeasured;
  for (const auto& [wall, measure, start, end, isOccupied] : walls) {
    const Vector way = ToVector(end) - ToVector(start);
    payers.push_back({.Start = ToVector(start),
                      .End = ToVector(end),
                      .Way = way,
                      .Length = measure.Length.ToMM(),
                      .Turned = measure.Turned.ToRadians(),
                      .IsCorrected = measure.IsCorrected,
                      .HasGivenWay = measure.HasGivenWay,
                      .IsOccupied = isOccupied});
    sides.push_back({way});
    asMeasured.push_back({way * std::polar(1.0, -payers.back().Turned)});
  }
  for (size_t i = 0; i < walls.size(); i++)
    payers[i].IsSquare = OutlineFit::IsSquare(sides, i) && OutlineFit::IsSquare(asMeasured, i);
  return payers;
}

// The ways to close the outline. `meant` tells how the sides run if none has to turn.
std::vector<WallPlaces> FindWays(const Walls& walls, const std::vector<WhoPays::Payer>& payers, const Sides& meant) {
  return SelectArray(WhoPays::FindWaysToClose(payers), [&](const WhoPays::Settlement& way) {
    WallPlaces places = GivingWay::PlaceWalls(walls, way.Sides, way.Fixed, payers[way.Fixed].Start);
    for (size_t i = 0; i < walls.size(); i++)
      places[i].Turned = Angle::FromRadians(float(std::arg(way.Sides[i].Way / meant[i].Way)));
    return places;
  });
}

// Whether the first wall is as long as one opposite. Such lengths confirm each other, so none was misread: who changes
// one of them wants another size of the room.
bool IsConfirmed(const std::vector<WhoPays::Payer>& payers) {
  constexpr double same = 5;  // mm
  return std::ranges::any_of(
      payers, [&](const WhoPays::Payer& payer) { return std::abs(payer.Way + payers.front().Way) < same; });
}

// The only wall whose length nobody has typed, so that it just fills what the others leave. There is none if there are
// several: whoever clicks walls is planning, and means their lengths, too.
std::optional<size_t> FindUntold(const std::vector<FormerWall>& walls) {
  const auto isUntold = [](const FormerWall& wall) { return !wall.Measure.IsTyped; };
  if (std::ranges::count_if(walls, isUntold) != 1) return {};
  return std::ranges::find_if(walls, isUntold) - walls.begin();
}

bool GoesOnInLine(const Wall& wall) {
  return std::ranges::any_of(WallExtensions::GetNeighborWalls(wall), [&](const Ref<Wall>& neighbour) {
    const Vector direction = GetDirection(GetWay(*neighbour)), way = GetWay(wall);
    return Dot(direction, way) > 0 && std::abs(Cross(direction, way)) < ReadingErrors;
  });
}

// Whether nothing would be lost with the wall: nothing is bound to it, drawn on it, noted at it or stands at it, and it
// is bare or covered like a neighbour.
bool HoldsNothing(const Room& room, const Ref<Wall>& wall) {
  const auto hasChild = [&](const ModelObject& element) {
    return !BindingExtensions::GetChildBindings(element, room).empty();
  };
  const auto isDrawnOn = [](const Ref<ConstructionFace>& face) { return !face->Regions().empty(); };
  const auto standsHere = [&](const Ref<ModelObject>& box) { return RoomExtensions::FindWallOf(box, room) == wall; };
  const SurfaceRegion& covering = *wall->FrontFace->BackgroundRegion;
  const auto isCoveredAlike = [&](const Ref<Wall>& neighbour) {
    return HaveSameCovering(covering, *neighbour->FrontFace->BackgroundRegion);
  };
  const bool hasCovering = !dynamic_cast<const EmptyRegion*>(&covering) &&
                           std::ranges::none_of(WallExtensions::GetNeighborWalls(*wall), isCoveredAlike);
  return !hasChild(*wall) && !hasChild(*wall->StartKnot) && !hasChild(*wall->EndKnot) && wall->Attachments.empty() &&
         !hasCovering && std::ranges::none_of(wall->AllFaces(), isDrawnOn) &&
         std::ranges::none_of(RoomExtensions::GetBoxesAt(room, *wall), standsHere);
}

// A wall that gets square if it takes up all that is corrected only leaned because a length was misread, unless
// somebody has pointed it out like that.
void StandStraight(const std::vector<FormerWall>& walls, std::vector<WhoPays::Payer>& payers, Sides& meant) {
  const Sides sides = SelectArray(payers, [](const WhoPays::Payer& payer) { return Side{payer.Way}; });
  const Vector gap = OutlineFit::GetGap(sides), main = GetDirection(OutlineFit::GetMainDirection(sides));
  const auto isNearlySquare = [&](Vector way) {
    return std::min(std::abs(Dot(main, way)), std::abs(Cross(main, way))) < ReadingErrors;
  };
  for (size_t i = 1; i < payers.size(); i++) {
    const Vector way = payers[i].Way + gap;
    const bool isPointedOut = walls[i].Measure.IsTyped && walls[i].Measure.MayTurn;
    const bool leans = !isNearlySquare(payers[i].Way) && OutlineFit::GetSlant(payers[i].Way, main) < MostLeaning;
    if (isPointedOut || !leans || !isNearlySquare(way)) continue;
    const double along = Dot(main, way), across = Cross(main, way);
    payers[i].Way = meant[i].Way = std::abs(along) > std::abs(across) ? main * along : main * Vector(0, across);
    payers[i].IsSquare = true;
    return;
  }
}

bool WasDrawnSquare(const FormerWall& wall) { return wall.Measure.IsTyped && !wall.Measure.MayTurn; }

// Whether the lengths stay that were corrected before, but for the first one.
bool KeepsCorrected(const std::vector<FormerWall>& walls, const WallPlaces& places) {
  for (size_t i = 1; i < walls.size(); i++) {
    const auto& [wall, measure, start, end, isOccupied] = walls[i];
    const Distance before = start.DistanceTo(end), after = places[i].Start.DistanceTo(places[i].End);
    if (measure.IsCorrected && !measure.HasGivenWay &&
        !after.EpsilonEquals(before, Distance::FromMM(Tolerances::Touching)))
      return false;
  }
  return true;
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
  if (const auto measure = FindMeasure(wall)) return *measure;
  const Distance length = WallExtensions::Length(wall);
  if (!wall.Measure) return {.Length = length, .Present = length, .IsTyped = false};
  return {.Length = wall.Measure->Length,
          .Present = length,
          .IsTyped = wall.Measure->IsTyped,
          .MayTurn = wall.Measure->MayTurn,
          .HasGivenWay = true};
}

OutlineFit::Sides GivingWay::GetSides(const Walls& walls) {
  return SelectArray(walls, [](const Ref<Wall>& wall) { return Side{GetWay(*wall)}; });
}

WallPlaces GivingWay::PlaceWalls(const Walls& walls, const Sides& sides, size_t fixed, Vector start) {
  std::vector<Vector> starts(sides.size(), start);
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

Ref<Wall> GivingWay::FindNeedlessWall(const Room& room, const Ref<Wall>& wall, Distance length) {
  if (!RoomExtensions::IsClosed(room)) return {};
  const Walls walls = GetWallsFrom(wall);
  const std::vector<FormerWall> corrected = GetCorrected(room, walls);
  const std::vector<WhoPays::Payer> payers = GetPayers(corrected);
  if (IsConfirmed(payers)) return {};
  const Vector growth = GetDirection(payers[0].Way) * double(length.ToMM()) - payers[0].Way;
  const std::optional<size_t> untold = FindUntold(corrected);
  for (size_t i = 1; i < walls.size(); i++)
    if (std::abs(payers[i].Way - growth) < ReadingErrors && (i == untold || GoesOnInLine(*walls[i])) &&
        HoldsNothing(room, walls[i]))
      return walls[i];
  return {};
}

std::vector<WallPlaces> GivingWay::FindPlacesForLength(const Room& room, const Ref<Wall>& wall, Distance length,
                                                       bool hasRightAngles, const Ref<Wall>& needless) {
  Walls walls = GetWallsFrom(wall);
  if (!WallExtensions::PreviousWall(*wall) || WallExtensions::NextWall(*walls.back()) != wall)
    return {MoveRestAlong(walls, length)};
  std::erase(walls, needless);
  const std::vector<FormerWall> corrected = GetCorrected(room, walls);
  std::vector<WhoPays::Payer> payers = GetPayers(corrected);
  const bool isConfirmed = IsConfirmed(payers);
  const std::optional<size_t> untold = isConfirmed ? std::nullopt : FindUntold(corrected);
  Sides meant = SelectArray(payers, [](const WhoPays::Payer& payer) { return Side{payer.Way}; });

  for (size_t i = 0; i < walls.size(); i++) payers[i].IsMeasured = i != untold;
  payers.front().Way = GetDirection(payers.front().Way) * double(length.ToMM());
  payers.front().KeepsLength = true;
  // The wall takes the place of the needless one before it. So its end stays where it is.
  if (needless && WallExtensions::PreviousWall(*wall) == needless)
    payers.front().Start = ToVector(needless->StartKnot->Location);
  const Distance before = corrected.front().Start.DistanceTo(corrected.front().End);
  const bool isAnotherSize = !WallConstraint::IsTooShort((length - before).Abs());
  if (isAnotherSize && !isConfirmed) StandStraight(corrected, payers, meant);

  const auto findWays = [&](bool keepRightAngles) {
    for (size_t i = 0; i < walls.size(); i++) {
      payers[i].KeepsDirection = keepRightAngles && payers[i].IsSquare;
      payers[i].Follows = !keepRightAngles && (i == 1 || i + 1 == walls.size());
    }
    return FindWays(walls, payers, meant);
  };
  if (hasRightAngles || !isAnotherSize || std::ranges::none_of(corrected, WasDrawnSquare))
    return findWays(hasRightAngles);
  // Whatever is on now, a room that was drawn with right angles keeps them if it gets another size. It only leans for
  // an error in measuring, or if another corrected length would change.
  const std::vector<WallPlaces> straight = findWays(true);
  return !straight.empty() && KeepsCorrected(corrected, straight.front()) ? straight : findWays(false);
}

Ref<CommandBase> GivingWay::MakeFittingCommand(Room& room, const WallPlaces& places, bool isClosed) {
  const Ref<CompositeCommand> fitting = New<CompositeCommand>();
  fitting->Add(New<MoveWallsCommand>(room, places, MovedBy::Measure));
  const Walls walls = SelectArray(places, [](const WallPlace& place) { return place.Wall; });
  const auto before = isClosed ? New<const std::vector<FormerWall>>(GetCorrected(room, walls)) : nullptr;
  for (size_t i = 0; i < places.size(); i++) {
    const auto& [wall, start, end, turned] = places[i];
    std::optional<WallMeasure> measure = isClosed ? (*before)[i].Measure : FindMeasure(*wall);
    if (measure) {
      measure->Present = start.DistanceTo(end);
      measure->Turned = measure->Turned + turned;
      measure->HasGivenWay |= !measure->Present.EpsilonEquals(measure->Length, Distance::FromMM(Tolerances::Unseen));
      measure->Before = before;
    }
    fitting->Add(New<SetWallMeasureCommand>(wall, measure));
  }
  return fitting;
}

}  // namespace tessor
