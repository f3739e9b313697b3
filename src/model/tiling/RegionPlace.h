#pragma once
#include "model/tiling/TilePattern.h"
#include "utility/Ref.h"

namespace tessor {

class BaseTilingSchema;
struct SurfaceRegion;

// How the tiles of this region are laid. Empty for one without tiles.
Ref<BaseTilingSchema> GetSchema(const SurfaceRegion& region);

// Where the pattern of this region is laid.
TilingPlace GetTilingPlace(const SurfaceRegion& region);
TilingPlace GetTilingPlace(const SurfaceRegion& region, const Area& outline);
// The point of the face from which this region is laid.
Point2D GetStartOnFace(const SurfaceRegion& region);

// Whether faces side by side with these two coverings look like one surface. Both may be bare.
bool HaveSameCovering(const SurfaceRegion& a, const SurfaceRegion& b);

}  // namespace tessor
