#include "model/tiling/TileLaying.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <limits>
#include <random>
#include <utility>

#include "geometry/Convert.h"
#include "geometry/Triangulation.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "model/settings/Tolerances.h"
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
  Area covered(region, RegionOutline::Flatness);
  const double width = edgeDistance.ToMM();
  if (!(width > 0)) return covered;
  if (2 * width >= covered.GetBounds().Width) return {};
  GeneralPath strips(Geom2D::PathIteratorWindRule::NonZero);
  for (const Ring& ring : Geom2D::RingTools::ShapeToRingCollection(covered, RegionOutline::Flatness))
    AddFreeStrips(ring.Points, width, strips);
  covered.Subtract(Area(strips));
  return covered;
}

// The box around the pieces, in coordinates along and across `xAxis`.
Rectangle2D GetBounds(std::initializer_list<ConvexPiece> pieces, const Vector2D& xAxis) {
  const Vector2D yAxis = -xAxis.Normal();
  Vector2D least(INFINITY, INFINITY), most = -least;
  for (const ConvexPiece& piece : pieces) {
    for (const Point2D& corner : piece.Corners()) {
      const Vector2D place(Vector2D(corner) * xAxis, Vector2D(corner) * yAxis);
      least = {std::min(least.X, place.X), std::min(least.Y, place.Y)};
      most = {std::max(most.X, place.X), std::max(most.Y, place.Y)};
    }
  }
  return {least.X, least.Y, most.X - least.X, most.Y - least.Y};
}

Rectangle2D GetBounds(const Area& piece, const Vector2D& xAxis) {
  const auto toAxes = AffineTransform::GetRotateInstance(-std::atan2(xAxis.Y, xAxis.X));
  return toAxes.CreateTransformedShape(piece).GetBounds();
}

// The width of the widest strip that a joint takes up, whether a tile lacks it or nothing else of a tile is left.
double GetUsableWidth(double joint, const Vector2D& tileSize) {
  constexpr double least = 0.1;  // mm; tiles without joints aren't more exact either
  // Joints are hundredths of a millimetre wide, and so are many strips. The limit lies between two hundredths, or
  // rounding would tell which tiles are cut, as when a project is opened again.
  constexpr double rounding = Tolerances::Rounding / 2;
  // Users can type any width.
  return std::min(std::max(joint, least), std::min(tileSize.X, tileSize.Y) / 2) + rounding;
}

// The free strips along two opposite edges, as one joint. Wider ones were made on purpose, and tiles are cut for them.
double GetStripsAsJoint(Distance edgeDistance) {
  constexpr double widest = 2;  // mm
  constexpr double rounding = 0.1;
  return edgeDistance.ToMM() > 0 && edgeDistance.ToMM() <= widest ? 2 * edgeDistance.ToMM() + rounding : 0;
}

void AddTriangles(SingleTile::Cut& piece) {
  const auto triangles = Geom2D::Triangulation::Triangulate(Geom2D::RingTools::ShapeToRings(piece.Tile, 1));
  for (const Point2D& point : triangles.Points) piece.Points.push_back(Geom2D::Convert::Cast(point));
  for (const Geom2D::IndexedTriangle& triangle : triangles)
    for (int32_t corner : {triangle.P1, triangle.P2, triangle.P3}) piece.Triangles.push_back(uint32_t(corner));
}

}  // namespace

TileCutter::TileCutter(const Area& region, Distance edgeDistance, const TilePattern& pattern)
    : _covered(GetCoveredArea(region, edgeDistance)),
      _outline(_covered),
      _tileSize(pattern.TileSize),
      _joint(GetUsableWidth(pattern.Joint, pattern.TileSize)),
      _strips(GetUsableWidth(GetStripsAsJoint(edgeDistance), pattern.TileSize)) {}

std::vector<TileCutter::Stretch> TileCutter::Divide(const TileRow& row) const {
  constexpr auto none = std::numeric_limits<std::int64_t>::max();
  const Vector2D core = _tileSize - 2 * Vector2D(Tolerances::Rounding, Tolerances::Rounding);
  const std::vector<TileRow::Cut> cuts = row.FindCuts(_outline.Edges(), core);
  std::int64_t tile = none;
  for (const TileRow::Cut& cut : cuts) tile = std::min(tile, cut.Tiles.First);

  // Each stretch ends before the next tile at which an edge begins or ends to run through the row's tiles.
  std::vector<Stretch> stretches;
  while (true) {
    Stretch stretch{{tile, none}, {}};
    for (const auto& [run, edge] : cuts) {
      if (run.First <= tile && run.End > tile) stretch.Edges.push_back(edge);
      for (const std::int64_t limit : {run.First, run.End})
        if (limit > tile) stretch.Tiles.End = std::min(stretch.Tiles.End, limit);
    }
    if (stretch.Tiles.End == none) return stretches;
    tile = stretch.Tiles.End;
    if (!stretch.Edges.empty() || _outline.Contains(row.Tile(stretch.Tiles.First).Position))
      stretches.push_back(std::move(stretch));
  }
}

// Nearly all cut tiles are crossed by one edge or hold one corner. What is left of them is told by straight cuts, which
// take a fraction of the time of an outline operation.
TileCutter::PieceSize TileCutter::MeasureTile(const TileTransfrom& tile,
                                              std::span<const Geom2D::Line2D* const> edges) const {
  const auto measure = [&](double area, std::initializer_list<ConvexPiece> parts) {
    const Rectangle2D bounds = GetBounds(parts, tile.XAxis);
    return IsLeftToJoint(area, bounds) ? PieceSize() : Measure(tile, area, bounds);
  };
  const ConvexPiece whole(tile.Corners(_tileSize));
  if (edges.size() == 1) {
    const ConvexPiece piece = whole.CutAlong(*edges[0]);
    return measure(piece.CalculateArea(), {piece});
  }
  if (edges.size() == 2) {
    const Geom2D::Line2D *first = edges[0], *next = edges[1];
    if (next->GetP2() == first->GetP1()) std::swap(first, next);
    if (first->GetP2() == next->GetP1()) {
      const ConvexPiece a = whole.CutAlong(*first), b = whole.CutAlong(*next), both = a.CutAlong(*next);
      const bool jutsIn = Cross(first->GetVector(false), next->GetVector(false)) > 0;
      if (!jutsIn) return measure(both.CalculateArea(), {both});
      // Where a and b have nothing in common, the piece has two parts, which GetTileArea looks at one by one.
      if (const double common = both.CalculateArea(); common > 0)
        return measure(a.CalculateArea() + b.CalculateArea() - common, {a, b});
    }
  }

  const Area piece = GetTileArea(tile);
  if (piece.IsEmpty()) return {};
  return Measure(tile, piece.CalculateArea(), GetBounds(piece, tile.XAxis));
}

bool TileCutter::IsWhole(const TileTransfrom& tile, const Area& piece) const {
  return Measure(tile, 0, GetBounds(piece, tile.XAxis)).IsWhole;
}

TileCutter::PieceSize TileCutter::Measure(const TileTransfrom& tile, double area, const Rectangle2D& bounds) const {
  const Point2D middle = Point2D() + tile.XAxis * bounds.CenterX() + tile.YAxis() * bounds.CenterY();
  const Vector2D least(GetLeastOfWhole(_tileSize.X, bounds.Width, {middle, tile.XAxis}),
                       GetLeastOfWhole(_tileSize.Y, bounds.Height, {middle, tile.YAxis()}));
  const bool isWhole = bounds.Width >= least.X && bounds.Height >= least.Y &&
                       _outline.PartInside({middle, tile.XAxis}, least) == RegionOutline::Part::Whole;
  return {area, {bounds.Width, bounds.Height}, isWhole};
}

double TileCutter::GetLeastOfWhole(double tileLength, double length, const TileTransfrom& piece) const {
  const double lacking = tileLength - length;
  const bool isAcrossBorder = lacking > _joint && lacking <= _strips && EndsOnBothSides(piece, length);
  return tileLength - (isAcrossBorder ? _strips : _joint);
}

bool TileCutter::EndsOnBothSides(const TileTransfrom& piece, double length) const {
  const Vector2D beyond = piece.XAxis * (length / 2 + Tolerances::Touching);
  return !_outline.Contains(piece.Position + beyond) && !_outline.Contains(piece.Position - beyond);
}

Area TileCutter::GetTileArea(const TileTransfrom& tile) const {
  Area piece = GetWholeTileArea(tile, _tileSize);
  piece.Intersect(_covered);
  std::vector<Area> parts{piece};
  constexpr double spike = 0.01;  // mm; rounding leaves such spikes where the tile's edge runs along the outline
  if (!piece.IsRectangular()) parts = Geom2D::AreaTools::RemoveHairlines(piece, spike).GetSplitCopy();
  std::erase_if(parts,
                [&](const Area& part) { return IsLeftToJoint(part.CalculateArea(), GetBounds(part, tile.XAxis)); });
  if (parts.empty()) return {};
  for (size_t i = 1; i < parts.size(); i++) parts[0].Add(parts[i]);
  return parts[0];
}

bool TileCutter::IsLeftToJoint(double area, const Rectangle2D& bounds) const {
  constexpr double leastArea = 1, leastWidth = 0.1;  // of a splinter, which can also lie askew
  return std::min(bounds.Width, bounds.Height) < _joint ||
         area < leastArea + leastWidth * std::hypot(bounds.Width, bounds.Height);
}

std::vector<SingleTile> GetSingleTiles(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance,
                                       const TileVariants& variants, bool generateTextureCoordinates) {
  const TileCutter cutter(place.Outline, edgeDistance, pattern);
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
    piece.IsWhole = cutter.IsWhole(tile, piece.Tile);
    if (generateTextureCoordinates) {
      AddTriangles(piece);
      piece.UVs = GenerateTextureCoordinates(piece.Points, tile, pattern.TileSize, turn);
    }
    pieces.emplace_back(std::move(piece), turn, variant);
  }
  return pieces;
}

}  // namespace tessor
