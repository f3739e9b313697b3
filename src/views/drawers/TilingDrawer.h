#pragma once
#include <vector>

#include "math/vectors/Float4.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct ITilingSchema;
struct SurfaceRegion;
struct TiledSurfaceRegion;

// Tiles and their joints in the plane of the face that they cover.
namespace TilingDrawer {

using Shapes = std::vector<Ref<IUiAdapterShape>>;

// Draws the laid tiles, each coloured by whether it is whole, cut to half a tile or more, or cut to less.
Shapes DrawTiles(const TiledSurfaceRegion& region);
Shapes DrawJoints(const TiledSurfaceRegion& region, Float4 color, ZIndexHint hint);
// The joints that `region` would have with the tiling of `laidLike`.
Shapes DrawJoints(const SurfaceRegion& region, const TiledSurfaceRegion& laidLike, Float4 color, ZIndexHint hint);

// The outlines and joints of the regions, drawn below the room's elements in a plan or an elevation.
Shapes DrawTiling(const std::vector<Ref<TiledSurfaceRegion>>& regions);

}  // namespace TilingDrawer

}  // namespace tessor
