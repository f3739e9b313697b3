/*
 * Tells how tiles and lines lie relative to a region by testing them against its flattened edges.
 * The constructor sorts the edges into bands by height, and each query walks just the bands that
 * its own height range touches. An edge that spans several bands is listed in each, so a query
 * over more than one band may meet it repeatedly. PartInside and Clip first look for edges in the
 * way and then let Contains decide about a single point.
 */
#include "model/tiling/RegionOutline.h"

#include <algorithm>
#include <cmath>

#include "geometry/shapes/tools/ShapeTools.h"
#include "model/settings/Tolerances.h"

namespace tessor {

using Geom2D::Line2D;

namespace {

constexpr size_t MostBands = 64;

// Whether the edge runs through the rectangle of this size around the tile's centre.
bool RunsThrough(const Line2D& edge, const TileTransfrom& tile, const Vector2D& size) {
  const Vector2D xAxis = tile.XAxis, yAxis = tile.YAxis();
  const Vector2D middle = edge.GetCenterPoint() - tile.Position, half = (edge.GetP2() - edge.GetP1()) / 2;
  const Vector2D m(middle * xAxis, middle * yAxis), h(half * xAxis, half * yAxis);
  const double width = size.X / 2, height = size.Y / 2;
  // A separating axis test along the tile's two axes and across the edge. The comparisons are
  // strict, so touching doesn't count: for a tile of 100 by 50, a long upright edge 50 from the
  // centre misses it (50 < 50 fails), and one at 49 runs through.
  return std::abs(m.X) < width + std::abs(h.X) && std::abs(m.Y) < height + std::abs(h.Y) &&
         std::abs(Cross(m, h)) < width * std::abs(h.Y) + height * std::abs(h.X);
}

// Where the edge crosses the line, from 0 at the line's start to 1 at its end; nullopt if it doesn't.
std::optional<double> FindCrossing(const Line2D& line, const Line2D& edge) {
  const Vector2D along = line.GetVector(false), across = edge.GetVector(false), gap = edge.GetP1() - line.GetP1();
  const double cross = Cross(along, across);
  const double t = Cross(gap, across) / cross, onEdge = Cross(gap, along) / cross;
  // The line's own ends are left out because Clip has them as stops already. The edge's ends
  // count, so a line through a corner isn't missed, though both edges may report it.
  if (!(t > 0 && t < 1 && onEdge >= 0 && onEdge <= 1)) return std::nullopt;  // also for the NaN of parallel lines
  return t;
}

}  // namespace

RegionOutline::RegionOutline(const Area& region)
    : _edges(Geom2D::ShapeTools::CreateLinesFromShape(region, nullptr, Flatness)) {
  const Rectangle2D bounds = region.GetBounds();
  // One band for about four edges: 40 edges give 11 bands, and 252 or more give 64. The added 1
  // keeps at least one band even without edges, which BandAt relies on.
  _bands.resize(std::min(_edges.size() / 4 + 1, MostBands));
  _top = bounds.MinY();
  _bandsPerMm = double(_bands.size()) / bounds.Height;
  for (const Line2D& edge : _edges) {
    // The range is widened by the rounding tolerance, because Clip looks for edges near a point in
    // that point's band alone and would miss one just across the border.
    const size_t last = BandAt(std::max(edge.Y1, edge.Y2) + Tolerances::Rounding);
    for (size_t i = BandAt(std::min(edge.Y1, edge.Y2) - Tolerances::Rounding); i <= last; i++)
      _bands[i].push_back(edge);
  }
}

// The index into _bands, the horizontal strips by which the outline's edges are looked up, of the strip that holds y. A
// y outside the region's bounds gives the first or the last strip.
size_t RegionOutline::BandAt(double y) const {
  const double band = (y - _top) * _bandsPerMm;
  // With 10 bands over 1000 mm, a y 350 mm below the top gives 3.5 and so band 3, and the bottom
  // itself gives 10, which is capped to 9. The test also sends NaN to band 0, as a region without
  // height can produce.
  return band > 0 ? size_t(std::min(band, double(_bands.size() - 1))) : 0;
}

// Both end bands are included, hence the + 1. `top` must not be greater than `bottom`, or the span
// would end before it starts.
std::span<const RegionOutline::Band> RegionOutline::BandsBetween(double top, double bottom) const {
  return {&_bands[BandAt(top)], &_bands[BandAt(bottom)] + 1};
}

// Each edge crossed by a level ray from the point flips the answer, so a point in a hole, with two
// crossings, ends up outside. One band is enough, as it lists the edges that reach the point's
// height, each once.
bool RegionOutline::Contains(const Point2D& point) const {
  bool isInside = false;
  for (const Line2D& edge : _bands[BandAt(point.Y)])
    if (Geom2D::Curve::CrossingsForLine(point.X, point.Y, edge.X1, edge.Y1, edge.X2, edge.Y2)) isInside = !isInside;
  return isInside;
}

RegionOutline::Part RegionOutline::PartInside(const TileTransfrom& tile, const Vector2D& size) const {
  const Vector2D core = size - 2 * Vector2D(Tolerances::Rounding, Tolerances::Rounding);
  const double cosine = std::abs(tile.XAxis.X), sine = std::abs(tile.XAxis.Y);
  // The upright box around the turned tile: 300 by 100 turned by 90 degrees gives a width of 100
  // and a height of 300.
  const double width = cosine * size.X + sine * size.Y, height = sine * size.X + cosine * size.Y;
  const auto isBeside = [&](const Line2D& edge) {
    // A cheap test in doubled lengths for edges wholly left or right of that box. An edge from x =
    // 0 to 10 and a box 100 wide around x = 100 give 190 > 110, so the edge is skipped.
    return std::abs(edge.X1 + edge.X2 - 2 * tile.Position.X) > std::abs(edge.X2 - edge.X1) + width;
  };
  for (const Band& band : BandsBetween(tile.Position.Y - height / 2, tile.Position.Y + height / 2))
    for (const Line2D& edge : band)
      if (!isBeside(edge) && RunsThrough(edge, tile, core)) return Part::Cut;
  // No edge runs through the tile by now, so it lies on one side of the outline and its centre
  // speaks for all of it.
  return Contains(tile.Position) ? Part::Whole : Part::None;
}

std::vector<Line2D> RegionOutline::Clip(const Line2D& line) const {
  constexpr double shortest = 0.1;
  std::vector<double> stops{0, 1};
  for (const Band& band : BandsBetween(std::min(line.Y1, line.Y2), std::max(line.Y1, line.Y2)))
    for (const Line2D& edge : band)
      if (const std::optional<double> crossing = FindCrossing(line, edge)) stops.push_back(*crossing);
  // Crossings arrive in band order and may repeat. Sorting makes neighbours of equal stops, whose
  // pieces have no length and are dropped below.
  std::ranges::sort(stops);

  const auto isOnEdge = [&](const Point2D& point) {
    return std::ranges::any_of(_bands[BandAt(point.Y)],
                               [&](const Line2D& edge) { return edge.PtSegDist(point) < Tolerances::Rounding; });
  };
  std::vector<Line2D> pieces;
  const Vector2D along = line.GetVector(false);
  for (size_t i = 1; i < stops.size(); i++) {
    // No edge crosses the line between two neighbouring stops, so the middle of the piece tells
    // whether the piece is inside.
    const Line2D piece(line.GetP1() + along * stops[i - 1], line.GetP1() + along * stops[i]);
    const Point2D middle = piece.GetCenterPoint();
    if (piece.Length() > shortest && Contains(middle) && !isOnEdge(middle)) pieces.push_back(piece);
  }
  return pieces;
}

}  // namespace tessor
