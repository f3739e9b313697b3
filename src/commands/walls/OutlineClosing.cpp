#include "commands/walls/OutlineClosing.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/GivingWay.h"
#include "commands/walls/MeantOutline.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/ReverseOutlineCommand.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "commands/walls/WallLength.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using MeantOutline::Explanation, MeantOutline::DrawnSide;
using Walls = std::vector<Ref<Wall>>;

// All walls of the open outline, from one end to the other.
Walls GetOutline(Ref<Wall> wall) {
  while (const Ref<Wall> previous = WallExtensions::PreviousWall(*wall)) wall = previous;
  return GivingWay::GetWallsFrom(wall);
}

// A slanted side was pointed out, even if that isn't known any more: with right angles none gets slanted.
std::vector<DrawnSide> GetDrawnSides(const Walls& walls) {
  const OutlineFit::Sides sides = GivingWay::GetSides(walls);
  std::vector<DrawnSide> drawn;
  for (size_t i = 0; i < walls.size(); i++) {
    const auto measure = GivingWay::FindMeasure(*walls[i]);
    drawn.push_back({.Way = sides[i].Way,
                     .IsTyped = measure && measure->IsTyped,
                     .IsPointedOut = (measure && measure->MayTurn) || !OutlineFit::IsSquare(sides, i),
                     .IsRest = measure && !measure->IsTyped,
                     .IsCorrected = measure && measure->IsCorrected});
  }
  if (std::ranges::count(drawn, false, &DrawnSide::IsTyped) > 1)  // then people have clicked them, and mean them so
    for (DrawnSide& side : drawn) side.IsRest = false;
  return drawn;
}

Distance2 GetPlaceOf(const WallKnot1& end, const WallPlaces& places) {
  const WallPlace& place = *std::ranges::find(places, Ref<Wall>(end.Wall), &WallPlace::Wall);
  return place.Wall->StartKnot.get() == &end ? place.Start : place.End;
}

// The best of these ways to close the outline that the room has space for.
std::optional<Meeting> FindSpace(const Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& other,
                                 const Walls& walls, const std::vector<Explanation>& ways) {
  // Where the room has no space for the best ways, it hardly has some for the others, and drags can't wait. But a wall
  // may be missing though no way without it has space.
  constexpr int mostTries = 20;
  int tries[2] = {};
  for (const Explanation& way : ways) {
    if (tries[way.IsWallMissing]++ >= mostTries) continue;
    const Distance2 fixed = walls[way.Fixed]->StartKnot->Location;
    Meeting meeting{brought, other,
                    GivingWay::PlaceWalls(walls, way.Sides, way.Fixed, {fixed.X.ToMM(), fixed.Y.ToMM()}),
                    way.IsWallMissing};
    for (size_t i = 0; i < walls.size(); i++) meeting.Places[i].Turned = Angle::FromRadians(float(way.Turns[i]));
    if (!WallConstraint::IsConstrainedMeeting(room, meeting)) return meeting;
  }
  return {};
}

WallPlaces MoveBy(Distance2 way, const Walls& walls) {
  return SelectArray(walls, [&](const Ref<Wall>& wall) {
    return WallPlace{wall, wall->StartKnot->Location + way, wall->EndKnot->Location + way};
  });
}

// How `brought` joins the end of another outline, which moves all of its own.
std::optional<Meeting> FindMeetingWithOther(const Room& room, const Ref<WallKnot1>& brought,
                                            const Ref<WallKnot1>& other, const Walls& walls) {
  const Distance2 gap = other->Location - brought->Location;
  if (!IsTooShort(other->Location.DistanceTo(brought->Location))) return {};
  const Meeting meeting{brought, other, MoveBy(gap, walls)};
  return WallConstraint::IsConstrainedMeeting(room, meeting) ? std::nullopt : std::optional(meeting);
}

// Whether drawing began with the wall at `other`: the walls of a room stand in the order in which they came.
bool BeganAt(const WallKnot1& other, const WallKnot1& brought, const Room& room) {
  const auto getOrder = [&](const WallKnot1& end) { return std::ranges::find(room.Walls, Ref<Wall>(end.Wall)); };
  return getOrder(other) < getOrder(brought);
}

// Whether drawing began with the last wall of the outline, and `brought` is at the first one.
bool BeganAtEnd(const Room& room, const Walls& walls, const WallKnot1& brought, const WallKnot1& other) {
  const WallKnot1& first = BeganAt(other, brought, room) ? other : brought;
  return Ref<Wall>(first.Wall) == walls.back();
}

// Whether a wall was removed at this end, and no length has changed since.
bool IsAsOpened(const WallKnot1& end) {
  return end.OpenedAt && end.OpenedAt->EpsilonEquals(end.Location, Distance::FromMM(Tolerances::Unseen));
}

}  // namespace

Distance2 Meeting::GetCorner() const { return GetPlaceOf(*Brought, Places); }

std::optional<Meeting> FindMeeting(const Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& meant) {
  const Walls walls = GetOutline(brought->Wall);
  for (const Ref<WallKnot1>& end : GetEndsToJoin(room, brought, brought->Location)) {
    if (meant && end != meant) continue;
    if (!std::ranges::count(walls, Ref<Wall>(end->Wall))) {
      if (const auto meeting = FindMeetingWithOther(room, brought, end, walls)) return meeting;
      continue;
    }
    const std::vector<DrawnSide> sides = GetDrawnSides(walls);
    const bool beganAtEnd = BeganAtEnd(room, walls, *brought, *end);
    const double limit = meant ? HUGE_VAL : MeantOutline::GetPriceToGoOn(sides, beganAtEnd);
    std::vector<Explanation> ways = MeantOutline::Explain(sides, beganAtEnd);
    std::erase_if(ways, [&](const Explanation& way) { return way.IsWallMissing || way.Price >= limit; });
    if (const auto meeting = FindSpace(room, brought, end, walls, ways)) return meeting;
  }
  return {};
}

std::optional<Meeting> FindLastMeeting(const Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& other,
                                       LastWall last) {
  const Walls walls = GetOutline(brought->Wall);
  if (!std::ranges::count(walls, Ref<Wall>(other->Wall))) return {};
  // What was closed before has fitted, so nothing of it is wrong.
  if (last != LastWall::DrawnSquare && IsAsOpened(*brought) && IsAsOpened(*other) &&
      !IsTooShort(brought->Location.DistanceTo(other->Location)))
    if (const Meeting asItWas{brought, other, MoveBy({}, walls), true};
        !WallConstraint::IsConstrainedMeeting(room, asItWas))
      return asItWas;
  const std::vector<DrawnSide> sides = GetDrawnSides(walls);
  std::vector<Explanation> ways =
      MeantOutline::Explain(sides, BeganAtEnd(room, walls, *brought, *other), last != LastWall::Free);
  if (last == LastWall::DrawnSquare) {
    const double limit = MeantOutline::GetPriceOfTwoWalls(sides);
    const bool canMissTwo = MeantOutline::CanMissTwoWalls(sides, Ref<Wall>(other->Wall) == walls.back());
    std::erase_if(ways, [&](const Explanation& way) {
      const bool isMisread = !canMissTwo && way.Mistakes == 1;
      return way.IsMissingSlanted || (way.Price >= limit && !isMisread);
    });
  }
  return FindSpace(room, brought, other, walls, ways);
}

Ref<CommandBase> MakeJoiningCommand(Room& room, const Meeting& meeting) {
  const Ref<CompositeCommand> joining = New<CompositeCommand>();
  joining->Add(GivingWay::MakeFittingCommand(room, meeting.Places));
  joining->Add(New<JoinKnotsCommand>(room, meeting.Brought, meeting.Other, meeting.GetCorner()));
  joining->Add(New<TurnBodiesOutwardsCommand>(room));
  return joining;
}

void Close(Room& room, const Meeting& meeting, Distance thickness, ICommandsAcceptor& acceptor) {
  if (!meeting.IsWallMissing) return acceptor.Do(MakeJoiningCommand(room, meeting));
  acceptor.Do(GivingWay::MakeFittingCommand(room, meeting.Places));
  const auto creation =
      New<CreateAttachedWallCommand>(room, meeting.Brought->Location, meeting.Other->Location, thickness, false);
  acceptor.Do(creation);
  acceptor.Do(New<SetWallMeasureCommand>(creation->NewWall, GivingWay::GetMeasure(*creation->NewWall)));
  acceptor.Do(New<TurnBodiesOutwardsCommand>(room));
}

}  // namespace tessor
