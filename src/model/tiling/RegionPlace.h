#pragma once
#include "model/elements/KeyPoint.h"
#include "model/tiling/TilePattern.h"

namespace tessor {

struct SurfaceRegion;
struct TiledSurfaceRegion;

// Where the pattern of this region is laid.
TilingPlace GetTilingPlace(const SurfaceRegion& region);
// The StartingPointOffset with which the region has a whole tile at this point of its bounds.
Distance2 GetStartAtKeyPoint(const TiledSurfaceRegion& region, KeyPoint point);

// Whether faces side by side with these two coverings look like one surface. Both may be bare.
bool HaveSameCovering(const SurfaceRegion& a, const SurfaceRegion& b);

}  // namespace tessor
