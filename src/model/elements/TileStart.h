#pragma once
#include <cstddef>
#include <optional>

#include "geometry/shapes/Rectangle2D.h"
#include "math/measurements/Distance2.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "math/primitives/LineSegment.h"
#include "math/vectors/Angle.h"
#include "utility/Ref.h"

namespace tessor {

struct ModelObject;

// Tiles from which others can be laid.
struct LaidTiles {
  // Whether nobody has exchanged, moved or turned them in the meantime.
  bool AreStill(const LaidTiles& before) const {
    return Given == before.Given && Size == before.Size && Angle == before.Angle;
  }

  Point2D Start;    // where they start now, in the plane of the others
  Distance2 Given;  // the start that somebody gave them, which no change of the room alters
  Distance2 Size;
  tessor::Angle Angle;
};

// The way out through a wall, into which the tiles of the floor go on.
struct Doorway {
  // Whether the same door leads through the same wall, wherever that is.
  bool operator==(const Doorway& other) const { return Door == other.Door.Get() && Wall == other.Wall.Get(); }

  WeakRef<ModelObject> Door, Wall;
  LineSegment OuterEnd;  // in the plane of the floor
};

// A surface or a drawn area as far as it decides where the tiles on it lie. Places are in the face's plane, or, on an
// area that is turned, in the area's own axes.
struct TiledSurface {
  std::optional<CoordinateSpace2d> Plane;  // of a wall, slope, floor or ceiling; others move about in the room
  std::optional<LaidTiles> Floor, Below;   // the floor beside a wall or slope, and what lies below an area
  std::optional<tessor::Doorway> Doorway;  // the one in which the tiles of the floor were started
  Rectangle2D Edges;       // the bounds of an area, or of what can be seen of all faces that are covered as one
  size_t FaceCount = 1;    // how many faces are covered as one
  Point2D RegionPosition;  // a region's StartingPointOffset counts from here
};

// What the tiles of a region are laid from, and how far from it.
struct TileStart {
  // Where the tiles started on a surface.
  struct Place {
    TiledSurface Surface;
    Distance2 Offset;
  };
  // Whether a row of whole tiles lies at the edge of smaller and at that of greater x or y.
  struct Axis {
    bool IsWholeAtMin = false, IsWholeAtMax = false;
  };

  Distance2 Given;  // see LaidTiles
  // When this was noted, and after the last update. Tiles are laid as far from things as in AsLaid, so that no change
  // leaves a trace. Last only counts if these things have been exchanged or laid anew since: then the tiles stay.
  Place AsLaid, Last;
  bool TakesTilesBelow = false;  // whether the tiles lie in the places of those below their area
  bool MeetsFloor = false;       // whether the columns continue those of the floor's tiles
  Axis X, Y;
  bool HadBareFloor = false;  // whether the floor had no tiles then or later
};

}  // namespace tessor
