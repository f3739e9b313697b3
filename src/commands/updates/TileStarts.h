#pragma once
#include "commands/updates/ObjectSet.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

class ConstructionFace;
struct Room;

// Keeps tiles where what they are laid from is, on whole surfaces and on drawn areas alike. That is the first of these
// that fits:
//  1. the tiles below an area, if its own have taken their places;
//  2. the outer end of the doorway in which the tiles of the floor were started, across its wall;
//  3. along a wall or slope, the joints of the floor;
//  4. an edge of the surface or the area at which whole tiles lie;
//  5. up a wall or slope, the height above the floor, and else the middle.
// It is told from how the tiles lie, when they are laid or somebody moves them. After any change of the room or of the
// area they lie as far from it as then, so the same room gives the same tiles. Where the faces of the surface are
// others now, the door has gone to another wall, or somebody has exchanged, moved or turned the tiles below or those of
// the floor, they stay, and it is told anew.
namespace TileStarts {

// To be called once all faces and surfaces are up to date, before the areas that are drawn on them: these are laid by
// Lay. Returns the faces on which the tiles of whole surfaces have moved, and those with areas that are laid from a
// floor whose tiles have.
ObjectSet Follow(const Room& room);

// The tiles of a region, to those that are laid from them. Empty if it has none.
std::optional<LaidTiles> GetLaidTiles(const SurfaceRegion& region);
// The tiles of the floor, and where their joints meet the face. Empty if the floor has none.
std::optional<LaidTiles> FindFloorTiles(const Room& room, const ConstructionFace& face);
// How far what stays in its place in the room moves on a face whose plane was `before`. Empty if the face moves about
// in the room, as those of blocks do.
std::optional<Float2> GetMoveInRoom(const std::optional<CoordinateSpace2d>& before,
                                    const std::optional<CoordinateSpace2d>& present);
// What the areas on a face can be laid from, except the tiles below them.
TiledSurface Describe(const Room& room, const ConstructionFace& face);
// Lets the tiles of an area go with what they are laid from. `below` is what lies below the area.
void Lay(SurfaceRegion& area, const TiledSurface& face, const SurfaceRegion& below);

// To be called once the regions are up to date, too: these note from what their tiles are laid.
void Note(const Room& room);
void Note(SurfaceRegion& area, const TiledSurface& face, const SurfaceRegion& below);

// Lets the covering of a face start where that of `leader`, a face in the same plane, does.
void AlignTiles(const ConstructionFace& face, const ConstructionFace& leader);

}  // namespace TileStarts

}  // namespace tessor
