#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "views/snapping/SnappingFactories.h"

// The sources of snapping to what is in the room, seen from above. Their getters say which elements those are now.
namespace tessor {

struct Aperture;
struct CoordinateSpace2d;
struct ModelObject;
struct Mural;
struct Room;
struct SurfaceRegion;
struct TiledSurfaceRegion;
struct Wall;
struct WallKnot;
struct WallKnot1;

template <class T>
using ItemsGetter = std::function<std::vector<Ref<T>>()>;
using SpaceGetter = std::function<CoordinateSpace2d()>;

// The inner sides of walls.
Ref<ISnappingFactory> WallSnappingFactory(ItemsGetter<Wall> getWalls);
Ref<ISnappingFactory> WallKnotSnappingFactory(ItemsGetter<WallKnot> getKnots);
// Square to the walls at their open ends.
Ref<ISnappingFactory> WallEndPerpendicularSnappingFactory(ItemsGetter<WallKnot1> getKnots);
// From a knot of the wall, at whole eighths of a turn to it. Either may be none.
Ref<ISnappingFactory> WallAngleSnappingFactory(std::function<std::pair<Ref<Wall>, Ref<WallKnot>>()> getWallAndKnot);
// Where the centre of a dragged thing is when it touches the wall from the room.
Ref<ISnappingFactory> WallOffsetLinesSnappingFactory(ItemsGetter<Wall> getWalls,
                                                     std::function<std::vector<Float2>()> getPolygon,
                                                     SnappingPredicate isApplicable = {});

// The edges of the wall in its elevation.
Ref<ISnappingFactory> WallViewWallSnappingFactory(ItemsGetter<Wall> getWalls);
// The edges of doors and windows in the plane of an elevation.
Ref<ISnappingFactory> WallViewApertureSnappingFactory(ItemsGetter<Aperture> getApertures, SpaceGetter getSpace);

// The lines of their outlines.
Ref<ISnappingFactory> MuralSnappingFactory(ItemsGetter<Mural> getMurals);
// Those that stand still while these elements are dragged, and don't fill a corner of the room.
std::vector<Ref<Mural>> GetMuralsToSnapTo(const Room& room, const std::vector<Ref<ModelObject>>& dragged = {});
// The places of sockets in the view's plane.
Ref<ISnappingFactory> SocketSnappingFactory(std::function<std::vector<Float2>()> getSockets);
// The two ends of each opening, across its wall.
Ref<ISnappingFactory> FloorViewApertureSnappingFactory(ItemsGetter<Aperture> getApertures);
// The ends of the stretch on which a door or window fits into the wall.
Ref<ISnappingFactory> FloorViewAperturePlacableRegionSnappingFactory(ItemsGetter<Wall> getWalls);

// Regions and their tiles, in the plane of the face that they cover: the points from which a region could be laid, ...
Ref<ISnappingFactory> TileKeyPointSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<TiledSurfaceRegion> get);
// ... the joints, ...
Ref<ISnappingFactory> TilingGridSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<TiledSurfaceRegion> get);
// ... the upright lines through the middles of the tiles, ...
Ref<ISnappingFactory> TilingCenterLinesSnappingFactory(SnappingPredicate isApplicable,
                                                       ItemsGetter<TiledSurfaceRegion> get);
// ... and the sides.
Ref<ISnappingFactory> RegionSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<SurfaceRegion> getRegions);

// All that objects snap to on a tiled face: the tiles below the object's middle, and the sides of tiled regions. Only
// some objects are laid out by the middles of tiles.
std::vector<Ref<ISnappingFactory>> TileSnappingFactories(ItemsGetter<TiledSurfaceRegion> getRegions,
                                                         std::function<Float2()> getMiddle,
                                                         SnappingPredicate usesMiddles);
// The snapping points of an object that is laid out by its middle: that middle over tiles, and its corners elsewhere.
std::vector<Distance2> GetMiddleOverTiles(std::vector<Distance2> corners,
                                          const std::vector<Ref<TiledSurfaceRegion>>& regions);

}  // namespace tessor
