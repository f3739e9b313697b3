#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;
struct WallKnot1;

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room);

// The open wall end that `brought` would connect to at `position`, or null. An end counts if `position` is over its
// marker, or so near that the gap would be too short for a wall.
Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, float zoom);
// Like `FindEndNear`, but null if the wall constraints forbid moving `brought` to the end that was found.
Ref<WallKnot1> FindEndToJoin(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, float zoom);

}  // namespace tessor
