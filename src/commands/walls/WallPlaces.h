#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/vectors/Angle.h"
#include "utility/Ref.h"

namespace tessor {

struct CommandBase;
struct Room;
struct Wall;

// Where a wall is to start and end. Walls that share a corner agree on its place.
struct WallPlace {
  Ref<tessor::Wall> Wall;
  Distance2 Start, End;
  Angle Turned{};  // by that, as the other walls need it
};
using WallPlaces = std::vector<WallPlace>;

}  // namespace tessor
