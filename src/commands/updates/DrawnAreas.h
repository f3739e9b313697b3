#pragma once
#include "commands/updates/AreaChange.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

// Keeps drawn areas at the edges of their surface while it changes. A side that was put at the end of a wall, at the
// ceiling, or at an opening or a block stays there, and so does the side of another area that is in line with it and
// touches it. All other sides stay where they are on the face, except that a border keeps its width and goes along with
// its edge, as does an area that would vanish: a shower, if its wall is dragged in by more than its width. What other
// tiles leave of a wall up to its corner is no border, however narrow, and is stretched.
//
// Along a wall whose length was corrected, all sides are placed together, as PlacesAlong says. That is reckoned from
// where they lay before the first correction since anything was drawn or moved by hand, so neither a wrong length nor
// the order of corrections leaves a trace.
//
// If a measure of the room is corrected, areas go on touching the blocks that they touched. If a block is pushed, only
// what was put at it goes along, and files don't tell what that was.
//
// An area that takes the places of whole tiles goes with them: a decor stays the tile that it was, and a row stays one.
// On a wall that was corrected, what touches it goes along, and a row that ends where the tiles below it do goes on to.
// But a border at the free edge of a tiled area stays there, and so does a decor that is as narrow. If something has
// come or gone, such as a forgotten niche, areas stay, and only a decor goes to the nearest joints.
//
// An area remembers the places that it has had. If its surface comes back, by undo or by hand, so does its place. Its
// tiles are laid by TileStarts.
namespace DrawnAreas {

// A face with the areas that are drawn on it.
struct CoveredFace {
  std::vector<Ref<SurfaceRegion>> Areas;  // the lowest first
  EdgeChange Edges;
  TiledSurface Surface;
  Ref<SurfaceRegion> Background;  // what lies below them all
};

// To be called with all faces in one plane that have areas, whenever the edges of their surfaces may have changed, or
// the tiles below or beside the areas have moved. Tells for each face whether any area or its tiles have moved.
std::vector<bool> Follow(const std::vector<CoveredFace>& plane);

// To be called once the areas are cut from what lies below them. `seen` is what would be seen of the surface without
// them.
void RememberTilesBelow(const std::vector<Ref<SurfaceRegion>>& areas, const TiledSurface& face,
                        const SurfaceRegion& background, const Area& seen);

}  // namespace DrawnAreas

}  // namespace tessor
