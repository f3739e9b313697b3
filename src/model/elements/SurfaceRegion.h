#pragma once
#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "math/measurements/Distance2.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "math/primitives/LineSegment.h"
#include "math/vectors/Angle.h"
#include "model/elements/IPickableItem.h"
#include "model/elements/TileStart.h"

namespace tessor {

struct Grout;
struct ITilingSchema;
struct SurfaceMaterial;

// Where a region lies on its face.
struct RegionPlacement {
  Area OriginalArea;          // as placed by the user, in the face's plane, mm
  AffineTransform Transform;  // maps the region's own outline into the face's plane

  // The outline follows from the transform.
  bool operator==(const RegionPlacement& other) const { return Transform == other.Transform; }
};

// What a surface, or a part of it, can end at. The shell is the walls, the roof slopes, the floor and the ceiling. A
// seam is where two faces of the surface meet, as those of two walls in line do.
enum SurfaceEnd : size_t { AtShell, AtSeams, AtOpenings, AtBlocks };

// The straight edges of a surface in the face's plane, for each SurfaceEnd: first as if nothing lay on it or before it,
// then those of each face by itself, then without its openings, and last those of what is seen.
using SurfaceEdges = std::array<std::vector<LineSegment>, 4>;

// Where a region was drawn or went to while its surface had these edges.
struct FormerPlace {
  RegionPlacement Placement;
  SurfaceEdges Edges;
  // What the left, right, upper and lower side of the region were put at; nothing for a side that ends anywhere.
  std::array<std::optional<SurfaceEnd>, 4> Holds = {};
  std::optional<LaidTiles> Below = {};  // the tiles below the region, if it cuts none of them
  // Where it lay before the first of the measures that were corrected since it was drawn or anything was moved by hand.
  // Empty if it lies there.
  std::shared_ptr<const FormerPlace> Origin = {};
  std::optional<CoordinateSpace2d> Plane = {};  // of the face; empty on those that move about in the room
};

// A covered part of a construction face. The subclass tells what covers it: nothing, a texture or tiles.
struct SurfaceRegion : IPickableItem, RegionPlacement {
  Area FinalArea;                 // what is seen of it, and so is tiled and counted; written by the update pass
  Distance2 StartingPointOffset;  // of the tiling or texture, in the region's own axes
  // What the tiles are laid from: see TileStarts. Files and copies don't have it, and whoever lays or moves the tiles
  // takes it away, so that the next update tells it anew.
  std::optional<TileStart> Start;
  // The places that a drawn area has had while its surface changed, the last one at the end: see DrawnAreas. Files and
  // copies don't have them, but another covering of the area does. A place that the user sets begins them anew.
  std::vector<FormerPlace> FormerPlaces;

  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return true; }

 protected:
  SurfaceRegion(Area area, AffineTransform transform);
};

struct EmptyRegion : SurfaceRegion {
  explicit EmptyRegion(Area area = {}, AffineTransform transform = {});
  Ref<IPickableItem> Clone() const override;
};

struct TexturedSurfaceRegion : SurfaceRegion {
  TexturedSurfaceRegion(Area area, AffineTransform transform, Ref<const SurfaceMaterial> material);
  Ref<IPickableItem> Clone() const override;

  Ref<const SurfaceMaterial> MaterialInfo;
  Distance2 WorldTextureSize;  // what one repeat of the texture covers
  Angle TexturingAngle;
};

struct TiledSurfaceRegion : SurfaceRegion {
  TiledSurfaceRegion(Area area, AffineTransform transform, Ref<ITilingSchema> schema, Ref<const tessor::Grout> grout);
  Ref<IPickableItem> Clone() const override;

  Ref<const tessor::Grout> Grout;
  Ref<ITilingSchema> TilingSchema;
};

}  // namespace tessor
