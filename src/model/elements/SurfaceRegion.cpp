/*
 * Builds the regions that cover a face and copies them. Each Clone passes OriginalArea and
 * Transform through the constructor and then sets the fields that the constructor doesn't take.
 * FinalArea is therefore the whole OriginalArea again in a copy, until the update pass writes it.
 */
#include "model/elements/SurfaceRegion.h"

#include "model/elements/ITilingSchema.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"

namespace tessor {

// Bases are initialised before members, so `area` is copied into the placement before the move
// empties it.
SurfaceRegion::SurfaceRegion(Area area, AffineTransform transform)
    : RegionPlacement{area, std::move(transform)}, FinalArea(std::move(area)) {}

EmptyRegion::EmptyRegion(Area area, AffineTransform transform) : SurfaceRegion(std::move(area), std::move(transform)) {}

Ref<IPickableItem> EmptyRegion::Clone() const {
  Ref<EmptyRegion> clone = New<EmptyRegion>(OriginalArea, Transform);
  clone->StartingPointOffset = StartingPointOffset;
  return clone;
}

// WorldTextureSize is read through MaterialInfo, as `material` is moved from by then. MaterialInfo
// must stay declared first, and the material can't be null.
TexturedSurfaceRegion::TexturedSurfaceRegion(Area area, AffineTransform transform, Ref<const SurfaceMaterial> material)
    : SurfaceRegion(std::move(area), std::move(transform)),
      MaterialInfo(std::move(material)),
      WorldTextureSize(MaterialInfo->DefaultTextureSize) {}

Ref<IPickableItem> TexturedSurfaceRegion::Clone() const {
  Ref<TexturedSurfaceRegion> clone = New<TexturedSurfaceRegion>(OriginalArea, Transform, MaterialInfo);
  clone->StartingPointOffset = StartingPointOffset;
  clone->WorldTextureSize = WorldTextureSize;
  clone->TexturingAngle = TexturingAngle;
  return clone;
}

TiledSurfaceRegion::TiledSurfaceRegion(Area area, AffineTransform transform, Ref<ITilingSchema> schema,
                                       Ref<const tessor::Grout> grout)
    : SurfaceRegion(std::move(area), std::move(transform)), Grout(std::move(grout)), TilingSchema(std::move(schema)) {}

Ref<IPickableItem> TiledSurfaceRegion::Clone() const {
  // The copy gets a tiling schema of its own, but shares the const grout.
  Ref<TiledSurfaceRegion> clone = New<TiledSurfaceRegion>(OriginalArea, Transform, TilingSchema->Clone(), Grout);
  clone->StartingPointOffset = StartingPointOffset;
  return clone;
}

}  // namespace tessor
