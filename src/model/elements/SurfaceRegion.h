#pragma once
#include <vector>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "math/measurements/Distance2.h"
#include "math/vectors/Angle.h"
#include "model/elements/IPickableItem.h"
#include "model/elements/TileStart.h"

namespace tessor {

struct Grout;
struct ITilingSchema;
struct SurfaceMaterial;

// A covered part of a construction face. The subclass tells what covers it: nothing, a texture or tiles.
struct SurfaceRegion : IPickableItem {
  Area OriginalArea;              // as placed by the user, in the face's plane, mm
  Area FinalArea;                 // what is seen of it, and so is tiled and counted; written by the update pass
  AffineTransform Transform;      // maps the region's own outline into the face's plane
  Distance2 StartingPointOffset;  // of the tiling or texture, in the region's own axes
  // Where the tiles started while the face had other outlines, the last one at the end: see TileStarts. Files and
  // copies don't have it. A start that the user sets begins it anew; after other changes of the tiles, TileStarts only
  // replaces the last one.
  std::vector<TileStart> FormerStarts;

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
