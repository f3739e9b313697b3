/*
 * Collects a room's knots of type WallKnot1, drops those that a brought end can't join, sorts the
 * rest by distance and takes the first one if it lies within reach.
 */
#include "commands/walls/OpenEnds.h"

#include <algorithm>

#include "commands/walls/WallConstraint.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"

namespace tessor {

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room) {
  std::vector<Ref<WallKnot1>> openEnds;
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(room))
    if (const auto openEnd = As<WallKnot1>(knot)) openEnds.push_back(openEnd);
  return openEnds;
}

std::vector<Ref<WallKnot1>> GetEndsToJoin(const Room& room, const Ref<WallKnot1>& brought, Distance2 position) {
  std::vector<Ref<WallKnot1>> ends = GetOpenEnds(room);
  // Comparing the walls also drops `brought` itself, while the far end of a longer outline can
  // stay, so that the outline can be closed.
  std::erase_if(ends, [&](const Ref<WallKnot1>& end) {
    return Ref<Wall>(end->Wall) == Ref<Wall>(brought->Wall) ||
           WallConnectionConstraint::ConstrainKnotConnection(room, brought, end);
  });
  // Ends that are equally far away keep the order of the room's knots.
  std::ranges::stable_sort(ends, {}, [&](const Ref<WallKnot1>& end) { return end->Location.DistanceTo(position); });
  return ends;
}

Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, Distance reach) {
  const std::vector<Ref<WallKnot1>> ends = GetEndsToJoin(room, brought, position);
  return !ends.empty() && ends.front()->Location.DistanceTo(position) <= reach ? ends.front() : Ref<WallKnot1>();
}

}  // namespace tessor
