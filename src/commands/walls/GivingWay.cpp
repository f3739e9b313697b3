#include "commands/walls/GivingWay.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/MoveWallsCommand.h"
#include "commands/walls/OrthoWallMoveHelper.h"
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

constexpr double ReadingErrors = 15;  // mm; several lengths that were read on a tape are off by as much together

Vector ToVector(Distance2 place) { return {place.X.ToMM(), place.Y.ToMM()}; }
Vector GetWay(const Wall& wall) { return ToVector(wall.EndKnot->Location) - ToVector(wall.StartKnot->Location); }

// What is known of the walls. Those that only became square as they gave way don't count as such. It doesn't matter
// which lengths were typed and which clicked: else the result would depend on the wall at which drawing began.
std::vector<WhoPays::Payer> GetPayers(const Room& room, const Walls& walls) {
  const Sides sides = GivingWay::GetSides(walls);
  Sides asMeasured = sides;
  std::vector<WhoPays::Payer> payers;
  for (size_t i = 0; i < walls.size(); i++) {
    const WallMeasure measure = GivingWay::GetMeasure(*walls[i]);
    payers.push_back({.Start = ToVector(walls[i]->StartKnot->Location),
                      .End = ToVector(walls[i]->EndKnot->Location),
                      .Way = sides[i].Way,
                      .Length = measure.Length.ToMM(),
                      .Turned = measure.Turned.ToRadians(),
                      .IsCorrected = measure.IsCorrected,
                      .HasGivenWay = measure.HasGivenWay,
                      .IsOccupied = !RoomExtensions::GetBoxesAt(room, *walls[i]).empty()});
    asMeasured[i].Way *= std::polar(1.0, -payers.back().Turned);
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

// The only wall whose length nobody has typed, so that it just fills what the others leave. Null if there is none, or
// several: whoever clicks walls is planning, and means their lengths, too.
Ref<Wall> FindUntoldWall(const Walls& walls) {
  const auto isUntold = [](const Ref<Wall>& wall) { return !GivingWay::GetMeasure(*wall).IsTyped; };
  return std::ranges::count_if(walls, isUntold) == 1 ? *std::ranges::find_if(walls, isUntold) : Ref<Wall>();
}

bool GoesOnInLine(const Wall& wall) {
  return OrthoWallMoveHelper::GetWallInLine(wall, *wall.StartKnot) ||
         OrthoWallMoveHelper::GetWallInLine(wall, *wall.EndKnot);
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

// A wall that gets square if it takes up all that is corrected only leaned because a length was misread.
void StandStraight(std::vector<WhoPays::Payer>& payers, Sides& meant) {
  const Sides sides = SelectArray(payers, [](const WhoPays::Payer& payer) { return Side{payer.Way}; });
  const Vector gap = OutlineFit::GetGap(sides), main = GetDirection(OutlineFit::GetMainDirection(sides));
  for (size_t i = 1; i < payers.size(); i++) {
    if (payers[i].IsSquare || payers[i].Turned != 0) continue;
    const Vector way = payers[i].Way + gap;
    const double along = Dot(main, way), across = Cross(main, way);
    if (std::min(std::abs(along), std::abs(across)) > ReadingErrors) continue;
    payers[i].Way = meant[i].Way = std::abs(along) > std::abs(across) ? main * along : main * Vector(0, across);
    payers[i].IsSquare = payers[i].KeepsDirection = true;
    return;
  }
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

bool WasDrawnSquare(const Ref<Wall>& wall) {
  const WallMeasure measure = GivingWay::GetMeasure(*wall);
  return measure.IsTyped && !measure.MayTurn;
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
  const Vector growth = GetDirection(GetWay(*wall)) * double((length - WallExtensions::Length(*wall)).ToMM());
  const Walls walls = GetWallsFrom(wall);
  const Ref<Wall> untold = FindUntoldWall(walls);
  const auto isNeedless = [&](const Ref<Wall>& other) {
    return other != wall && std::abs(GetWay(*other) - growth) < ReadingErrors &&
           (other == untold || GoesOnInLine(*other)) && HoldsNothing(room, other);
  };
  const auto needless = std::ranges::find_if(walls, isNeedless);
  return needless == walls.end() ? Ref<Wall>() : *needless;
}

std::vector<WallPlaces> GivingWay::FindPlacesForLength(const Room& room, const Ref<Wall>& wall, Distance length,
                                                       bool hasRightAngles, const Ref<Wall>& needless) {
  Walls walls = GetWallsFrom(wall);
  if (!WallExtensions::PreviousWall(*wall) || WallExtensions::NextWall(*walls.back()) != wall)
    return {MoveRestAlong(walls, length)};
  std::erase(walls, needless);

  // Whatever is on now, a room that was drawn with right angles keeps them if it gets another size, as far as no length
  // changes for it that was corrected. It may only lean for an error in measuring.
  const bool isAnotherSize = !WallConstraint::IsTooShort((length - WallExtensions::Length(*wall)).Abs());
  const bool staysSquare = isAnotherSize && std::ranges::any_of(walls, WasDrawnSquare);
  const Ref<Wall> untold = FindUntoldWall(walls);
  std::vector<WhoPays::Payer> payers = GetPayers(room, walls);
  for (size_t i = 0; i < walls.size(); i++) {
    payers[i].IsMeasured = walls[i] != untold || !payers[i].IsSquare;
    payers[i].KeepsDirection = hasRightAngles && payers[i].IsSquare;
    payers[i].TurnsLast = staysSquare && payers[i].IsSquare;
    payers[i].Follows = !hasRightAngles && !staysSquare && (i == 1 || i + 1 == walls.size());
  }
  if (TakesBack(walls, length))  // then all walls are to be what they were
    for (size_t i = 0; i < walls.size(); i++) {
      const WallMeasure& measure = *walls[i]->Measure;
      const double turn = (measure.PreviouslyTurned - measure.Turned).ToRadians();
      payers[i].Way = GetDirection(payers[i].Way) * std::polar(double(measure.Previous.ToMM()), turn);
      payers[i].Turned += turn;
    }
  payers.front().Way = GetDirection(payers.front().Way) * double(length.ToMM());
  payers.front().KeepsLength = true;
  Sides meant = GetSides(walls);
  if (isAnotherSize) StandStraight(payers, meant);
  // The wall takes the place of the needless one before it. So its end stays where it is.
  if (needless && WallExtensions::PreviousWall(*wall) == needless)
    payers.front().Start = ToVector(needless->StartKnot->Location);
  return FindWays(walls, payers, meant);
}

Ref<CommandBase> GivingWay::MakeFittingCommand(Room& room, const WallPlaces& places, bool isClosed) {
  const Ref<CompositeCommand> fitting = New<CompositeCommand>();
  fitting->Add(New<MoveWallsCommand>(room, places, MovedBy::Measure));
  for (const auto& [wall, start, end, turned] : places) {
    std::optional<WallMeasure> measure = isClosed ? GetMeasure(*wall) : FindMeasure(*wall);
    const Distance before = WallExtensions::Length(*wall), after = start.DistanceTo(end);
    if (measure) {
      measure->Present = after;
      if (isClosed) measure->Previous = before, measure->PreviouslyTurned = measure->Turned;
      measure->Turned = measure->Turned + turned;
      measure->HasGivenWay |= !measure->Present.EpsilonEquals(measure->Length, Distance::FromMM(Tolerances::Unseen));
    }
    fitting->Add(New<SetWallMeasureCommand>(wall, measure));
  }
  return fitting;
}

}  // namespace tessor
