#pragma once
#include <cmath>
#include <memory>
#include <optional>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Rectangle2D.h"
#include "math/measurements/Distance2.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

struct Construction;
struct Room;
struct SurfaceRegion;

// A surface as far as it decides where the tiles on it start.
struct TiledSurface {
  std::optional<CoordinateSpace2d> Plane;  // of a wall, slope, floor or ceiling; others move about in the room
  Float2 StartOnFloor{NAN, NAN};  // of a wall or slope: where the floor's tiles start, in the room. NaN without tiles
  Rectangle2D Edges;              // the bounds of what can be seen
  Point2D RegionPosition;         // in the face's plane; a region's StartingPointOffset counts from here
};

// Where the tiles of a region start on one of the surfaces that it has had.
struct TileStart {
  // Whether a row of whole tiles lies at the edge of smaller and at that of greater x or y.
  struct Axis {
    bool IsAtLeast = false, IsAtMost = false;
  };

  Distance2 Offset;
  TiledSurface Surface;
  Axis X, Y;
  std::shared_ptr<const TileStart> Former;
};

// Keeps tiles in their places while their surfaces change: whole tiles at an edge stay at that edge. On walls and
// slopes, all others go with the tiles of the floor, and keep their height above it. Elsewhere they go with the middle
// of their surface.
//
// A region remembers its former surfaces. One that comes back, by undo or by hand, gets the start that it had.
namespace TileStarts {

// To be called before the element's faces are rebuilt. For the walls, slopes, floor and ceiling, that is before any of
// them is.
void Remember(const Room& room, const Construction& element);
// To be called once the faces and the Transform of their background regions are up to date: for the floor first, then
// for the other elements whose faces have changed.
void Follow(const Room& room, const Construction& element);

// The StartingPointOffset with which a region's tiles stay at its edges when it gets another Transform.
Distance2 GetOffsetAfter(const SurfaceRegion& region, const AffineTransform& transform);

}  // namespace TileStarts

}  // namespace tessor
