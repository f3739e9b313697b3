#pragma once
#include "geometry/shapes/AffineTransform.h"
#include "math/measurements/Distance2.h"

namespace tessor {

struct Construction;
struct Room;
struct SurfaceRegion;

// Keeps tiles in their places while their surfaces change: whole tiles at an edge stay at that edge. On walls and
// slopes, all others go with the tiles of the floor, and keep their height above it. Elsewhere they go with the middle
// of their surface.
//
// A region remembers its last surfaces. One that comes back, by undo or by hand, gets the start that it had.
namespace TileStarts {

// To be called before the element's faces are rebuilt. For the walls, slopes, floor and ceiling, that is before any of
// them is.
void Remember(const Room& room, const Construction& element);
// To be called once the faces and the Transform of their background regions are up to date: for the floor first, then
// for the other elements whose faces have changed.
void Follow(const Room& room, const Construction& element);

// The StartingPointOffset with which a region's tiles stay at its edges when it gets another Transform.
Distance2 GetOffsetAfter(const SurfaceRegion& region, const AffineTransform& transform);

}  // namespace TileStarts

}  // namespace tessor
