#include "views/drawers/TilingDrawer.h"

#include "model/ITilingSchema.h"
#include "model/Settings.h"
#include "model/SurfaceRegion.h"
#include "model/tiling/SingleTile.h"
#include "views/drawers/RegionDrawer.h"

namespace tessor::TilingDrawer {
namespace {

Distance2 PositionOf(const SurfaceRegion& region) {
  return Distance2::FromMM(RegionDrawer::GetCenter(region.Transform));
}

Float4 GetTileColor(double partOfTile) {
  constexpr double Whole = 0.9999;
  if (partOfTile > Whole) return Settings::FullTileFillColor;
  return partOfTile >= 0.5 ? Settings::HalfTileFillColor : Settings::LessThenHalfTileFillColor;
}

}  // namespace

Shapes DrawTiles(const TiledSurfaceRegion& region) {
  const Ref<IShapeTag> tag = New<TileShapeTag>();  // one for all: there can be thousands
  const Float2 tileSize = region.TilingSchema->TileSize().ToMM();
  Shapes shapes;
  for (const Ref<const Tile>& tile : region.TilingSchema->Tiles()) {
    const auto pieces = region.TilingSchema->CalculateTiles(*tile, region.FinalArea, float(region.Transform.Angle()),
                                                            region.StartingPointOffset, PositionOf(region), false);
    for (const SingleTile& piece : *pieces) {
      const Float4 color = GetTileColor(piece.Tile.CalculateArea() / (tileSize.X * tileSize.Y));
      shapes.push_back(MakeDrawable(AreaShape(piece.Tile, {color}, {Colors::Empty, 0}), ZIndexHint::Tile, {tag}));
    }
  }
  return shapes;
}

Shapes DrawJoints(const TiledSurfaceRegion& region, Float4 color, ZIndexHint hint) {
  return DrawJoints(region, region, color, hint);
}

Shapes DrawJoints(const SurfaceRegion& region, const TiledSurfaceRegion& laidLike, Float4 color, ZIndexHint hint) {
  const Ref<IShapeTag> tag = New<RegionGridView>();
  const auto joints = laidLike.TilingSchema->CalculateGrid(region.FinalArea, float(laidLike.Transform.Angle()),
                                                           laidLike.StartingPointOffset, PositionOf(laidLike));
  Shapes shapes;
  for (const LineSegment& joint : *joints)
    shapes.push_back(MakeDrawable(Path({joint.Start, joint.End}, {color}), hint, {tag}));
  return shapes;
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
