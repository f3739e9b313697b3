#pragma once
#include <functional>

#include "model/elements/SurfaceRegion.h"

namespace tessor {

class ConstructionFace;
struct Room;

// Keeps tiles in their places while their surfaces change: whole tiles at an edge stay at that edge. On walls and
// slopes, those that continue the tiles of the floor go with them, and all keep their height above it. The others go
// with the middle of their surface.
//
// A region remembers its last surfaces. One that comes back, by undo or by hand, gets the start that it had.
namespace TileStarts {

// To be called once all faces and surfaces are up to date, before the areas that are drawn on them: those go with the
// tiles. What the regions remember is how they were after the last update, as undo can already have put a start back
// whose surface isn't rebuilt yet.
void Follow(const Room& room);

// To be called once the regions are up to date, too. `isChanged` tells whether a face has looked otherwise after the
// last update, or had another covering.
void Remember(const Room& room, const std::function<bool(const ConstructionFace&)>& isChanged);

// Whether the tiles of a surface lie as after the last update, but for what Follow has moved.
bool HaveFollowed(const std::vector<Ref<ConstructionFace>>& surface);

// Lets the covering of a face start where that of `leader`, a face in the same plane, does.
void AlignTiles(const ConstructionFace& face, const ConstructionFace& leader);

// The placement of a region that is moved, resized or turned. Whole tiles at its edges stay at those edges.
RegionPlacement Place(const SurfaceRegion& region, const AffineTransform& transform);

}  // namespace TileStarts

}  // namespace tessor
