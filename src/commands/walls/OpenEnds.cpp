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
