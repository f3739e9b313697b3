#pragma once
#include "geometry/Point2D.h"
#include "utility/Ref.h"

namespace tessor {

class BaseTilingSchema;
class ConstructionFace;
struct Room;
struct SurfaceRegion;

// Where the planner lets `tiles` start in a region, as the centre of a tile in the face's plane. On the floor that is
// the middle between the walls. Elsewhere the joints continue those of the floor, and the rows start with a whole tile
// at the bottom. In an area that is drawn from joint to joint, or on to the edge, tiles take the places of those below
// it that have their size.
Point2D GetUsualStart(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face,
                      const BaseTilingSchema& tiles);
// Whether the tiles of a region start where the planner lets them, and not where somebody has put them. Those that were
// laid on a wall before the floor got its tiles needn't meet their joints.
bool HasUsualStart(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face);

}  // namespace tessor
