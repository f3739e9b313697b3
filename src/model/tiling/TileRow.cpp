#include "model/tiling/TileRow.h"

#include <algorithm>
#include <cmath>

#include "geometry/Point2DCollection.h"
#include "model/settings/InputLimits.h"

namespace tessor {
namespace {

struct Interval {
  double From, To;

  bool IsEmpty() const { return To < From; }
  // Whether a loop can step through the interval's whole numbers: far from 0, a double can't tell one from the next.
  bool CanBeCounted() const {
    constexpr double largest = 1e15;
    return std::abs(From) <= largest && std::abs(To) <= largest;
  }

  // Narrows the interval to those t for which start + t * step lies between min and max.
  void Limit(double start, double step, double min, double max) {
    if (step == 0) {
      if (start < min || start > max) *this = {1, 0};
      return;
    }
    const auto [first, last] = std::minmax({(min - start) / step, (max - start) / step});
    From = std::max(From, first);
    To = std::min(To, last);
  }
};

// One row of the points that FindLatticeRows finds: Offset + a * step1, for each whole a from First up to End.
struct LatticeRow {
  Vector2D Offset;
  std::int64_t First, End;
};

// The points a * step1 + b * step2 in the box, for all whole a and b. Nothing if the steps make no sensible pattern, or
// if there would be more than `most` points.
std::optional<std::vector<LatticeRow>> FindLatticeRows(const Vector2D& step1, const Vector2D& step2,
                                                       const Rectangle2D& box, double most) {
  constexpr double shortestStep = 1;
  const double cell = Cross(step1, step2);
  Interval rows{INFINITY, -INFINITY};
  for (const Point2D& corner : box.GetBoundPoints()) {
    const double row = Cross(step1, Vector2D(corner)) / cell;
    rows = {std::min(rows.From, row), std::max(rows.To, row)};
  }
  const bool isSensible = step1.Length() >= shortestStep && step2.Length() >= shortestStep && std::isfinite(cell) &&
                          rows.To - rows.From <= most && box.Width * box.Height / std::abs(cell) <= most;
  if (!isSensible || !rows.CanBeCounted()) return {};

  std::vector<LatticeRow> found;
  std::int64_t count = 0;
  for (auto b = std::int64_t(std::ceil(rows.From)); double(b) <= rows.To; b++) {
    const Vector2D row = double(b) * step2;
    Interval columns{-INFINITY, INFINITY};
    columns.Limit(row.X, step1.X, box.MinX(), box.MaxX());
    columns.Limit(row.Y, step1.Y, box.MinY(), box.MaxY());
    if (columns.IsEmpty()) continue;
    if (!columns.CanBeCounted() || double(count) + columns.To - columns.From > most) return {};
    const auto first = std::int64_t(std::ceil(columns.From)), end = std::int64_t(std::floor(columns.To)) + 1;
    if (first < end) found.push_back({row, first, end});
    count += end - first;
  }
  return found;
}

}  // namespace

// An edge runs through a tile if their projections overlap onto each of three lines: along the tile's two axes, and
// across the edge. On each of them the tiles of a row lie at equal steps.
std::vector<TileRow::Cut> TileRow::FindCuts(const std::vector<Geom2D::Line2D>& edges, const Vector2D& tileSize) const {
  const TileTransfrom start = Tile(0);
  const Vector2D yAxis = start.YAxis(), toNext = PatternToFace.Transform(Step);
  const auto toTile = [&](const Vector2D& way) { return Vector2D(way * start.XAxis, way * yAxis); };
  const Vector2D step = toTile(toNext), halfTile = tileSize / 2;
  std::vector<Cut> cuts;
  for (const Geom2D::Line2D& edge : edges) {
    const Vector2D from = toTile(edge.GetP1() - start.Position), to = toTile(edge.GetP2() - start.Position);
    const Vector2D middle = (from + to) / 2, half = (to - from) / 2;
    const double x = halfTile.X + std::abs(half.X), y = halfTile.Y + std::abs(half.Y),
                 across = halfTile.X * std::abs(half.Y) + halfTile.Y * std::abs(half.X);
    Interval tiles{-INFINITY, INFINITY};
    tiles.Limit(-middle.Y, step.Y, -y, y);
    if (tiles.IsEmpty()) continue;
    tiles.Limit(-middle.X, step.X, -x, x);
    tiles.Limit(-Cross(middle, half), Cross(step, half), -across, across);
    if (tiles.IsEmpty() || !tiles.CanBeCounted()) continue;
    cuts.push_back({{std::int64_t(std::ceil(tiles.From)), std::int64_t(std::floor(tiles.To)) + 1}, &edge});
  }
  return cuts;
}

std::optional<std::vector<TileRow>> TryCalculateTileRows(const TilePattern& pattern, const TilingPlace& place) {
  std::vector<TileRow> rows;
  if (place.Outline.IsEmpty()) return rows;
  if (!(pattern.TileSize.X > 0 && pattern.TileSize.Y > 0) || pattern.Elements.empty()) return {};
  Rectangle2D reach = GetBoundsInPattern(place, pattern.Angle);
  reach.Enlarge(pattern.TileSize.Length() / 2);
  const AffineTransform toFace = PatternToFace(place, pattern.Angle);
  // The limit on tiles is shared evenly among the pattern's elements, since all are repeated equally often.
  const double most = InputLimits::MostTilesOfRegion / double(pattern.Elements.size());
  for (const TilePattern::Element& element : pattern.Elements) {
    Rectangle2D box = reach;
    box.Translate(-Vector2D(element.Centre));
    const Vector2D xAxis = DirectionAt(place.Rotation + pattern.Angle + element.Rotation);
    const auto lattice = FindLatticeRows(pattern.Step1, pattern.Step2, box, most);
    if (!lattice) return {};
    for (const LatticeRow& row : *lattice)
      rows.push_back({row.First, row.End, element.Centre, row.Offset, pattern.Step1, toFace, xAxis});
  }
  return rows;
}

}  // namespace tessor
