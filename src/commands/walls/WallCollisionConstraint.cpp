/*
 * Tests the plan outlines of moved walls against other walls of the same room and stops at the
 * first overlap. Both public functions go through CollidesWithAny and differ only in the walls
 * they compare with. Walls are told apart by identity, so `moved` must hold walls of the very room
 * that is passed in.
 */
#include "commands/walls/WallCollisionConstraint.h"

#include <algorithm>

#include "math/polygons/PolygonIntersection.h"
#include "model/derived/TopViewOutlines.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

using Outline = std::vector<Float2>;

Outline GetOutline(const Wall& wall) { return Distance2::ToNativeArray(GetTopViewWallPolygon(wall)); }

// Neighbours nearly in line are exempt from the overlap test, since their bodies may overlap by a sliver. How sharply
// walls may be folded is checked separately, by Settings::MinimumWallAngle.
bool IsNeighborInLine(const Wall& wall, const Wall& other) {
  // Looks only from the earlier wall to the later one, hence the two calls below with the walls
  // exchanged. At an open end no next wall matches, so the result is false.
  const auto goesOnTo = [](const Wall& previous, const Wall& next) {
    return WallExtensions::NextWall(previous).get() == &next && IsSlightTurn(GetPlan(previous), GetPlan(next));
  };
  return goesOnTo(wall, other) || goesOnTo(other, wall);
}

bool Overlap(const Wall& wall, const Outline& outline, const Wall& other) {
  return !IsNeighborInLine(wall, other) &&
         PolygonIntersection::CheckPolygonIntersection(outline, GetOutline(other), Tolerances::Rounding);
}

bool CollidesWithAny(const Wall& wall, const std::vector<Ref<Wall>>& others) {
  const Outline outline = GetOutline(wall);
  // When CollidesAnywhere calls this, the moved wall is itself in the list, and without the
  // identity check it would be tested against its own outline.
  return std::ranges::any_of(
      others, [&](const Ref<Wall>& other) { return other.get() != &wall && Overlap(wall, outline, *other); });
}

}  // namespace

bool WallCollisionConstraint::Collides(const Room& room, const std::vector<Ref<Wall>>& moved) {
  std::vector<Ref<Wall>> others = room.Walls;
  std::erase_if(others, [&](const Ref<Wall>& wall) { return std::ranges::count(moved, wall) > 0; });
  return std::ranges::any_of(moved, [&](const Ref<Wall>& wall) { return CollidesWithAny(*wall, others); });
}

bool WallCollisionConstraint::CollidesAnywhere(const Room& room, const std::vector<Ref<Wall>>& moved) {
  return std::ranges::any_of(moved, [&](const Ref<Wall>& wall) { return CollidesWithAny(*wall, room.Walls); });
}

}  // namespace tessor
