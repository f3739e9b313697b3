/*
 * Builds blocks and surface regions from settings that are stored beforehand, so that one factory
 * can make many alike. The block factories start from the same bare block and differ in where its
 * faces come from: empty ones, or clones of an existing mural's. The region factories supply only
 * MakeCovering; MakeRegion calls it and then adds the starting point that they all have in common.
 */
#include "commands/core/ElementFactories.h"

#include "model/derived/MuralHelper.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"

namespace tessor {
namespace {

// Passes on only the metadata and the size. The factory's CoordinateSpace and MuralShape aren't
// applied to the block, nor is any location.
Ref<Block> MakeBlock(const MuralFactory& factory) {
  const Ref<Block> block = New<Block>(factory.Metadata);
  block->Position->Scale = factory.MuralSize;
  return block;
}

}  // namespace

MuralFactory::MuralFactory(Area muralShape, CoordinateSpace2d coordinateSpace, Ref<const MuralMetadata> metadata,
                           Distance3 muralSize)
    : CoordinateSpace(coordinateSpace),
      Metadata(std::move(metadata)),
      MuralShape(std::move(muralShape)),
      MuralSize(muralSize) {}

DefaultBlockFactory::DefaultBlockFactory(Ref<const MuralMetadata> metadata, Distance3 muralSize)
    : MuralFactory(Area(-0.5, -0.5, 1, 1), {}, std::move(metadata), muralSize) {}

Ref<Mural> DefaultBlockFactory::CreateMural(bool createEmptyFaces) const {
  constexpr int sides = 4;
  const Ref<Block> block = MakeBlock(*this);
  // Without this, the block keeps the faces that its constructor gave it.
  if (createEmptyFaces) block->Faces = MuralHelper::CreateEmptyFaces(*block, sides);
  return block;
}

// The base is initialized before the member, so the mural is still there to be read when its
// shape, space, metadata and scale are taken; only then is it moved.
PredefinedBlockFactory::PredefinedBlockFactory(Ref<Mural> mural)
    : MuralFactory(mural->MuralShape, mural->Space, mural->Metadata, mural->Position->Scale),
      _mural(std::move(mural)) {}

// The parameter has no influence here, since the faces come from the stored mural. Each face is
// cloned for the new block, which therefore has to exist first, and the side faces keep their
// order.
Ref<Mural> PredefinedBlockFactory::CreateMural(bool) const {
  const Ref<Block> block = MakeBlock(*this);
  block->TopFace = _mural->TopFace->Clone(*block);
  block->BottomFace = _mural->BottomFace->Clone(*block);
  for (const Ref<ConstructionFace>& face : _mural->Faces) block->Faces.push_back(face->Clone(*block));
  return block;
}

// Callers use this rather than MakeCovering, which leaves the starting point unset.
Ref<SurfaceRegion> RegionFactory::MakeRegion(const Area& area, const AffineTransform& transform) const {
  const Ref<SurfaceRegion> region = MakeCovering(area, transform);
  region->StartingPointOffset = StartingPoint;
  return region;
}

Ref<SurfaceRegion> EmptyRegionFactory::MakeCovering(const Area& area, const AffineTransform& transform) const {
  return New<EmptyRegion>(area, transform);
}

// The grout may be null, in which case the default one is used; the schema has no such fallback.
TiledRegionFactory::TiledRegionFactory(Ref<ITilingSchema> schema, Distance2 offset, Ref<const Grout> grout)
    : RegionFactory(offset),
      _grout(grout ? std::move(grout) : GroutFactory::GetDefaultGrout()),
      _schema(std::move(schema)) {}

Ref<SurfaceRegion> TiledRegionFactory::MakeCovering(const Area& area, const AffineTransform& transform) const {
  return New<TiledSurfaceRegion>(area, transform, _schema, _grout);
}

// The material must not be null, as its default texture size is read here. It is passed on without
// a move, because the arguments may be evaluated in any order and a move could empty it before
// that read.
TexturedRegionFactory::TexturedRegionFactory(Ref<const SurfaceMaterial> material)
    : TexturedRegionFactory(material, material->DefaultTextureSize, {}, {}) {}

TexturedRegionFactory::TexturedRegionFactory(Ref<const SurfaceMaterial> material, Distance2 textureSize,
                                             Distance2 offset, Angle textureRotation)
    : RegionFactory(offset),
      _material(std::move(material)),
      _textureSize(textureSize),
      _textureRotation(textureRotation) {}

// The constructor of the region takes only the material, so size and angle are set afterwards. The
// offset isn't set here, but by MakeRegion.
Ref<SurfaceRegion> TexturedRegionFactory::MakeCovering(const Area& area, const AffineTransform& transform) const {
  const Ref<TexturedSurfaceRegion> region = New<TexturedSurfaceRegion>(area, transform, _material);
  region->WorldTextureSize = _textureSize;
  region->TexturingAngle = _textureRotation;
  return region;
}

}  // namespace tessor
