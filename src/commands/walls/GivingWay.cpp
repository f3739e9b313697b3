/*
 * Works out where the walls of an outline go when one gets another length, and builds the command
 * that moves them. FindCorrections gathers the walls from the corrected one on. It shifts an open
 * outline itself, but hands a closed one as payers to WhoPays, which settles who changes.
 * MakeFittingCommand then moves the walls and updates their measures. In a closed room, these
 * measures share one snapshot of the outline before the move, by which GetCorrected later tells a
 * length that is typed again from a new correction.
 */
#include "commands/walls/GivingWay.h"

#include <algorithm>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/MoveWallsCommand.h"
#include "commands/walls/OutlineFit.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WhoPays.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/RegionPlace.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using OutlineFit::Side, OutlineFit::Sides, OutlineFit::Vector;
using Walls = std::vector<Ref<Wall>>;

Vector ToVector(Distance2 place) { return {place.X.ToMM(), place.Y.ToMM()}; }
Vector GetWay(const Wall& wall) { return ToVector(wall.EndKnot->Location) - ToVector(wall.StartKnot->Location); }

FormerWall GetPresent(const Room& room, const Ref<Wall>& wall) {
  FormerWall present{wall.get(), GivingWay::GetMeasure(*wall), wall->StartKnot->Location, wall->EndKnot->Location,
                     !RoomExtensions::GetBoxesAt(room, *wall).empty()};
  // A snapshot reaches back one step only. Otherwise it would hold the one before it, and so on
  // through all corrections.
  present.Measure.Before = {};
  return present;
}

// The walls from which the correction of the first one starts. If that was the last one to be corrected, the length was
// mistyped and leaves no trace: all go on from what they were before it.
std::vector<FormerWall> GetCorrected(const Room& room, const Walls& walls) {
  const auto last = GivingWay::GetMeasure(*walls.front()).Before;
  // Walls that share the snapshot were placed by the same command, and a valid measure means that
  // their length hasn't changed since. One wall that was dragged is enough to start from the
  // present state instead.
  const auto isUnchanged = [&](const Ref<Wall>& wall) {
    const auto measure = GivingWay::FindMeasure(*wall);
    return measure && measure->Before == last;
  };
  const bool isTypedAgain =
      last && last->front().Wall == walls.front().get() && std::ranges::all_of(walls, isUnchanged);
  return SelectArray(walls, [&](const Ref<Wall>& wall) {
    return isTypedAgain ? *std::ranges::find(*last, wall.get(), &FormerWall::Wall) : GetPresent(room, wall);
  });
}

// Whether nothing would be lost with the wall: nothing is bound to it, drawn on it, noted at it or stands at it, and it
// is bare or covered like a neighbour.
bool HoldsNothing(const Room& room, const Ref<Wall>& wall) {
  const auto hasChild = [&](const ModelObject& element) {
    return !BindingExtensions::GetChildBindings(element, room).empty();
  };
  const auto isDrawnOn = [](const Ref<ConstructionFace>& face) { return !face->Regions().empty(); };
  // A box can touch the wall and yet belong to another one, as in a corner. It counts here only if
  // it belongs to this wall.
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

std::vector<WhoPays::Payer> GetPayers(const Room& room, const Walls& walls) {
  std::vector<WhoPays::Payer> payers;
  // The number of payers so far is the index of the current wall, since GetCorrected keeps the
  // order. Lengths and places may come from the snapshot, while HoldsNothing looks at the wall as
  // it is now.
  for (const auto& [wall, measure, start, end, isOccupied] : GetCorrected(room, walls))
    payers.push_back({.Start = ToVector(start),
                      .End = ToVector(end),
                      .Length = measure.Length.ToMM(),
                      .Turned = measure.Turned.ToRadians(),
                      .IsTyped = measure.IsTyped,
                      .IsPointedOut = measure.MayTurn,
                      .IsCorrected = measure.IsCorrected,
                      .HasGivenWay = measure.HasGivenWay,
                      .IsOccupied = isOccupied,
                      .IsBare = HoldsNothing(room, walls[payers.size()])});
  return payers;
}

// The end stays, and the start is counted back from it: a wall from 0 to 3000 mm that gets 3200 mm
// then starts at -200.
WallPlaces MoveStart(const Ref<Wall>& wall, Distance length) {
  const Distance2 end = wall->EndKnot->Location;
  return {{wall, MoveInDirection(end, -WallTools::GetDirection(*wall), length), end}};
}

// The rest of an open outline moves along, so that only this wall changes.
WallPlaces MoveRestAlong(const Walls& walls, Distance length) {
  const Distance2 newEnd = WallExtensions::EndKnotLocationForLength(*walls.front(), length);
  const Distance2 move = newEnd - walls.front()->EndKnot->Location;
  WallPlaces places{{walls.front(), walls.front()->StartKnot->Location, newEnd}};
  // Each wall starts at the end just computed for the one before, so the corners stay joined. If
  // the first wall grows from 3000 to 3200 mm, all later corners move by 200 mm in its direction.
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
  // Moving the wall as a whole leaves its measure valid; a change of its length makes it stale.
  const bool isValid = wall.Measure && wall.Measure->Present.EpsilonEquals(WallExtensions::Length(wall),
                                                                           Distance::FromMM(Tolerances::Touching));
  return isValid ? wall.Measure : std::nullopt;
}

WallMeasure GivingWay::GetMeasure(const Wall& wall) {
  if (const auto measure = FindMeasure(wall)) return *measure;
  const Distance length = WallExtensions::Length(wall);
  if (!wall.Measure) return {.Length = length, .Present = length, .IsTyped = false};
  // The measure is stale. A wall measured as 3000 mm and dragged to 2800 keeps 3000 as its length,
  // has 2800 as the present one, and counts as having given way. The turn and the snapshot aren't
  // taken over, so the next correction starts afresh.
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
  const auto place = [](Vector corner, Distance2 present) {
    const Distance2 next = Distance2::FromMM(float(corner.real()), float(corner.imag()));
    return next.EpsilonEquals(present, Distance::FromMM(Tolerances::Rounding)) ? present : next;
  };
  const std::vector<OutlineFit::Place> ways = OutlineFit::PlaceSides(sides, fixed, start);
  WallPlaces places;
  // A wall ends where the next side starts. With four walls and four sides, the last one ends at
  // the start of side 0; with a fifth side to be added, it ends at the start of side 4.
  for (size_t i = 0; i < walls.size(); i++)
    places.push_back({walls[i], place(ways[i].Start, walls[i]->StartKnot->Location),
                      place(ways[(i + 1) % ways.size()].Start, walls[i]->EndKnot->Location)});
  return places;
}

std::vector<GivingWay::Correction> GivingWay::FindCorrections(const Room& room, const Ref<Wall>& wall, Distance length,
                                                              bool hasRightAngles) {
  const Walls walls = GetWallsFrom(wall);
  const bool startsOutline = !WallExtensions::PreviousWall(*wall);
  if (startsOutline || WallExtensions::NextWall(*walls.back()) != wall) {
    const Correction movesRest{MoveRestAlong(walls, length)};
    // A wall with others before it can only push those after it. A single wall grows at its end,
    // so there is nothing to choose. Only the first of several can also move its open start, and
    // that is offered first.
    if (!startsOutline || walls.size() == 1) return {movesRest};
    return {{.Places = MoveStart(wall, length), .MovesStart = true}, movesRest};
  }
  const auto ways = WhoPays::FindWays(GetPayers(room, walls), length.ToMM(), hasRightAngles);
  return SelectArray(ways, [&](const WhoPays::Settlement& way) {
    // Gone is an index into all walls, but the sides, the turns and the follower are counted
    // without the wall that goes. So it must be erased before they are used.
    const Ref<Wall> needless = way.Gone ? walls[*way.Gone] : nullptr;
    Walls others = walls;
    std::erase(others, needless);
    Correction correction{PlaceWalls(others, way.Sides, way.Fixed, way.Start), needless,
                          way.Follower ? others[*way.Follower] : nullptr};
    for (size_t i = 0; i < others.size(); i++) correction.Places[i].Turned = Angle::FromRadians(float(way.Turns[i]));
    return correction;
  });
}

Ref<CommandBase> GivingWay::MakeFittingCommand(Room& room, const WallPlaces& places, bool isClosed) {
  const Ref<CompositeCommand> fitting = New<CompositeCommand>();
  fitting->Add(New<MoveWallsCommand>(room, places, MovedBy::Measure));
  const Walls walls = SelectArray(places, [](const WallPlace& place) { return place.Wall; });
  // One snapshot is shared by all walls, because GetCorrected compares it to see whether they
  // changed together.
  const auto before = isClosed ? New<const std::vector<FormerWall>>(GetCorrected(room, walls)) : nullptr;
  for (size_t i = 0; i < places.size(); i++) {
    const auto& [wall, start, end, turned] = places[i];
    // In a closed room every wall gets a measure, even one that nobody has typed. In an open one,
    // a wall without a valid measure ends up with none.
    std::optional<WallMeasure> measure = isClosed ? (*before)[i].Measure : FindMeasure(*wall);
    if (measure) {
      // Taken from the new places, not from the wall. FindMeasure would reject the measure if this
      // differed from the length after the move.
      measure->Present = start.DistanceTo(end);
      measure->Turned = measure->Turned + turned;
      // Once set, this stays, even if the wall gets back to its length.
      measure->HasGivenWay |= !measure->Present.EpsilonEquals(measure->Length, Distance::FromMM(Tolerances::Unseen));
      measure->Before = before;
    }
    fitting->Add(New<SetWallMeasureCommand>(wall, measure));
  }
  return fitting;
}

}  // namespace tessor
