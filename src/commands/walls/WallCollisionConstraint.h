#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

// Checks that walls don't overlap in the plan. All functions but CanBeJoined return true if the change is forbidden.
// Unless said otherwise, `room` is a copy of the room in which the change has already been made.
namespace tessor {

struct Room;
struct Wall;
struct WallKnot1;

namespace WallCollisionConstraint {

// Whether one of the moved walls overlaps a wall that wasn't moved.
bool Collides(const Room& room, const std::vector<Ref<Wall>>& moved);
// Like Collides, but two moved walls that overlap each other count too.
bool CollidesAnywhere(const Room& room, const std::vector<Ref<Wall>>& moved);

// Whether there is an open end near `knot` to which it can be joined without an overlap. This excuses a collision,
// since an open end is usually dragged through the wall that it is about to be joined to.
bool CanBeJoined(const Room& room, const Ref<WallKnot1>& knot);

// Whether a new wall, drawn from an end of previousWall, would overlap another wall. `room` is the real room here.
bool ConstrainWallCreation(const Room& room, Distance2 mousePosition, Distance2 wallStart, const Wall& previousWall,
                           bool inverse);

}  // namespace WallCollisionConstraint

}  // namespace tessor
