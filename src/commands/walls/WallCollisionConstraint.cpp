#include "commands/walls/WallCollisionConstraint.h"

#include <algorithm>

#include "commands/walls/WallAddRemoveHelper.h"
#include "commands/walls/WallConstraint.h"
#include "math/polygons/PolygonIntersection.h"
#include "model/derived/TopViewOutlines.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/RoomClone.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

constexpr float CollisionTolerance = 0.01f;  // mm: walls that touch don't collide

using Outline = std::vector<Float2>;

Outline GetOutline(const Wall& wall) { return Distance2::ToNativeArray(GetTopViewWallPolygon(wall)); }

// Neighbours nearly in line are exempt from the overlap test, since their bodies may overlap by a sliver. How sharply
// walls may be folded is checked separately, by Settings::MinimumWallAngle.
bool IsNeighborInLine(const Wall& wall, const Wall& other) {
  const auto goesOnTo = [](const Wall& previous, const Wall& next) {
    return WallExtensions::NextWall(previous).get() == &next && IsSlightTurn(GetPlan(previous), GetPlan(next));
  };
  return goesOnTo(wall, other) || goesOnTo(other, wall);
}

bool Overlap(const Wall& wall, const Outline& outline, const Wall& other) {
  return !IsNeighborInLine(wall, other) &&
         PolygonIntersection::CheckPolygonIntersection(outline, GetOutline(other), CollisionTolerance);
}

bool CollidesWithAny(const Wall& wall, const std::vector<Ref<Wall>>& others) {
  const Outline outline = GetOutline(wall);
  return std::ranges::any_of(
      others, [&](const Ref<Wall>& other) { return other.get() != &wall && Overlap(wall, outline, *other); });
}

using WallAddRemoveHelper::FindOpenEnd;

// Whether a new wall can be joined to the open end at its target without an overlap.
bool CanConnect(const Room& room, Distance2 start, Distance2 target, Distance thickness) {
  const Ref<Room> trial = RoomClone(room).GetClonedRoom();
  const Ref<WallKnot1> from = FindOpenEnd(*trial, start), to = FindOpenEnd(*trial, target);
  if (!to || from == to) return false;

  const bool reverse = WallAddRemoveHelper::IsReversed(*trial, start, target);
  if (reverse) std::swap(start, target);
  const Ref<Wall> wall = New<Wall>();
  wall->Thickness = thickness;
  WallAddRemoveHelper::CreateAttachedWall(*trial, start, target, wall, false, reverse);
  return !CollidesWithAny(*wall, trial->Walls);
}

bool HasOpenEndAt(const Wall& wall, Distance2 location) {
  constexpr Distance reach = Distance::FromMM(1);
  return std::ranges::any_of(
      std::initializer_list<Ref<WallKnot>>{wall.StartKnot, wall.EndKnot},
      [&](const Ref<WallKnot>& knot) { return As<WallKnot1>(knot) && knot->Location.DistanceTo(location) <= reach; });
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

bool WallCollisionConstraint::CanBeJoined(const Room& room, const Ref<WallKnot1>& knot) {
  const Ref<WallKnot1> target = FindOpenEnd(room, knot->Location, {knot});
  if (!target || WallConnectionConstraint::ConstrainKnotConnection(room, knot, target)) return false;

  const RoomClone trial(room);
  const Ref<WallKnot1> end = As<WallKnot1>(trial.GetClonedKnot(*knot));
  const Ref<Wall> wall = end->Wall;
  JoinKnotsHelper::JoinKnots(*end, *As<WallKnot1>(trial.GetClonedKnot(*target)), target->Location);
  return !CollidesWithAny(*wall, trial.GetClonedRoom()->Walls);
}

bool WallCollisionConstraint::ConstrainWallCreation(const Room& room, Distance2 mousePosition, Distance2 wallStart,
                                                    const Wall& previousWall, bool inverse) {
  if (CanConnect(room, wallStart, mousePosition, previousWall.Thickness)) return false;

  WallPlan plan{wallStart, mousePosition, previousWall.Thickness};
  if (inverse) std::swap(plan.Start, plan.End);
  const Outline outline = Distance2::ToNativeArray(GetTopViewWallPolygon(plan));
  return std::ranges::any_of(room.Walls, [&](const Ref<Wall>& wall) {
    return wall.get() != &previousWall && !HasOpenEndAt(*wall, mousePosition) &&
           PolygonIntersection::CheckPolygonIntersection(outline, GetOutline(*wall));
  });
}

}  // namespace tessor
