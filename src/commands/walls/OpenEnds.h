#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "model/elements/WallKnot.h"

// The ends of an outline that isn't closed yet.
namespace tessor {

struct Room;

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room);

// With right angles, the pointer means an open end that is at most this far away, however near the view is.
constexpr Distance PointerReach = Distance::FromMM(50);

// The open ends of other walls to which `brought` can be joined, the nearest one to `position` first.
std::vector<Ref<WallKnot1>> GetEndsToJoin(const Room& room, const Ref<WallKnot1>& brought, Distance2 position);
// The nearest one; null if none is at most `reach` away.
Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, Distance reach);

}  // namespace tessor
