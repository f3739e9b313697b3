#pragma once
#include "model/tiling/TilePattern.h"

namespace tessor {

struct SurfaceRegion;

// Where the pattern of this region is laid.
TilingPlace GetTilingPlace(const SurfaceRegion& region);

// Whether faces side by side with these two coverings look like one surface. Both may be bare.
bool HaveSameCovering(const SurfaceRegion& a, const SurfaceRegion& b);

}  // namespace tessor
