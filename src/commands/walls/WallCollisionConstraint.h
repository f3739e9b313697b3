#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

// Walls must not overlap in the plan. Like all rules for walls these answer whether something is forbidden; the rooms
// are copies on which the change has been tried, unless said otherwise.
namespace tessor {

struct Room;
struct Wall;
struct WallKnot1;

namespace WallCollisionConstraint {

// Whether one of the moved walls overlaps another wall of the room.
bool Collides(const Room& room, const std::vector<Ref<Wall>>& moved);
// Also by overlapping each other.
bool CollidesAnywhere(const Room& room, const std::vector<Ref<Wall>>& moved);

// An open end is usually dragged through the wall that it is about to be joined to. Whether there is an open end near
// it to which it can be joined without an overlap.
bool CanBeJoined(const Room& room, const Ref<WallKnot1>& knot);

// A wall that doesn't exist yet, drawn from an end of the previous wall in the real room.
bool ConstrainWallCreation(const Room& room, Distance2 mousePosition, Distance2 wallStart, const Wall& previousWall,
                           bool inverse);

}  // namespace WallCollisionConstraint

}  // namespace tessor
