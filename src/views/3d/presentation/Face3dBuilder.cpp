/*
 * Turns one region of a face into meshes paired with materials and passes them to a callback. The
 * region's dynamic type decides whether it is shown with a texture, with tiles over a grout
 * surface, or bare. Bare and grout meshes are delivered during the call, whereas the others wait
 * in closures given to the material loader. Those closures own their mesh and a copy of the
 * callback, so they don't refer back to the region or the face.
 */
#include "views/3d/presentation/Face3dBuilder.h"

#include "geometry/Convert.h"
#include "geometry/RenderGeometry.h"
#include "geometry/Triangulation.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/vectors/Float2Extensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/ITilingSchema.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/products/Tile.h"
#include "model/settings/Settings.h"
#include "model/tiling/SingleTile.h"
#include "views/3d/presentation/LoaderHelpers.h"
#include "views/3d/presentation/TextureCoordinateBuilder.h"

namespace tessor::Face3dBuilder {
namespace {

using OnLoad = std::function<void(const MaterialObject&)>;
using Tokens = std::vector<Ref<IDownloadToken>>;

constexpr float BarePictureSize = 500, TileDepth = 3, HullDepth = 6;  // mm

// Box mapping places the picture here, not a transform and offset of the region as for a textured
// surface.
MaterialObject MakeBareSurface(const Area& area, const FaceBuildInfo& info) {
  const TriangleMesh mesh = TextureCoordinateBuilder::ApplyBoxMapping(
      ToMesh(area, Settings::Default3DAreaFlatness, *info.Face.CoordinateSpace), BarePictureSize);
  return {info.Face.IsReverseIn3D ? mesh.Invert() : mesh, info.DefaultMaterial};
}

// The texture's v coordinate is flipped: on a wall, y runs down the face but up the texture.
TriangleMesh MakeTexturedSurface(const TexturedSurfaceRegion& region, const CoordinateSpace2d& space) {
  const TriangleMesh mesh = ToMesh(region.FinalArea, Settings::Default3DAreaFlatness, space);
  const Float2 size = region.WorldTextureSize.ToMM(), offset = region.StartingPointOffset.ToMM();
  // The transform's offset marks the middle of a picture, so half its size leads to the corner
  // from which coordinates are counted.
  const Float2 start = ToZelcraftVector(region.Transform.Offset()) - size / 2;
  // The turning point comes from the original area, so a final area with other bounds doesn't
  // shift the pattern.
  const Float2 center = Geom2D::Convert::ToBoundingBox(region.OriginalArea.GetBounds()).GetCenter();
  std::vector<Float2> coordinates;
  coordinates.reserve(mesh.Points.size());
  for (const Float3& point : mesh.Points) {
    const Float2 turned = RotateAround(space.Project(point), center, region.TexturingAngle);
    // For a 600 by 400 picture starting at the origin, without offset or turn, the point (150,
    // 100) gets (1.25, -0.25). Values outside 0 to 1 are normal, so the texture has to repeat.
    // Neither side of the picture may be zero.
    coordinates.emplace_back(1 - (start.X - turned.X + offset.X) / size.X, (start.Y - turned.Y + offset.Y) / size.Y);
  }
  return {mesh.Points, mesh.Normals, std::move(coordinates), mesh.Indices};
}

struct MeshSize {
  size_t Points = 0, Indices = 0;
};

// Adds up the points and indices for each variant, with the variant index as the position in the
// result. Pieces of 4 points with variants 0, 2 and 2 give point counts of 4, 0 and 8, so an
// unused variant keeps an empty entry. Indices must not be negative, as they are cast to an
// unsigned type.
std::vector<MeshSize> MeasureVariants(const std::vector<SingleTile>& pieces) {
  std::vector<MeshSize> sizes;
  for (const SingleTile& piece : pieces) {
    const auto variant = size_t(piece.TileVariantIndex);
    if (variant >= sizes.size()) sizes.resize(variant + 1);
    sizes[variant].Points += piece.Points().size();
    sizes[variant].Indices += piece.Triangles().size();
  }
  return sizes;
}

// Collects into one mesh all laid tiles, whole or cut, that show the same picture variant.
struct TileMesh {
  std::vector<Float3> Points;
  std::vector<Float2> Coordinates;
  std::vector<int32_t> Indices;

  void Reserve(const MeshSize& size) {
    Points.reserve(size.Points);
    Coordinates.reserve(size.Points);
    Indices.reserve(size.Indices);
  }
  void Add(const SingleTile& piece, const CoordinateSpace2d& space) {
    // Read before the points are appended, because a piece numbers its corners from zero. If 4
    // points are already present, its triangle 0, 1, 2 becomes 4, 5, 6.
    const auto first = int32_t(Points.size());
    for (const Float2& point : piece.Points()) Points.push_back(space.ToGlobalSpace(point));
    // There must be one coordinate for each point, or the later pieces would be paired with the
    // wrong ones.
    for (const Float2& coordinate : piece.UVs()) Coordinates.push_back(coordinate);
    for (const uint32_t index : piece.Triangles()) Indices.push_back(first + int32_t(index));
  }
  // Moves the collected data into the result, so it can be called only once per collection. The
  // normals are made first, while the number of points is still known.
  TriangleMesh Build(const Float3& normal) {
    std::vector<Float3> normals(Points.size(), normal);
    return {std::move(Points), std::move(normals), std::move(Coordinates), std::move(Indices)};
  }
};

// Cuts the region into tile pieces and sorts them by variant in two passes: the first measures, so
// that the second can fill each mesh without reallocating. The measuring also ensures that an
// entry exists for each piece's index.
std::vector<TileMesh> LayTile(const Tile& tile, const TiledSurfaceRegion& region, const CoordinateSpace2d& space) {
  const auto pieces = region.TilingSchema->CalculateTiles(
      tile, region.FinalArea, float(region.Transform.Angle()), region.StartingPointOffset,
      Distance2::FromMM(ToZelcraftVector(region.Transform.Offset())), true);
  std::vector<TileMesh> variants;
  for (const MeshSize& size : MeasureVariants(*pieces)) variants.emplace_back().Reserve(size);
  for (const SingleTile& piece : *pieces) variants[size_t(piece.TileVariantIndex)].Add(piece, space);
  return variants;
}

Tokens BuildTextured(const TexturedSurfaceRegion& region, const FaceBuildInfo& info, const OnLoad& onLoad) {
  const SurfaceMaterial::MaterialMetadata& metadata = *region.MaterialInfo->Metadata;
  const auto show =
      [onLoad, mesh = MakeTexturedSurface(region, *info.Face.CoordinateSpace)](const Ref<const Material>& material) {
        onLoad({mesh, material});
      };
  return {info.MaterialLoader.LoadMaterial(metadata.BrandID, metadata.MaterialID, show)};
}

Tokens BuildTiled(const TiledSurfaceRegion& region, const FaceBuildInfo& info, const OnLoad& onLoad) {
  const CoordinateSpace2d& space = *info.Face.CoordinateSpace;
  // The grout covers the whole area, also behind the tiles, and shows only where they leave gaps.
  // It needs no download, so it is delivered at once.
  onLoad({ToMesh(region.FinalArea, Settings::Default3DAreaFlatness, space), New<Material>(region.Grout->Color)});

  Tokens tokens;
  for (const Ref<const Tile>& tile : region.TilingSchema->Tiles()) {
    int variant = 0;
    for (TileMesh& tiles : LayTile(*tile, region, space.Shift(TileDepth))) {
      // Counted before empty variants are skipped, so the loader gets the index plus one. If only
      // indices 0 and 2 have pieces, it is asked for 1 and 3.
      ++variant;
      if (tiles.Points.empty()) continue;
      const auto show = [onLoad, mesh = tiles.Build(space.Normal)](const Ref<const Material>& material) {
        onLoad({mesh, material});
      };
      const Tile::TileMetadata& metadata = *tile->Metadata;
      tokens.push_back(info.MaterialLoader.LoadTileMaterial(metadata.BrandID, metadata.ObjectID, variant, show));
    }
  }
  return tokens;
}

}  // namespace

// Curves are first flattened into rings of straight edges, then triangulated in the plane and
// lifted into the room. A smaller `flatness` follows curves more closely but gives more triangles.
TriangleMesh ToMesh(const Area& area, double flatness, const CoordinateSpace2d& space) {
  return Geom2D::Triangulation::Triangulate(Geom2D::RingTools::ShapeToRings(area, flatness)).ToMesh3d(space);
}

// Uses the region's whole final area, so tiles and joints are picked through one continuous
// surface.
TriangleMesh GenerateHullCollision(const SurfaceRegion& region, const CoordinateSpace2d& space) {
  return ToMesh(region.FinalArea, Settings::DefaultAreaFlatness, space.Shift(HullDepth));
}

Tokens BuildRegionGeometry(const SurfaceRegion& region, const FaceBuildInfo& info, const OnLoad& onLoad) {
  if (const auto* textured = dynamic_cast<const TexturedSurfaceRegion*>(&region))
    return BuildTextured(*textured, info, onLoad);
  if (const auto* tiled = dynamic_cast<const TiledSurfaceRegion*>(&region)) return BuildTiled(*tiled, info, onLoad);
  // Any other kind of region ends up here. The mesh has already been delivered when the empty
  // token list is returned, so an empty list doesn't mean failure.
  onLoad(MakeBareSurface(region.FinalArea, info));
  return {};
}

}  // namespace tessor::Face3dBuilder
