#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/Rectangle2D.h"
#include "math/primitives/LineSegment.h"
#include "model/elements/ConstructionFace.h"
#include "model/tiling/TilePattern.h"

namespace tessor {

struct Room;

// People see surfaces where the room has faces: a straight side can be two walls, or a wall and the front of a block.
// Faces that touch in one plane form a surface if they are covered alike, and are laid as one. Each keeps its own
// covering, so whoever covers a surface covers all its faces.
namespace Surfaces {

using Faces = std::vector<Ref<ConstructionFace>>;

// Divides faces that touch in one plane into surfaces. The first face of each leads it: what its background is covered
// with is laid over all of them. A bare reveal goes with the wall or floor that it continues, and with a covered
// ceiling, but never the other way.
std::vector<Faces> Divide(const Faces& joined);

// The surface that the face belongs to, the leading face first. Often that is the face alone.
Faces GetSurface(const Room& room, const Ref<ConstructionFace>& face);
// All surfaces of more than one face.
std::vector<Faces> GetJoinedSurfaces(const Room& room);

// The face to which an area of `face` has to go to lie on top of all that it overlaps: the first one with such an area,
// or `face` itself, whichever comes first. The areas of a face lie above those of the next.
Ref<ConstructionFace> GetFaceForTop(const Faces& surface, const Area& area, const Ref<ConstructionFace>& face);

// All that covers the surface of a face, the background first. Regions of other faces are copies in its plane.
std::vector<Ref<SurfaceRegion>> GetRegions(const Room& room, const Ref<ConstructionFace>& face);

// Those faces of a surface that have its covering. The others are bare reveals, which only continue it.
Faces GetCovered(const Faces& surface);

// The side of a door or window.
bool IsReveal(const ConstructionFace& face);
// One without a covering of its own.
bool IsBareReveal(const ConstructionFace& face);

// A copy of a covering in the place of another region.
Ref<SurfaceRegion> CopyCovering(const SurfaceRegion& covering, const SurfaceRegion& region);

// Where the background of a face is laid as a part of its surface. The bare reveals into which that goes on don't
// count: a tile that starts in a corner lies in the corner of the room, and not in a doorway.
TilingPlace GetPlaceOfBackground(const Faces& surface, const ConstructionFace& face);

// The bounds of a surface in the coordinates of one of its faces: that whole face, and what shows of the others. The
// floor and the ceiling count between the walls.
Rectangle2D GetBounds(const Room& room, const Faces& surface, const ConstructionFace& face);
// The inside of the room in the plane of the floor or the ceiling, whose own outlines reach to the walls' outer sides.
Rectangle2D GetBoundsBetweenWalls(const Room& room, const CoordinateSpace2d& plane);

// The straight edges at which what is seen of a surface ends: at walls, slopes, openings and blocks. They are in the
// coordinates of one of its faces.
std::vector<LineSegment> GetEdges(const Faces& surface, const ConstructionFace& face);
// These, and those at which the surface ends behind a block.
std::vector<LineSegment> GetEdgesAndHiddenEnds(const Room& room, const Faces& surface, const ConstructionFace& face);

// An area or region of one face in the coordinates of another one in its plane. The region is a copy, unless both faces
// are the same.
Area Carry(const Area& area, const ConstructionFace& from, const ConstructionFace& to);
Ref<SurfaceRegion> Carry(const Ref<SurfaceRegion>& region, const ConstructionFace& from, const ConstructionFace& to);

// Whether two areas overlap by more than rounding.
bool HaveAPartInCommon(Area area, const Area& other);

}  // namespace Surfaces

}  // namespace tessor
