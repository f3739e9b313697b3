#pragma once
#include <vector>

#include "utility/Ref.h"

// Checks whether walls overlap in the plan. `room` is a copy of the room in which the change has already been made.
namespace tessor {

struct Room;
struct Wall;

namespace WallCollisionConstraint {

// Whether one of the moved walls overlaps a wall that wasn't moved.
bool Collides(const Room& room, const std::vector<Ref<Wall>>& moved);
// Like Collides, but two moved walls that overlap each other count too.
bool CollidesAnywhere(const Room& room, const std::vector<Ref<Wall>>& moved);

}  // namespace WallCollisionConstraint

}  // namespace tessor
