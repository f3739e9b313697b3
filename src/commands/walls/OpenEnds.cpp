#include "commands/walls/OpenEnds.h"

#include <algorithm>
#include <cmath>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/OrthoWallMoveHelper.h"
#include "commands/walls/ReverseOutlineCommand.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// Whether the wall at this open end meets its neighbour at a right angle.
bool IsSquareToNeighbor(const WallKnot1& end) {
  const Ref<Wall> wall = end.Wall;
  const Ref<WallKnot2> corner = As<WallKnot2>(WallTools::GetAnotherKnot(*wall, end));
  if (!corner) return false;
  const Ref<Wall> neighbor = WallTools::GetAnotherWall(*corner, *wall);
  constexpr float rounding = 0.001f;
  return std::abs(Float2::Dot(WallTools::GetDirection(*wall), WallTools::GetDirection(*neighbor))) < rounding;
}

}  // namespace

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room) {
  std::vector<Ref<WallKnot1>> openEnds;
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(room))
    if (const auto openEnd = As<WallKnot1>(knot)) openEnds.push_back(openEnd);
  return openEnds;
}

bool AreMeantToMeet(const Room& room, const WallKnot1& first, const WallKnot1& second) {
  const Distance gap = first.Location.DistanceTo(second.Location);
  if (gap <= SmallestOffset) return true;
  if (!WallConstraint::IsTooShort(gap)) return false;
  const auto getTurn = [&](const WallKnot1& from, const WallKnot1& to) {  // 1 is straight on, 0 square, -1 back
    const Distance2 start = WallTools::GetAnotherKnot(*Ref<Wall>(from.Wall), from)->Location;
    return Float2::Dot(start.DirectionTo(from.Location), from.Location.DirectionTo(to.Location));
  };
  constexpr float tolerance = 0.26f;  // the sine of 15°
  const auto [least, most] = std::minmax({getTurn(first, second), getTurn(second, first)});
  const bool hasSquareCorner = std::abs(least) < tolerance || std::abs(most) < tolerance;
  return !hasSquareCorner || least < -tolerance ||
         WallConstraint::IsConstrainedWallCreation(room, first.Location, second.Location);
}

Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, Distance reach) {
  for (const Ref<WallKnot1>& end : GetOpenEnds(room)) {
    if (end->Location.DistanceTo(position) <= std::max(reach, SmallestOffset) &&
        Ref<Wall>(end->Wall) != Ref<Wall>(brought->Wall) &&
        !WallConnectionConstraint::ConstrainKnotConnection(room, brought, end))
      return end;
  }
  return {};
}

Ref<WallKnot1> FindEndToJoin(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, Distance reach) {
  const Ref<WallKnot1> end = FindEndNear(room, brought, position, reach);
  if (end && WallConstraint::IsConstrainedKnot(room, *brought, end->Location - brought->Location, false)) return {};
  return end;
}

Distance GetReachOfTypedEnd(const Room& room, const Ref<WallKnot1>& end) {
  const Distance reach = Settings::MinimumWallLength;
  const Ref<WallKnot1> other = FindEndNear(room, end, end->Location, reach);
  if (!other) return Distance::Zero;
  const bool canStay = !WallConstraint::IsConstrainedKnot(room, *end, Distance2::Zero, false);
  return canStay && !AreMeantToMeet(room, *end, *other) ? Distance::Zero : reach;
}

Ref<CommandBase> MakeJoiningCommand(Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& end) {
  const Distance2 gap = end->Location - brought->Location;
  const Ref<CompositeCommand> joining = New<CompositeCommand>();
  if (IsSquareToNeighbor(*brought) && !WallConstraint::IsConstrainedKnot(room, *brought, gap, true))
    joining->Add(OrthoWallMoveHelper::GetOrthogonalMoveCommand(room, brought, gap));
  joining->Add(New<JoinKnotsCommand>(room, brought, end, end->Location));
  joining->Add(New<TurnBodiesOutwardsCommand>(room));
  return joining;
}

}  // namespace tessor
