#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "math/primitives/LineSegment.h"
#include "views/snapping/SnappingFactories.h"

// The snapping factories for the elements of the room. Each asks its getter for the current elements at every snap.
namespace tessor {

struct Aperture;
struct CoordinateSpace2d;
struct ModelObject;
struct Mural;
struct Room;
struct RoomObjectData;
struct SurfaceRegion;
struct TiledSurfaceRegion;
struct Wall;
struct WallKnot;
struct WallKnot1;

template <class T>
using ItemsGetter = std::function<std::vector<Ref<T>>()>;
using SpaceGetter = std::function<CoordinateSpace2d()>;

// Snaps to the inner sides of walls.
Ref<ISnappingFactory> WallSnappingFactory(ItemsGetter<Wall> getWalls);
Ref<ISnappingFactory> WallKnotSnappingFactory(ItemsGetter<WallKnot> getKnots);
// Snaps to lines at right angles to the walls, through their open ends.
Ref<ISnappingFactory> WallEndPerpendicularSnappingFactory(ItemsGetter<WallKnot1> getKnots);
// Snaps to lines through a knot of the wall, at multiples of 45° to the wall. Gives no targets if either is null.
Ref<ISnappingFactory> WallAngleSnappingFactory(std::function<std::pair<Ref<Wall>, Ref<WallKnot>>()> getWallAndKnot);
// Snaps to the lines on which the centre of the dragged polygon lies when the polygon touches a wall from inside.
Ref<ISnappingFactory> WallOffsetLinesSnappingFactory(ItemsGetter<Wall> getWalls,
                                                     std::function<std::vector<Float2>()> getPolygon,
                                                     SnappingPredicate isApplicable = {});

// Snaps to the edges of the wall in its elevation.
Ref<ISnappingFactory> WallViewWallSnappingFactory(ItemsGetter<Wall> getWalls);
// Snaps to the edges of doors and windows in the plane of an elevation.
Ref<ISnappingFactory> WallViewApertureSnappingFactory(ItemsGetter<Aperture> getApertures, SpaceGetter getSpace);

// Snaps to the sides of murals, seen from above.
Ref<ISnappingFactory> MuralSnappingFactory(ItemsGetter<Mural> getMurals);
// The murals that are neither among the `dragged` elements nor bound to one of them, and aren't corner murals.
std::vector<Ref<Mural>> GetMuralsToSnapTo(const Room& room, const std::vector<Ref<ModelObject>>& dragged = {});
// Snaps to sockets, the connection points (Punkt) that take another object's pin. They are given in the view's plane.
Ref<ISnappingFactory> SocketSnappingFactory(std::function<std::vector<Float2>()> getSockets);
// Snaps to lines across the wall at the two ends of each opening.
Ref<ISnappingFactory> FloorViewApertureSnappingFactory(ItemsGetter<Aperture> getApertures);
// Snaps to the ends of the stretch on which a door or window fits into the wall.
Ref<ISnappingFactory> FloorViewAperturePlacableRegionSnappingFactory(ItemsGetter<Wall> getWalls);

// Snaps to the key points from which a region's tiles could be laid. This and the next three factories work in the
// plane of the face that the regions cover.
Ref<ISnappingFactory> TileKeyPointSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<TiledSurfaceRegion> get);
// Snaps to the joints between tiles.
Ref<ISnappingFactory> TilingGridSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<TiledSurfaceRegion> get);
// Snaps to the vertical lines through the middles of the tiles.
Ref<ISnappingFactory> TilingCenterLinesSnappingFactory(SnappingPredicate isApplicable,
                                                       ItemsGetter<TiledSurfaceRegion> get);
// Snaps to the sides of the regions' rectangles.
Ref<ISnappingFactory> RegionSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<SurfaceRegion> getRegions,
                                            SnappingRank rank = SnappingRank::Element);

// Snaps to edges in the view's plane.
Ref<ISnappingFactory> EdgeSnappingFactory(std::function<std::vector<LineSegment>()> getEdges,
                                          SnappingPredicate isApplicable = {});

// Whether the object is placed by its middle, as a tap is in the middle of a tile.
bool IsLaidOutByMiddle(const RoomObjectData& object);
// The factories for an object on a tiled face: the joints of the regions below the object's middle, the sides of all
// tiled regions and, while `usesMiddles` is true, the middles of the tiles. They give way to walls and blocks, so that
// what is let go at a wall touches it.
std::vector<Ref<ISnappingFactory>> TileSnappingFactories(ItemsGetter<TiledSurfaceRegion> getRegions,
                                                         std::function<Float2()> getMiddle,
                                                         SnappingPredicate usesMiddles);
// The points by which an object with these `corners` snaps: only its middle if that lies in one of the tiled `regions`,
// else the corners.
std::vector<Distance2> GetMiddleOverTiles(std::vector<Distance2> corners,
                                          const std::vector<Ref<TiledSurfaceRegion>>& regions);

}  // namespace tessor
