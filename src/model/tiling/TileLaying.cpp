#include "model/tiling/TileLaying.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <utility>

#include "geometry/Convert.h"
#include "geometry/Triangulation.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "geometry/shapes/tools/ShapeTools.h"
#include "model/tiling/ConvexPiece.h"

namespace tessor {

using Geom2D::GeneralPath;
using Geom2D::Point2DCollection;
using Geom2D::Ring;

namespace {

// The unit normal of a side of an area's ring, pointing into the area.
Vector2D Inwards(const Point2D& start, const Point2D& end) {
  Vector2D normal = Vector2D(start, end).Normal();
  normal.Normalize();
  return normal;
}

// An untiled strip, `width` wide, runs along each side of a region. Returns the points that end one strip at `corner`,
// from the corner to the strip's inner edge. `inwards` is the inward normal of the strip's side, `otherInwards` that of
// the other side at the corner. Around a corner that juts into the region the two strips are mitred; in any other they
// end square and overlap.
std::vector<Point2D> GetStripEnd(const Point2D& corner, const Vector2D& inwards, const Vector2D& otherInwards,
                                 bool jutsIn, double width) {
  constexpr double longestMitre = 5;  // in strip widths; a sharp corner's mitre would reach far into the tiles
  // A corner whose cosine reaches this is almost straight and is mitred too, since rounding could leave a crack between
  // square strip ends.
  constexpr double straight = 0.9999;
  const Point2D square = corner + inwards * width;
  const double cosine = inwards * otherInwards;
  Vector2D bisector = inwards + otherInwards;
  if ((!jutsIn && cosine < straight) || !bisector.Normalize()) return {corner, square};
  const double mitre = std::sqrt(2 / (1 + cosine));
  if (mitre <= longestMitre) return {corner, corner + bisector * (mitre * width)};
  return {corner, corner + bisector * (longestMitre * width), square};
}

// Adds the untiled strip along each side to `strips`, as a closed path. The strip reaches outwards too, so that
// rounding leaves no gap between it and the side.
void AddFreeStrips(const Point2DCollection& corners, double width, GeneralPath& strips) {
  const size_t count = corners.size();
  for (size_t i = 0; i < count; i++) {
    const Point2D &before = corners[i], &start = corners[(i + 1) % count], &end = corners[(i + 2) % count],
                  &after = corners[(i + 3) % count];
    const Vector2D previous = Inwards(before, start), inwards = Inwards(start, end), next = Inwards(end, after);
    const std::vector<Point2D> first = GetStripEnd(start, inwards, previous, Cross(previous, inwards) > 0, width);
    const std::vector<Point2D> last = GetStripEnd(end, inwards, next, Cross(inwards, next) > 0, width);
    strips.MoveTo(start - inwards * width);
    for (const Point2D& point : first) strips.LineTo(point);
    for (auto point = last.rbegin(); point != last.rend(); ++point) strips.LineTo(*point);
    strips.LineTo(end - inwards * width);
    strips.ClosePath();
  }
}

// The part of the region that gets tiles: strips of the edge distance are subtracted along its outline. Offsetting the
// sides inwards instead would turn a narrow part inside out, and put tiles beyond the region.
Area GetCoveredArea(const Area& region, Distance edgeDistance) {
  constexpr double flatness = 0.2;
  Area covered(region, flatness);
  const double width = edgeDistance.ToMM();
  if (!(width > 0)) return covered;
  if (2 * width >= covered.GetBounds().Width) return {};
  GeneralPath strips(Geom2D::PathIteratorWindRule::NonZero);
  for (const Ring& ring : Geom2D::RingTools::ShapeToRingCollection(covered, flatness))
    AddFreeStrips(ring.Points, width, strips);
  covered.Subtract(Area(strips));
  return covered;
}

// Whether a piece is too small for a tiler to cut: about a square millimetre, or a tenth of a millimetre wide.
bool IsSplinter(double area, const Rectangle2D& bounds) {
  constexpr double leastArea = 1, leastWidth = 0.1;
  return area < leastArea + leastWidth * std::hypot(bounds.Width, bounds.Height);
}

// The width and height of a piece with these corners, along the tile's axes.
Vector2D GetLengths(std::span<const Point2D> corners, const TileTransfrom& tile) {
  Vector2D least(INFINITY, INFINITY), most = -least;
  for (const Point2D& corner : corners) {
    const Vector2D way = corner - tile.Position, place(way * tile.XAxis, way * tile.YAxis());
    least = {std::min(least.X, place.X), std::min(least.Y, place.Y)};
    most = {std::max(most.X, place.X), std::max(most.Y, place.Y)};
  }
  return most - least;
}

void AddTriangles(SingleTile::Cut& piece) {
  const auto triangles = Geom2D::Triangulation::Triangulate(Geom2D::RingTools::ShapeToRings(piece.Tile, 1));
  for (const Point2D& point : triangles.Points) piece.Points.push_back(Geom2D::Convert::Cast(point));
  for (const Geom2D::IndexedTriangle& triangle : triangles)
    for (int32_t corner : {triangle.P1, triangle.P2, triangle.P3}) piece.Triangles.push_back(uint32_t(corner));
}

}  // namespace

TileCutter::TileCutter(const Area& region, Distance edgeDistance, const Vector2D& tileSize)
    : _covered(GetCoveredArea(region, edgeDistance)), _outline(_covered), _tileSize(tileSize) {}

std::vector<TileCutter::Stretch> TileCutter::Divide(const TileRow& row) const {
  const Vector2D core = _tileSize - 2 * Vector2D(RegionOutline::Rounding, RegionOutline::Rounding);
  std::vector<std::pair<TileRun, const Geom2D::Line2D*>> cuts;
  std::int64_t tile = INT64_MAX;
  for (const Geom2D::Line2D& edge : _outline.Edges()) {
    const std::optional<TileRun> run = row.FindTilesOn(edge, core);
    if (!run) continue;
    cuts.emplace_back(*run, &edge);
    tile = std::min(tile, run->First);
  }

  std::vector<Stretch> stretches;
  while (true) {
    Stretch stretch{{tile, INT64_MAX}, {}};
    for (const auto& [run, edge] : cuts) {
      if (run.First <= tile && run.End > tile) stretch.Edges.push_back(edge);
      for (const std::int64_t limit : {run.First, run.End})
        if (limit > tile) stretch.Tiles.End = std::min(stretch.Tiles.End, limit);
    }
    if (stretch.Tiles.End == INT64_MAX) return stretches;
    tile = stretch.Tiles.End;
    if (!stretch.Edges.empty() || _outline.Contains(row.Tile(stretch.Tiles.First).Position))
      stretches.push_back(std::move(stretch));
  }
}

TileCutter::PieceSize TileCutter::MeasureTile(const TileTransfrom& tile,
                                              std::span<const Geom2D::Line2D* const> edges) const {
  if (edges.size() == 1) {
    const ConvexPiece piece = ConvexPiece(tile.Corners(_tileSize)).CutAlong(*edges[0]);
    const double area = piece.CalculateArea();
    if (IsSplinter(area, piece.GetBounds())) return {};
    return {area, GetLengths(piece.Corners(), tile)};
  }
  const Area piece = GetTileArea(tile);
  if (piece.IsEmpty()) return {};
  return {piece.CalculateArea(), GetLengths(Geom2D::ShapeTools::CreatePointsFromShape(piece, true), tile)};
}

Area TileCutter::GetTileArea(const TileTransfrom& tile) const {
  Area piece = GetWholeTileArea(tile, _tileSize);
  piece.Intersect(_covered);
  constexpr double spike = 0.01;  // mm; rounding leaves such spikes where the tile's edge runs along the outline
  if (!piece.IsRectangular()) piece = Geom2D::AreaTools::RemoveHairlines(piece, spike);
  return IsSplinter(piece.CalculateArea(), piece.GetBounds()) ? Area() : piece;
}

std::vector<SingleTile> GetSingleTiles(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance,
                                       const TileVariants& variants, bool generateTextureCoordinates) {
  const TileCutter cutter(place.Outline, edgeDistance, pattern.TileSize);
  std::mt19937 random{uint32_t(variants.Seed)};
  const auto draw = [&](int count) { return int(random() % uint32_t(std::max(count, 1))); };
  const bool canTurn = variants.Count > 1;

  const std::vector<TileTransfrom> tiles = CalculateTilesPositionList(pattern, place);
  std::vector<SingleTile> pieces;
  pieces.reserve(tiles.size());
  for (const TileTransfrom& tile : tiles) {
    const Angle turn = !canTurn                   ? Angle::Zero
                       : variants.HaveSquarePitch ? Angle::FromDegrees(90) * float(draw(4))
                                                  : Angle::PI * float(draw(2));
    const int variant = draw(variants.Count);

    const RegionOutline::Part part = cutter.PartInside(tile);
    if (part == RegionOutline::Part::None) continue;
    if (part == RegionOutline::Part::Whole) {
      pieces.emplace_back(tile, pattern.TileSize, turn, variant);
      continue;
    }
    SingleTile::Cut piece{cutter.GetTileArea(tile)};
    if (piece.Tile.IsEmpty()) continue;
    if (generateTextureCoordinates) {
      AddTriangles(piece);
      piece.UVs = GenerateTextureCoordinates(piece.Points, tile, pattern.TileSize, turn);
    }
    pieces.emplace_back(std::move(piece), turn, variant);
  }
  return pieces;
}

}  // namespace tessor
