/*
 * Derives repeatable orders for walls, knots and murals from the room's lists. The order of the
 * knots follows from OrderWalls, while the murals are grouped by type.
 */
#include "model/room/ElementOrder.h"

#include <algorithm>

#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"

namespace tessor {

std::vector<Ref<Wall>> OrderWalls(const Room& room) {
  std::vector<Ref<Wall>> walls = RoomExtensions::EnumerateWallsInDirectOrder(room);
  // Equal counts are taken to mean that the walk has reached every wall. Otherwise the remaining
  // ones follow in the order of room.Walls.
  if (walls.size() == room.Walls.size()) return walls;
  for (const Ref<Wall>& wall : room.Walls)
    if (!std::ranges::count(walls, wall)) walls.push_back(wall);
  return walls;
}

std::vector<Ref<WallKnot>> OrderKnots(const Room& room) {
  std::vector<Ref<WallKnot>> knots;
  // Adjoining walls share a knot, so it is added only where it is first met.
  for (const Ref<Wall>& wall : OrderWalls(room))
    for (const Ref<WallKnot>& knot : {wall->StartKnot, wall->EndKnot})
      if (knot && !std::ranges::count(knots, knot)) knots.push_back(knot);
  return knots;
}

std::vector<Ref<Mural>> OrderMurals(const Room& room) {
  std::vector<Ref<Mural>> murals = room.Murals;
  // The stable sort keeps murals of equal rank in the order of room.Murals.
  std::ranges::stable_sort(murals, {}, [](const Ref<Mural>& mural) {
    return As<Block>(mural) ? 0 : As<SanitaryMural>(mural) ? 1 : As<FreeMural>(mural) ? 2 : 3;
  });
  return murals;
}

}  // namespace tessor
