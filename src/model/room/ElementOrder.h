#pragma once
#include <vector>

#include "utility/Ref.h"

// A room's elements in an order that is the same after the room is saved and opened again, which the order of its own
// lists is not.
namespace tessor {

struct Mural;
struct Room;
struct Wall;

// Chain by chain; then the walls of further closed outlines.
std::vector<Ref<Wall>> OrderWalls(const Room& room);
// Blocks, sanitary murals, other free murals, corner murals.
std::vector<Ref<Mural>> OrderMurals(const Room& room);

}  // namespace tessor
