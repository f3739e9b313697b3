#pragma once
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

class ConstructionFace;
struct Room;
struct Wall;

// What is drawn below the regions of a face, so that one sees where in the room they lie. The pointer doesn't find it.
namespace Linings {

using Shapes = std::vector<Ref<IUiAdapterShape>>;

// The shapes drawn below the floor's regions: the walls, murals and objects, seen from above.
Shapes FloorLining(const Room& room);
// The wall's front face and the objects that stand near the wall, in the plane of that face or of another one in line.
Shapes WallLining(const Wall& wall, const Room& room, const ConstructionFace& inPlaneOf);

}  // namespace Linings

}  // namespace tessor
