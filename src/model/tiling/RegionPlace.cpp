/*
 * Gathers from a surface region what laying its tiles needs, and compares the coverings of two
 * regions. The region's transform and starting point offset become a TilingPlace, which also
 * yields the point where laying starts.
 */
#include "model/tiling/RegionPlace.h"

#include <typeinfo>

#include "geometry/Convert.h"
#include "model/elements/SurfaceRegion.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/tiling/BaseTilingSchema.h"

namespace tessor {

// Callers have to check for the empty result, as HaveSameCovering does.
Ref<BaseTilingSchema> GetSchema(const SurfaceRegion& region) {
  const auto* tiled = dynamic_cast<const TiledSurfaceRegion*>(&region);
  return tiled ? As<BaseTilingSchema>(tiled->TilingSchema) : Ref<BaseTilingSchema>();
}

TilingPlace GetTilingPlace(const SurfaceRegion& region) { return GetTilingPlace(region, region.FinalArea); }

TilingPlace GetTilingPlace(const SurfaceRegion& region, const Area& outline) {
  const Geom2D::Vector2D position = region.Transform.Offset();
  return {outline, Angle::FromRadians(float(region.Transform.Angle())), Distance2::FromMM(ToZelcraftVector(position)),
          region.StartingPointOffset};
}

Point2D GetStartOnFace(const SurfaceRegion& region) {
  // The outline is left empty because just the placement is wanted; the pattern's origin is then
  // mapped onto the face.
  return PatternToFace(GetTilingPlace(region, {}), {}).Transform(Point2D());
}

bool HaveSameCovering(const SurfaceRegion& a, const SurfaceRegion& b) {
  // Equal dynamic types also guarantee that the reference casts of `b` below succeed; otherwise
  // they would throw.
  if (typeid(a) != typeid(b)) return false;
  if (const auto* tiles = dynamic_cast<const TiledSurfaceRegion*>(&a)) {
    const auto& others = dynamic_cast<const TiledSurfaceRegion&>(b);
    const auto own = GetSchema(a), next = GetSchema(b);
    // Tiled regions without a schema never match, not even each other.
    return own && next && own->HasSameLaying(*next) && tiles->Grout->Color == others.Grout->Color &&
           tiles->Grout->Metadata->GetInfo() == others.Grout->Metadata->GetInfo();
  }
  if (const auto* material = dynamic_cast<const TexturedSurfaceRegion*>(&a)) {
    const auto& other = dynamic_cast<const TexturedSurfaceRegion&>(b);
    return material->MaterialInfo->Metadata->GetInfo() == other.MaterialInfo->Metadata->GetInfo() &&
           material->WorldTextureSize == other.WorldTextureSize && material->TexturingAngle == other.TexturingAngle;
  }
  // Regions of neither kind have nothing more to compare, so the same type is enough.
  return true;
}

}  // namespace tessor
