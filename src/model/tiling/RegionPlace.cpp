#include "model/tiling/RegionPlace.h"

#include "geometry/Convert.h"
#include "model/elements/SurfaceRegion.h"
#include "model/tiling/BaseTilingSchema.h"

namespace tessor {

TilingPlace GetTilingPlace(const SurfaceRegion& region) {
  const Geom2D::Vector2D position = region.Transform.Offset();
  return {region.FinalArea, Angle::FromRadians(float(region.Transform.Angle())),
          Distance2::FromMM(ToZelcraftVector(position)), region.StartingPointOffset};
}

Distance2 GetStartAtKeyPoint(const TiledSurfaceRegion& region, KeyPoint point) {
  const TilingPlace place = GetTilingPlace(region);
  return place.StartingAt(As<BaseTilingSchema>(region.TilingSchema)->GetKeyPoint(point, place)).StartingPointOffset;
}

}  // namespace tessor
