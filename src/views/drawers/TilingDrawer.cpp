/*
 * Turns the tiles and joints that a region's schema calculates into drawables, batching triangles
 * by fill colour and joints into one list of lines. Tiles and joints are both placed by the
 * region's angle, starting offset and centre, so those three must stay the same in both
 * calculations for the lines to follow the tiles.
 */
#include "views/drawers/TilingDrawer.h"

#include <algorithm>

#include "model/elements/ITilingSchema.h"
#include "model/elements/SurfaceRegion.h"
#include "model/settings/Settings.h"
#include "model/tiling/SingleTile.h"
#include "views/drawers/RegionDrawer.h"

namespace tessor::TilingDrawer {
namespace {

Distance2 PositionOf(const SurfaceRegion& region) {
  return Distance2::FromMM(RegionDrawer::GetCenter(region.Transform));
}

Float4 GetTileColor(const SingleTile& piece, Float2 tileSize) {
  if (piece.IsWhole()) return Settings::FullTileFillColor;
  // A piece of 10000 mm² from a tile of 200 by 100 mm gives exactly 0.5 and still takes the half
  // tile colour.
  return piece.CalculateArea() / (tileSize.X * tileSize.Y) >= 0.5 ? Settings::HalfTileFillColor
                                                                  : Settings::LessThenHalfTileFillColor;
}

// The reference lasts only until another batch is added, since growing the vector can move its
// elements. The caller therefore asks again for each piece.
BatchShape& GetBatch(std::vector<BatchShape>& batches, const Brush& brush) {
  const auto known = std::ranges::find(batches, brush, &BatchShape::Brush);
  return known != batches.end() ? *known : batches.emplace_back(brush, Pen{Colors::Empty, 0});
}

}  // namespace

Shapes DrawTiles(const TiledSurfaceRegion& region) {
  const Float2 tileSize = region.TilingSchema->TileSize().ToMM();
  std::vector<BatchShape> batches;
  for (const Ref<const Tile>& tile : region.TilingSchema->Tiles()) {
    // The last argument has each laid tile triangulated, as the 3D view does too.
    const auto pieces = region.TilingSchema->CalculateTiles(*tile, region.FinalArea, float(region.Transform.Angle()),
                                                            region.StartingPointOffset, PositionOf(region), true);
    for (const SingleTile& piece : *pieces) {
      BatchShape& batch = GetBatch(batches, {GetTileColor(piece, tileSize)});
      // The triangles are indexes into this piece's own points. Copying the points themselves lets
      // many pieces share a batch without renumbering.
      for (const uint32_t corner : piece.Triangles()) batch.Triangles.push_back(piece.Points()[corner]);
    }
  }
  Shapes shapes;
  // The batches are moved from here, so they must not be read after this loop.
  for (BatchShape& batch : batches)
    shapes.push_back(MakeDrawable(std::move(batch), ZIndexHint::Tile, {New<TileShapeTag>()}));
  return shapes;
}

Shapes DrawJoints(const TiledSurfaceRegion& region, Float4 color, ZIndexHint hint) {
  return DrawJoints(region, region, color, hint);
}

Shapes DrawJoints(const SurfaceRegion& region, const TiledSurfaceRegion& laidLike, Float4 color, ZIndexHint hint) {
  // Only the area comes from `region`; angle, offset and centre come from `laidLike`, so the grid
  // continues that tiling instead of starting anew in the middle of `region`.
  const auto joints = laidLike.TilingSchema->CalculateGrid(region.FinalArea, float(laidLike.Transform.Angle()),
                                                           laidLike.StartingPointOffset, PositionOf(laidLike));
  // Without joints there is no drawable at all, rather than one with an empty list of lines.
  if (joints->empty()) return {};
  BatchShape batch({Colors::Empty}, {color});
  batch.Lines.reserve(2 * joints->size());
  // Each joint adds its two ends in turn, so 3 joints fill 6 entries, which is what the
  // reservation above counts on.
  for (const LineSegment& joint : *joints) batch.Lines.insert(batch.Lines.end(), {joint.Start, joint.End});
  return {MakeDrawable(std::move(batch), hint, {New<RegionGridView>()})};
}

Shapes DrawTiling(const std::vector<Ref<TiledSurfaceRegion>>& regions) {
  Shapes shapes;
  for (const auto& region : regions) {
    shapes.push_back(MakeDrawable(AreaShape(region->FinalArea, {Colors::Empty}, {Settings::ConstructionStrokeColor}),
                                  ZIndexHint::FloorWallTiling, {New<RegionGridView>()}));
    for (auto& joint : DrawJoints(*region, Settings::TileGridColor, ZIndexHint::FloorWallTiling))
      shapes.push_back(std::move(joint));
  }
  return shapes;
}

}  // namespace tessor::TilingDrawer
