/*
 * Links walls and knots in both directions and measures the angles at joints. AttachStartKnot,
 * AttachEndKnot and SetWalls write the links, and AddWall and RemoveWall build on them. To turn an
 * open end into a joint or back, these two make a new knot at the same place, so a knot that a
 * caller held before is no longer the one the staying wall uses. The angles rest on the walls'
 * directions: the previous wall ends at the joint and the next one starts there.
 */
#include "model/room/WallTools.h"

#include <cmath>

#include "model/elements/Wall.h"

namespace tessor {

std::vector<Ref<Wall>> WallTools::GetWalls(const WallKnot& knot) {
  std::vector<Ref<Wall>> walls;
  if (const auto* openEnd = dynamic_cast<const WallKnot1*>(&knot)) walls = {openEnd->Wall};
  if (const auto* joint = dynamic_cast<const WallKnot2*>(&knot)) walls = {joint->PreviousWall, joint->NextWall};
  // A link that is not set gives a shorter list, not a null entry.
  std::erase(walls, nullptr);
  return walls;
}

Ref<WallKnot> WallTools::GetAnotherKnot(const Wall& wall, const WallKnot& knot) {
  if (wall.StartKnot.get() == &knot) return wall.EndKnot;
  if (wall.EndKnot.get() == &knot) return wall.StartKnot;
  throw InvalidOperationError("The wall neither starts nor ends at this knot.");
}

Ref<Wall> WallTools::GetAnotherWall(const WallKnot2& knot, const Wall& wall) {
  const Ref<Wall> previous = knot.PreviousWall, next = knot.NextWall;
  if (previous.get() == &wall) return next;
  if (next.get() == &wall) return previous;
  throw InvalidOperationError("This knot does not contain specified wall");
}

WallTools::WallDrawDirection WallTools::GetDrawDirection(const Wall& wall, const WallKnot& knot) {
  if (CanConnectWallWithKnots(*GetAnotherKnot(wall, knot), knot)) return WallDrawDirection::Unknown;
  return wall.StartKnot.get() == &knot ? WallDrawDirection::Outgoing : WallDrawDirection::Incoming;
}

void WallTools::AttachStartKnot(const Ref<Wall>& wall, const Ref<WallKnot1>& knot) {
  wall->StartKnot = knot;
  knot->Wall = wall;
}

void WallTools::AttachEndKnot(const Ref<Wall>& wall, const Ref<WallKnot1>& knot) {
  wall->EndKnot = knot;
  knot->Wall = wall;
}

// Knots that the walls had at these ends are replaced but not changed, so they still point to
// their walls.
void WallTools::SetWalls(const Ref<WallKnot2>& knot, const Ref<Wall>& previous, const Ref<Wall>& next) {
  knot->PreviousWall = previous;
  knot->NextWall = next;
  previous->EndKnot = knot;
  next->StartKnot = knot;
}

void WallTools::AddWall(const Ref<WallKnot>& knot, const Ref<Wall>& wall) {
  const Ref<WallKnot1> openEnd = As<WallKnot1>(knot);
  if (!openEnd) throw InvalidOperationError("No more than two walls can meet at a knot.");
  const Ref<Wall> present = openEnd->Wall;
  const Ref<WallKnot2> joint = MakeKnotAt<WallKnot2>(knot->Location);
  // If the present wall starts at the knot, the new one has to end there, or two walls would start
  // at one joint. The other end of the new wall is not set here.
  if (present->StartKnot == knot)
    SetWalls(joint, wall, present);
  else
    SetWalls(joint, present, wall);
}

void WallTools::RemoveWall(const Ref<WallKnot>& knot, const Wall& wall) {
  const Ref<WallKnot2> joint = As<WallKnot2>(knot);
  if (!joint) return;
  const Ref<WallKnot1> openEnd = MakeKnotAt<WallKnot1>(knot->Location);
  openEnd->OpenedAt = knot->Location;
  const Ref<Wall> previous = joint->PreviousWall, next = joint->NextWall;
  // The given wall must be one of the joint's two, as any wall other than the next one counts as
  // the previous.
  if (next.get() == &wall)
    AttachEndKnot(previous, openEnd);
  else
    AttachStartKnot(next, openEnd);
}

bool WallTools::CanConnectWallWithKnots(const WallKnot& knot1, const WallKnot& knot2) {
  return dynamic_cast<const WallKnot1*>(&knot1) && dynamic_cast<const WallKnot1*>(&knot2);
}

Angle WallTools::GetAngleBetweenWalls(const WallKnot2& knot) {
  // Both vectors point away from the joint, hence the minus for the previous wall, which runs
  // towards it.
  const Float2 next = GetDirection(*Ref<Wall>(knot.NextWall)), previous = -GetDirection(*Ref<Wall>(knot.PreviousWall));
  constexpr float fullTurn = 2 * MathF::PI;
  // The result lies between -180° and 180°, and the full turn added before fmod makes it positive.
  // For next = (1, 0) and previous = (0, 1) the cross product is 1 and the dot product 0, which
  // gives 90°. With the two swapped it is -90°, which becomes 270°.
  const float turn = std::atan2(Float2::ScalarCross(next, previous), Float2::Dot(next, previous));
  return Angle::FromRadians(std::fmod(turn + fullTurn, fullTurn));
}

bool WallTools::IsStraight(const WallKnot2& knot) {
  return (GetAngleBetweenWalls(knot) - Angle::FromDegrees(180)).Abs() <= Angle::FromDegrees(0.1f);
}

bool WallTools::IsConvex(const WallKnot2& knot) {
  // So 90° is convex and 270° is not. 179.95° is below 180° but counts as straight, so it is not
  // convex either.
  return GetAngleBetweenWalls(knot) < Angle::FromDegrees(180) && !IsStraight(knot);
}

Float2 WallTools::GetDirection(const Wall& wall) {
  return wall.StartKnot->Location.DirectionTo(wall.EndKnot->Location);
}

}  // namespace tessor
