#pragma once
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct Room;
struct Wall;

// What is drawn below the regions of a face, so that one sees where in the room they lie. The pointer doesn't find it.
namespace Linings {

using Shapes = std::vector<Ref<IUiAdapterShape>>;

// The shapes drawn below the floor's regions: the walls, murals and objects, seen from above.
Shapes FloorLining(const Room& room);
// The wall's front face and the objects that stand near the wall.
Shapes WallLining(const Wall& wall, const Room& room);

}  // namespace Linings

}  // namespace tessor
