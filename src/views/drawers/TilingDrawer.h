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

// Each piece in a colour that says how much of a tile it is.
Shapes DrawTiles(const TiledSurfaceRegion& region);
Shapes DrawJoints(const TiledSurfaceRegion& region, Float4 color, ZIndexHint hint);
// The joints that the region would have if it were laid like this one.
Shapes DrawJoints(const SurfaceRegion& region, const TiledSurfaceRegion& laidLike, Float4 color, ZIndexHint hint);

// The outlines and joints of all tiled regions, as they lie below what stands in a room.
Shapes DrawTiling(const std::vector<Ref<TiledSurfaceRegion>>& regions);

}  // namespace TilingDrawer

}  // namespace tessor
