/*
 * Follows the links from wall to knot to wall, to list a room's walls and knots in the order in
 * which they join. NextWall and PreviousWall take one step, and only a WallKnot2 leads on. Open
 * chains are found by their last wall and walked backwards; a closed outline is walked forwards. A
 * set of the walls already met ends each walk, which would otherwise circle a closed outline
 * forever.
 */
#include "model/room/WallChain.h"

#include <unordered_set>

#include "model/elements/Wall.h"
#include "model/room/Room.h"

namespace tessor {

Ref<Wall> WallExtensions::NextWall(const Wall& wall) {
  if (const Ref<WallKnot2> joint = As<WallKnot2>(wall.EndKnot)) return joint->NextWall;
  return {};
}

Ref<Wall> WallExtensions::PreviousWall(const Wall& wall) {
  if (const Ref<WallKnot2> joint = As<WallKnot2>(wall.StartKnot)) return joint->PreviousWall;
  return {};
}

namespace RoomExtensions {
namespace {

using WallSet = std::unordered_set<Ref<Wall>>;

// The walls of the open chain that ends with `last`, from first to last. The search stops at a wall already in `met`,
// as wrongly linked knots may form a cycle.
std::vector<Ref<Wall>> ChainThatEndsWith(const Ref<Wall>& last, WallSet& met) {
  std::vector<Ref<Wall>> chain;
  for (Ref<Wall> wall = last; wall && met.insert(wall).second; wall = WallExtensions::PreviousWall(*wall))
    chain.push_back(wall);
  std::ranges::reverse(chain);
  return chain;
}

std::vector<Ref<Wall>> OutlineFrom(const Ref<Wall>& first) {
  std::vector<Ref<Wall>> outline;
  WallSet met;
  for (Ref<Wall> wall = first; wall && met.insert(wall).second; wall = WallExtensions::NextWall(*wall))
    outline.push_back(wall);
  return outline;
}

}  // namespace

std::vector<Ref<WallKnot>> EnumerateKnots(const Room& room) {
  std::vector<Ref<WallKnot>> knots;
  std::unordered_set<Ref<WallKnot>> met;
  for (const Ref<Wall>& wall : room.Walls)
    for (const Ref<WallKnot>& knot : {wall->StartKnot, wall->EndKnot})
      if (knot && met.insert(knot).second) knots.push_back(knot);
  return knots;
}

std::vector<Ref<Wall>> EnumerateWallsInDirectOrder(const Room& room) {
  std::vector<Ref<Wall>> walls;
  WallSet met;
  for (const Ref<Wall>& wall : room.Walls) {
    // The last wall of an open chain stands for the whole chain. If the list holds C, A, B and
    // they join as A, B, C, the walk starts at C and adds A, B, C.
    if (!As<WallKnot1>(wall->EndKnot)) continue;
    const std::vector<Ref<Wall>> chain = ChainThatEndsWith(wall, met);
    walls.insert(walls.end(), chain.begin(), chain.end());
  }
  if (walls.empty()) return room.Walls.empty() ? walls : OutlineFrom(room.Walls.front());
  // Beside open chains, the walls of closed outlines follow in the order of the room's list, not
  // in the order in which they join.
  for (const Ref<Wall>& wall : room.Walls)
    if (met.insert(wall).second) walls.push_back(wall);
  return walls;
}

std::vector<Ref<WallKnot>> TryEnumerateKnotsInOrder(const Room& room) {
  std::vector<Ref<WallKnot>> knots;
  for (const Ref<Wall>& wall : EnumerateWallsInDirectOrder(room)) {
    knots.push_back(wall->StartKnot);
    // A joint at the end of a wall is also the start knot of the next wall, so adding it here
    // would list it twice. An open chain of 3 walls gives 4 knots, and so does a closed outline of
    // 4 walls.
    if (As<WallKnot1>(wall->EndKnot)) knots.push_back(wall->EndKnot);
  }
  return knots;
}

}  // namespace RoomExtensions

}  // namespace tessor
