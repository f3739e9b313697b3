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
  constexpr double flatness = 5;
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
bool IsSplinter(const Area& piece) {
  constexpr double leastArea = 1, leastWidth = 0.1;
  const Rectangle2D bounds = piece.GetBounds();
  return piece.CalculateArea() < leastArea + leastWidth * std::hypot(bounds.Width, bounds.Height);
}

// Builds the Area of a convex polygon directly, skipping the slow sweep for general polygons, since most tiles of a
// floor are whole. An Area requires its rings to start at the top and run down their left side.
Area ConvexArea(const std::vector<Point2D>& corners) {
  const auto top = std::ranges::min_element(corners, {}, [](const Point2D& p) { return std::pair(p.Y, p.X); });
  const auto corner = [&](size_t i) { return corners[(size_t(top - corners.begin()) + i) % corners.size()]; };
  Geom2D::CurveList pieces;
  pieces.reserve(corners.size() + 1);
  Geom2D::Curve::InsertMove(pieces, top->X, top->Y);
  for (size_t i = corners.size(); i > 0; i--) {
    const Point2D start = corner(i), end = corner(i - 1);
    Geom2D::Curve::InsertLine(pieces, start.X, start.Y, end.X, end.Y);
  }
  Area area;
  area.SetCurves(std::move(pieces));
  return area;
}

void AddTriangles(SingleTile& piece, const std::vector<Point2D>& wholeTile, RegionOutline::Part part) {
  if (part == RegionOutline::Part::Whole) {
    piece.Points.reserve(wholeTile.size());
    for (const Point2D& corner : wholeTile) piece.Points.push_back(Geom2D::Convert::Cast(corner));
    piece.Triangles = {0, 1, 2, 0, 2, 3};
    return;
  }
  const auto triangles = Geom2D::Triangulation::Triangulate(Geom2D::RingTools::ShapeToRings(piece.Tile, 1));
  for (const Point2D& point : triangles.Points) piece.Points.push_back(Geom2D::Convert::Cast(point));
  for (const Geom2D::IndexedTriangle& triangle : triangles)
    for (int32_t corner : {triangle.P1, triangle.P2, triangle.P3}) piece.Triangles.push_back(uint32_t(corner));
}

// Maps the centre of the texture to the centre of the tile. V runs from 1 to 2, which shows the same as 0 to 1 because
// textures repeat.
std::vector<Float2> GenerateTextureCoordinates(const std::vector<Float2>& points, const TileTransfrom& tile,
                                               const Vector2D& size, Angle turn) {
  const Vector2D across = DirectionAt(turn);
  const TileTransfrom picture{tile.Position, tile.XAxis * across.X + tile.YAxis() * across.Y};
  std::vector<Float2> coordinates;
  coordinates.reserve(points.size());
  for (const Float2& point : points) {
    const Vector2D p = Point2D(point) - picture.Position;
    coordinates.emplace_back(float(p * picture.XAxis / size.X + 0.5), float(1 - p * picture.YAxis() / size.Y + 0.5));
  }
  return coordinates;
}

}  // namespace

TileCutter::TileCutter(const Area& region, Distance edgeDistance, const Vector2D& tileSize)
    : _covered(GetCoveredArea(region, edgeDistance)), _outline(_covered), _tileSize(tileSize) {}

RegionOutline::Part TileCutter::PartInside(const TileRow& row, std::int64_t first, std::int64_t last) const {
  const TileTransfrom start = row.Tile(first);
  const Vector2D way = row.Tile(last).Position - start.Position;
  const Vector2D size = _tileSize + Vector2D(std::abs(way * start.XAxis), std::abs(way * start.YAxis()));
  return _outline.PartInside({start.Position + way / 2, start.XAxis}, size);
}

Area TileCutter::GetTileArea(const TileTransfrom& tile) const {
  Area piece = ConvexArea(tile.Corners(_tileSize));
  piece.Intersect(_covered);
  constexpr double spike = 0.01;  // mm; rounding leaves such spikes where the tile's edge runs along the outline
  if (!piece.IsRectangular()) piece = Geom2D::AreaTools::RemoveHairlines(piece, spike);
  return IsSplinter(piece) ? Area() : piece;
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
    const std::vector<Point2D> corners = tile.Corners(pattern.TileSize);
    SingleTile piece;
    piece.Tile = part == RegionOutline::Part::Whole ? ConvexArea(corners) : cutter.GetTileArea(tile);
    if (piece.Tile.IsEmpty()) continue;
    piece.TileRotation = turn;
    piece.TileVariantIndex = variant;
    if (generateTextureCoordinates) {
      AddTriangles(piece, corners, part);
      piece.UVs = GenerateTextureCoordinates(piece.Points, tile, pattern.TileSize, turn);
    }
    pieces.push_back(std::move(piece));
  }
  return pieces;
}

}  // namespace tessor
