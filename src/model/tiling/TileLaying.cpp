#include "model/tiling/TileLaying.h"

#include <algorithm>
#include <random>

#include "geometry/Convert.h"
#include "geometry/Triangulation.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/ExtendedPolygonStructures.h"
#include "math/polygons/PolygonTools.h"

namespace tessor {

using Geom2D::GeneralPath;
using Geom2D::Point2DCollection;
using Geom2D::Ring;
using Geom2D::RingCollection;

namespace {

// All sides moved: those of an outline inwards, those of a hole outwards, since it runs the other way round.
std::vector<Float2> MoveSides(const Ring& ring, Distance edgeDistance) {
  return PolygonTools::ScalePolygon(ring.Points.ToZelcraftPointCollection(), -edgeDistance.ToMM());
}

Area ShrinkOutline(const Ring& ring, Distance edgeDistance) {
  Area shrunk;
  const ExtendedPolygonStructures::Polygon outline(MoveSides(ring, edgeDistance));
  for (const ExtendedPolygonStructures::Polygon& piece : outline.Optimize())
    shrunk.Add(Geom2D::AreaTools::FromPolygonPoints(piece.Points));
  return shrunk;
}

// The sides of a notch may pass each other, which closes it: what lies between them then belongs to the hole.
Area GrowHole(const Ring& ring, Distance edgeDistance) {
  const std::vector<Float2> moved = MoveSides(ring, edgeDistance);
  GeneralPath path(Point2DCollection(moved.begin(), moved.end()));
  path.SetWindingRule(Geom2D::PathIteratorWindRule::NonZero);
  return Area(path);
}

// The islands in a hole are covered too.
void AddCovered(const RingCollection& outlines, Distance edgeDistance, Area& covered) {
  for (const Ring& outline : outlines) {
    Area part = ShrinkOutline(outline, edgeDistance);
    for (const Ring& hole : outline.InnerRings) {
      part.Subtract(GrowHole(hole, edgeDistance));
      AddCovered(hole.InnerRings, edgeDistance, covered);
    }
    covered.Add(part);
  }
}

Area GetCoveredArea(const Area& region, Distance edgeDistance) {
  constexpr double flatness = 5;
  if (edgeDistance == Distance::Zero) return Area(region, flatness);
  Area covered;
  AddCovered(Geom2D::RingTools::ShapeToRings(region, flatness), edgeDistance, covered);
  return covered;
}

// Without the sweep that an area of any polygon needs, since most tiles of a floor are whole. An area's rings start at
// the top and run down their left side.
Area ConvexArea(std::vector<Point2D> corners) {
  std::ranges::rotate(corners, std::ranges::min_element(corners, [](const Point2D& a, const Point2D& b) {
                        return a.Y != b.Y ? a.Y < b.Y : a.X < b.X;
                      }));
  Geom2D::CurveList pieces;
  pieces.reserve(corners.size() + 1);
  Geom2D::Curve::InsertMove(pieces, corners[0].X, corners[0].Y);
  for (size_t i = corners.size(); i > 0; i--) {
    const Point2D &start = corners[i % corners.size()], &end = corners[i - 1];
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

// The middle of the picture lies in the middle of the tile. Pictures repeat, so that the heights from 1 to 2 show the
// same as those from 0 to 1.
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

Area TileCutter::GetWholeTileArea(const TileTransfrom& tile) const { return ConvexArea(tile.Corners(_tileSize)); }

Area TileCutter::GetTileArea(const TileTransfrom& tile) const {
  Area piece = GetWholeTileArea(tile);
  piece.Intersect(_covered);
  return piece;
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
    SingleTile piece;
    piece.Tile = part == RegionOutline::Part::Whole ? cutter.GetWholeTileArea(tile) : cutter.GetTileArea(tile);
    if (piece.Tile.IsEmpty()) continue;
    piece.TileRotation = turn;
    piece.TileVariantIndex = variant;
    if (generateTextureCoordinates) {
      AddTriangles(piece, tile.Corners(pattern.TileSize), part);
      piece.UVs = GenerateTextureCoordinates(piece.Points, tile, pattern.TileSize, turn);
    }
    pieces.push_back(std::move(piece));
  }
  return pieces;
}

}  // namespace tessor
