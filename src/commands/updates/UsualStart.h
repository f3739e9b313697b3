#pragma once
#include <optional>

#include "geometry/Point2D.h"
#include "utility/Ref.h"

namespace tessor {

class BaseTilingSchema;
class ConstructionFace;
struct Room;
struct SurfaceRegion;
struct TiledSurfaceRegion;

// The tiles on which an area was drawn. Empty if there are none, and for a background.
Ref<TiledSurfaceRegion> GetTilesBelow(const Room& room, const SurfaceRegion& area, const Ref<ConstructionFace>& face);
// Where `tiles` start to take the places of those on which their area was drawn. nullopt if they have another size or
// direction, or if the area cuts any of those, as it was neither drawn from joint to joint nor on to the edge.
std::optional<Point2D> FindPlaceOfTilesBelow(const Room& room, const SurfaceRegion& area,
                                             const Ref<ConstructionFace>& face, const BaseTilingSchema& tiles);

// Where the planner lets `tiles` start in a region, as the centre of a tile in the face's plane. On the floor that is
// the middle between the walls. Elsewhere the centres of a column and of one of the floor's tiles meet, and the rows
// start with a whole tile at the bottom. So the joints continue those of the floor if its tiles are as wide as one or
// three of these, but not as two. Where tiles can take the places of those below their area, or whole columns fill it
// from joint to joint, they do.
Point2D GetUsualStart(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face,
                      const BaseTilingSchema& tiles);
// Whether the tiles of a region start where the planner lets them, and not where somebody has put them. Those that were
// laid on a wall before the floor got its tiles needn't meet their joints.
bool HasUsualStart(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face);

}  // namespace tessor
