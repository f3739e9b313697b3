/*
 * Finds the wall ends that have no second wall, and picks the one to which a dragged end can be
 * connected.
 */
#include "views/plan/floor/tools/OpenEnds.h"

#include "commands/walls/WallConstraint.h"
#include "model/elements/Wall.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "views/drawers/WallDrawer.h"

namespace tessor {

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room) {
  std::vector<Ref<WallKnot1>> openEnds;
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(room))
    if (const auto openEnd = As<WallKnot1>(knot)) openEnds.push_back(openEnd);
  return openEnds;
}

// Returns the first match in the order of the knots, which need not be the nearest. Ends of the
// brought wall itself are skipped, so a wall is never joined to itself.
Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, float zoom) {
  for (const Ref<WallKnot1>& end : GetOpenEnds(room)) {
    const bool isNear = WallDrawer::IsOverWallKnot(*end, position, zoom) ||
                        end->Location.DistanceTo(position) < Settings::MinimumWallLength;
    if (isNear && Ref<Wall>(end->Wall) != Ref<Wall>(brought->Wall) &&
        !WallConnectionConstraint::ConstrainKnotConnection(room, brought, end))
      return end;
  }
  return {};
}

Ref<WallKnot1> FindEndToJoin(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, float zoom) {
  const Ref<WallKnot1> end = FindEndNear(room, brought, position, zoom);
  // Only the end that was found is tested: if moving there is forbidden, no other end is tried.
  if (end && WallConstraint::IsConstrainedKnot(room, *brought, end->Location - brought->Location, false)) return {};
  return end;
}

}  // namespace tessor
