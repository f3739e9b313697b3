/*
 * Counts how often the walls of a room meet each knot, and checks at each meeting that the knot
 * and its walls point at each other. A wrong link throws at once, while a null knot or a joint met
 * only once gives false.
 */
#include "model/room/RoomVerifier.h"

#include <algorithm>
#include <unordered_map>

#include "model/elements/Wall.h"
#include "model/room/Room.h"

namespace tessor {
namespace {

void Require(bool holds, const char* message) {
  if (!holds) throw InvalidOperationError(message);
}

void VerifyOpenEnd(const WallKnot1& knot, int timesMet) {
  Require(timesMet == 1, "WallKnot1 must be met only once.");
  const Ref<Wall> wall = knot.Wall;
  Require(bool(wall), "WallKnot1 must be attached");
  Require(wall->StartKnot.get() == &knot || wall->EndKnot.get() == &knot, "WallKnot1 is not properly referenced");
}

void VerifyJoint(const WallKnot2& knot, int timesMet) {
  const Ref<Wall> previous = knot.PreviousWall, next = knot.NextWall;
  Require(previous && next, "Wallknot2 must have 2 walls attached.");
  Require(previous->EndKnot.get() == &knot && next->StartKnot.get() == &knot, "Knot is not properly shared");
  // The count comes from the walls, not from the joint, so a third wall that uses the joint is
  // noticed although the joint itself links to two.
  Require(timesMet <= 2, "Wallknot2 must be met maximum twice.");
}

}  // namespace

bool RoomVerifier::VerifyWallsConnections(const Room& room) {
  std::unordered_map<Ref<WallKnot>, int> timesMet;
  for (const Ref<Wall>& wall : room.Walls) {
    if (!wall->StartKnot || !wall->EndKnot) return false;
    for (const Ref<WallKnot>& knot : {wall->StartKnot, wall->EndKnot}) {
      const int times = ++timesMet[knot];
      if (const Ref<WallKnot1> openEnd = As<WallKnot1>(knot)) VerifyOpenEnd(*openEnd, times);
      if (const Ref<WallKnot2> joint = As<WallKnot2>(knot)) VerifyJoint(*joint, times);
    }
  }
  // A joint met once links to a wall that room.Walls lacks. If one wall of a closed outline of 4
  // is taken off the list, two joints are met once and the result is false.
  return std::ranges::all_of(timesMet, [](const auto& met) { return As<WallKnot1>(met.first) || met.second == 2; });
}

}  // namespace tessor
