#pragma once
#include <array>
#include <optional>
#include <vector>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "math/measurements/Distance2.h"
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
  Area OriginalArea;              // as placed by the user, in the face's plane, mm
  AffineTransform Transform;      // maps the region's own outline into the face's plane
  Distance2 StartingPointOffset;  // of the tiling or texture, in the region's own axes

  // The outline follows from the transform.
  bool operator==(const RegionPlacement& other) const {
    return Transform == other.Transform && StartingPointOffset == other.StartingPointOffset;
  }
};

// The straight edges of a surface in the face's plane: first as if nothing lay on it or before it, then without its
// openings, and last those of what is seen.
using SurfaceEdges = std::array<std::vector<LineSegment>, 3>;

// Where a region was drawn or went to while its surface had these edges.
struct FormerPlace {
  RegionPlacement Placement;
  SurfaceEdges Edges;
  // For each side of the region, the place in Edges of those on which it was put; none for a side that ends anywhere.
  std::array<std::optional<size_t>, 4> Holds;
  // The way from the start of the tiles below to the middle of the region, if it took the places of whole tiles.
  std::optional<Float2> FromTiles = {};
};

// A covered part of a construction face. The subclass tells what covers it: nothing, a texture or tiles.
struct SurfaceRegion : IPickableItem, RegionPlacement {
  Area FinalArea;  // what is seen of it, and so is tiled and counted; written by the update pass
  // Where the tiles started while the face had other outlines, the last one at the end: see TileStarts. Files and
  // copies don't have it. A start that the user sets begins it anew; after other changes of the tiles, TileStarts only
  // replaces the last one.
  std::vector<TileStart> FormerStarts;
  // The places that a drawn area has had while its surface changed, the last one at the end: see DrawnAreas. Files and
  // copies don't have them, and a place that the user sets begins them anew.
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
