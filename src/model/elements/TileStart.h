#pragma once
#include <cmath>
#include <cstddef>
#include <optional>

#include "geometry/shapes/Rectangle2D.h"
#include "math/measurements/Distance2.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

// A surface as far as it decides where the tiles on it start.
struct TiledSurface {
  std::optional<CoordinateSpace2d> Plane;  // of a wall, slope, floor or ceiling; others move about in the room
  Float2 StartOnFloor{NAN, NAN};  // of a wall or slope: where the floor's tiles start, in the room. NaN without tiles
  Rectangle2D Edges;              // the bounds of what can be seen, also on other faces that are covered as one with it
  size_t FaceCount = 1;           // how many faces are covered as one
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
  bool MeetsFloor = false;  // whether its columns continue those of the floor's tiles
};

}  // namespace tessor
