#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;
struct WallKnot1;

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room);

// The open end that is meant when another one is brought to this position; or none. It takes what comes over its
// marker, and whatever would leave a gap too narrow for a wall.
Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, float zoom);
// The same, if the walls allow the other end to be moved there.
Ref<WallKnot1> FindEndToJoin(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, float zoom);

}  // namespace tessor
