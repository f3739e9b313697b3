#pragma once
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "math/measurements/Distance3.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "math/vectors/Angle.h"
#include "utility/Ref.h"

// The factories that the placing tools hold: each makes the new element or covering that its tool puts into the room.
namespace tessor {

struct Grout;
struct ITilingSchema;
struct Mural;
struct MuralMetadata;
struct SurfaceMaterial;
struct SurfaceRegion;

struct MuralFactory {
  virtual ~MuralFactory() = default;
  virtual Ref<Mural> CreateMural(bool createEmptyFaces) const = 0;

  const tessor::CoordinateSpace2d CoordinateSpace;  // the plane in which the outline is drawn
  const Ref<const MuralMetadata> Metadata;
  const Area MuralShape;
  const Distance3 MuralSize;

 protected:
  MuralFactory(Area muralShape, CoordinateSpace2d coordinateSpace, Ref<const MuralMetadata> metadata,
               Distance3 muralSize);
};

struct DefaultBlockFactory : MuralFactory {
  DefaultBlockFactory(Ref<const MuralMetadata> metadata, Distance3 muralSize);
  Ref<Mural> CreateMural(bool createEmptyFaces) const override;
};

// Makes blocks with the size and the coverings of the given mural.
class PredefinedBlockFactory : public MuralFactory {
 public:
  explicit PredefinedBlockFactory(Ref<Mural> mural);
  Ref<Mural> CreateMural(bool createEmptyFaces) const override;

 private:
  const Ref<Mural> _mural;
};

class RegionFactory {
 public:
  virtual ~RegionFactory() = default;
  Ref<SurfaceRegion> MakeRegion(const Area& area, const AffineTransform& transform) const;

  const Distance2 StartingPoint;  // the offset at which tiling or texture start

 protected:
  explicit RegionFactory(Distance2 startingPoint) : StartingPoint(startingPoint) {}

 private:
  virtual Ref<SurfaceRegion> MakeCovering(const Area& area, const AffineTransform& transform) const = 0;
};

class EmptyRegionFactory : public RegionFactory {
 public:
  explicit EmptyRegionFactory(Distance2 offset = {}) : RegionFactory(offset) {}

 private:
  Ref<SurfaceRegion> MakeCovering(const Area& area, const AffineTransform& transform) const override;
};

class TiledRegionFactory : public RegionFactory {
 public:
  // A null `grout` stands for the default grout.
  explicit TiledRegionFactory(Ref<ITilingSchema> schema, Distance2 offset = {}, Ref<const Grout> grout = {});

 private:
  Ref<SurfaceRegion> MakeCovering(const Area& area, const AffineTransform& transform) const override;

  const Ref<const Grout> _grout;
  const Ref<ITilingSchema> _schema;
};

class TexturedRegionFactory : public RegionFactory {
 public:
  explicit TexturedRegionFactory(Ref<const SurfaceMaterial> material);
  TexturedRegionFactory(Ref<const SurfaceMaterial> material, Distance2 textureSize, Distance2 offset,
                        Angle textureRotation);

 private:
  Ref<SurfaceRegion> MakeCovering(const Area& area, const AffineTransform& transform) const override;

  const Ref<const SurfaceMaterial> _material;
  const Distance2 _textureSize;
  const Angle _textureRotation;
};

}  // namespace tessor
