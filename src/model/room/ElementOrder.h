#pragma once
#include <vector>

#include "utility/Ref.h"

// A room's elements in an order that is the same after the room is saved and opened again, which the order of its own
// lists is not.
namespace tessor {

struct Mural;
struct Room;
struct Wall;
struct WallKnot;

// The walls chain by chain, followed by the walls of any further closed outlines.
std::vector<Ref<Wall>> OrderWalls(const Room& room);
// The knots along these walls.
std::vector<Ref<WallKnot>> OrderKnots(const Room& room);
// The murals in this order: blocks, sanitary murals, other free murals, corner murals.
std::vector<Ref<Mural>> OrderMurals(const Room& room);

}  // namespace tessor
