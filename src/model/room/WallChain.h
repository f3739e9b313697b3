#pragma once
#include <algorithm>
#include <vector>

#include "model/elements/WallKnot.h"

// Walks along the chains of joined walls. Every list returned is a copy, so callers may edit the room while iterating.
// What else is asked of a wall or a room is in WallExtensions.h and RoomExtensions.h of model/derived.
namespace tessor {

struct Room;

namespace WallExtensions {

// The wall's neighbours in its chain; null at an open end.
Ref<Wall> NextWall(const Wall& wall);
Ref<Wall> PreviousWall(const Wall& wall);

}  // namespace WallExtensions

namespace RoomExtensions {

// Every knot once, in the order of the walls.
std::vector<Ref<WallKnot>> EnumerateKnots(const Room& room);

// The walls chain by chain, each from its first wall to its last. In a room without open chains this is the outline
// that the first wall belongs to, from that wall on.
std::vector<Ref<Wall>> EnumerateWallsInDirectOrder(const Room& room);
// The knots of EnumerateWallsInDirectOrder: all joints, and both ends of each open chain. Empty without walls.
std::vector<Ref<WallKnot>> TryEnumerateKnotsInOrder(const Room& room);

// The first knot of this kind that is at most epsilon away from the location in x and in y.
template <class T = WallKnot>
Ref<T> GetWallKnotAtLocation(const Room& room, Distance2 location, Distance epsilon,
                             const std::vector<Ref<WallKnot>>& except = {}) {
  for (const Ref<WallKnot>& knot : EnumerateKnots(room)) {
    if (!knot->Location.EpsilonEquals(location, epsilon) || std::ranges::count(except, knot)) continue;
    if (Ref<T> found = As<T>(knot)) return found;
  }
  return {};
}

}  // namespace RoomExtensions

}  // namespace tessor
