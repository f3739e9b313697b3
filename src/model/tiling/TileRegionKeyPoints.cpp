#include "model/tiling/TileRegionKeyPoints.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <numeric>
#include <tuple>

#include "geometry/shapes/tools/ShapeTools.h"
#include "model/tiling/TileLaying.h"

namespace tessor::TileRegionKeyPoints {

using Geom2D::Line2D;
using Geom2D::Line2DCollection;

namespace {

Vector2D GetSizeOfRotatedTileWithoutJoints(const Vector2D& tileSize, Angle angle) {
  const Vector2D axis = DirectionAt(angle);
  const double x = std::abs(axis.X), y = std::abs(axis.Y);
  return {tileSize.X * x + tileSize.Y * y, tileSize.Y * x + tileSize.X * y};
}

// The centre of a tile that is pushed into the corner between `line` and `next`, two consecutive sides of the region.
Point2D GetOffsetPointsForCorners(const Line2D& line, const Line2D& next, const Vector2D& turnedSize,
                                  const Vector2D& tileSize, Angle angle, double edgeDistance) {
  Vector2D back = -line.GetVector(true), on = next.GetVector(true);
  const double slope = std::abs(std::atan2(back.Y, back.X)) * 180 / std::numbers::pi;
  const bool isFlat = std::abs(back.Y) < 0.4;

  Vector2D size = turnedSize;
  const double turn = std::fmod(angle.ToDegrees(), 180);
  if (std::abs(std::fmod(turn, 90)) > 2) {
    const double lineTurn = std::fmod(slope, 180);
    const bool runsAlongLine = std::abs(isFlat ? turn - lineTurn : std::abs(90 - lineTurn) - turn) < 2;
    if (runsAlongLine) size = tileSize;
  }
  if (!isFlat) std::swap(size.X, size.Y);

  const bool isInnerCorner = line.RelativeCCW(next.GetP2()) != 1;
  if (isInnerCorner) back = -back, on = -on;
  return line.GetP2() + back * (size.X / 2 + edgeDistance) + on * (size.Y / 2 + edgeDistance);
}

template <class Add>
void ForEachCorner(const Area& region, Add add) {
  constexpr double sameSqr = 1e-4;
  for (const Area& part : region.GetSplitCopy()) {
    Line2DCollection lines = Geom2D::ShapeTools::CreateLinesFromShape(part, nullptr, NAN);
    std::erase_if(lines, [](const Line2D& line) { return line.LengthSqr() < sameSqr; });
    size_t ring = 0;
    for (size_t i = 0; i < lines.size(); i++) {
      const auto follows = [&](size_t next) {
        return next < lines.size() && lines[next].GetP1().DistanceSqr(lines[i].GetP2()) < sameSqr;
      };
      if (follows(i + 1)) {
        add(lines[i], lines[i + 1]);
      } else {
        if (follows(ring)) add(lines[i], lines[ring]);
        ring = i + 1;
      }
    }
  }
}

// How good a start point is; less is better.
std::tuple<int, int, float> Costs(const TilingRegionKeyPointParameters& p) {
  const int tilesToOrder = p.GreenCount + p.YellowCount + (p.RedCount + 1) / 2;  // two small pieces come from one tile
  return {tilesToOrder, -p.GreenCount, p.CutCoeff};
}

// Counts the row's tiles from `first` to `last`. The run is halved until the outline misses it or it is a single tile,
// so that the many tiles far from the outline are never looked at.
void CountRun(TilingRegionKeyPointParameters& counts, const TileCutter& cutter, double tileArea, const TileRow& row,
              std::int64_t first, std::int64_t last) {
  const RegionOutline::Part part = cutter.PartInside(row, first, last);
  if (part == RegionOutline::Part::Whole) counts.GreenCount += int(last - first + 1);
  if (part != RegionOutline::Part::Cut) return;
  if (first < last) {
    const std::int64_t middle = std::midpoint(first, last);
    CountRun(counts, cutter, tileArea, row, first, middle);
    CountRun(counts, cutter, tileArea, row, middle + 1, last);
  } else if (const Area piece = cutter.GetTileArea(row.Tile(first)); !piece.IsEmpty()) {
    CountPiece(counts, tileArea, piece.CalculateArea(), piece.GetBounds());
  }
}

TilingRegionKeyPointParameters CountTiles(const TileCutter& cutter, const TilePattern& pattern,
                                          const TilingPlace& place) {
  TilingRegionKeyPointParameters counts;
  for (const TileRow& row : TryCalculateTileRows(pattern, place).value_or(std::vector<TileRow>()))
    CountRun(counts, cutter, pattern.TileSize.X * pattern.TileSize.Y, row, row.First, row.End - 1);
  return counts;
}

// Whether the pattern looks the same after it is moved by `shift`, in its own axes.
bool RepeatsAfter(const TilePattern& pattern, const Vector2D& shift) {
  constexpr double rounding = 1e-9;  // mm
  const double cell = Cross(pattern.Step1, pattern.Step2);
  const Vector2D wholeSteps = pattern.Step1 * std::nearbyint(Cross(shift, pattern.Step2) / cell) +
                              pattern.Step2 * std::nearbyint(Cross(pattern.Step1, shift) / cell);
  return (shift - wholeSteps).LengthSqr() < rounding * rounding;
}

}  // namespace

Point2D GetKeyPoint(KeyPoint point, const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance) {
  const Rectangle2D bounds = place.Outline.GetBounds();
  const Vector2D inset = GetSizeOfRotatedTileWithoutJoints(pattern.TileSize, pattern.Angle + place.Rotation) / 2 +
                         Vector2D(edgeDistance.ToMM(), edgeDistance.ToMM());
  const Float2 multipliers = GetMultipliers(point);
  return {bounds.CenterX() + multipliers.X * (bounds.Width / 2 - inset.X),
          bounds.CenterY() + multipliers.Y * (bounds.Height / 2 - inset.Y)};
}

std::vector<Point2D> GetAreaOffsetPoints(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance) {
  const Rectangle2D bounds = place.Outline.GetBounds();
  const Point2D centre = bounds.Center();
  const Angle angle = pattern.Angle + place.Rotation;
  const Vector2D turned = GetSizeOfRotatedTileWithoutJoints(pattern.TileSize, angle);
  const Vector2D unturnedRegion = GetSizeOfRotatedTileWithoutJoints(pattern.TileSize, pattern.Angle);
  const Vector2D half = (pattern.TileSize + turned - unturnedRegion) / 2;
  const double edge = edgeDistance.ToMM();
  const double left = bounds.MinX() + turned.X / 2 + edge, right = bounds.MaxX() - turned.X / 2 - edge,
               top = bounds.MinY() + turned.Y / 2 + edge, bottom = bounds.MaxY() - turned.Y / 2 - edge;

  std::vector<Point2D> points;
  ForEachCorner(place.Outline, [&](const Line2D& line, const Line2D& next) {
    points.push_back(GetOffsetPointsForCorners(line, next, turned, pattern.TileSize, angle, edge));
  });
  std::ranges::reverse(points);
  for (double y : {centre.Y, centre.Y + half.Y})
    for (double x : {centre.X, centre.X + half.X}) points.emplace_back(x, y);
  for (double y : {top, bottom})
    for (double x : {centre.X, centre.X + half.X}) points.emplace_back(x, y);
  for (double x : {left, right})
    for (double y : {centre.Y, centre.Y + half.Y}) points.emplace_back(x, y);

  const auto fits = [&](const Point2D& point) {
    constexpr double mostCutOff = 15;
    if (!place.Outline.Contains(point)) return false;
    const auto corners = TileTransfrom{point, DirectionAt(angle)}.Corners(unturnedRegion);
    Area tile{Geom2D::GeneralPath(Geom2D::Point2DCollection(corners.begin(), corners.end()))};
    const double whole = tile.CalculateArea();
    tile.Intersect(place.Outline);
    return std::abs(tile.CalculateArea() - whole) <= mostCutOff;
  };
  std::erase_if(points, [&](const Point2D& point) { return !fits(point); });
  return points;
}

std::vector<TilingRegionKeyPointParameters> RateOffsetPoints(const TilePattern& pattern, const TilingPlace& place,
                                                             Distance edgeDistance) {
  const TileCutter cutter(place.Outline, edgeDistance, pattern.TileSize);
  const TileTransfrom axes{{}, DirectionAt(pattern.Angle)};
  std::vector<TilingRegionKeyPointParameters> rated;
  std::vector<Point2D> starts;  // the start point of each entry of `rated`, in the pattern's axes
  for (const Point2D& point : GetAreaOffsetPoints(pattern, place, edgeDistance)) {
    const TilingPlace tried = place.StartingAt(point);
    const Vector2D offset(Point2D(tried.StartingPointOffset.ToMM()));
    const Point2D start(offset * axes.XAxis, offset * axes.YAxis());
    // In a room whose measures are whole tiles, many corners give the very same layout.
    const auto same =
        std::ranges::find_if(starts, [&](const Point2D& other) { return RepeatsAfter(pattern, start - other); });
    TilingRegionKeyPointParameters counts =
        same == starts.end() ? CountTiles(cutter, pattern, tried) : rated[size_t(same - starts.begin())];
    counts.WorldSpaceStartingPoint = Distance2::FromMM(float(point.X), float(point.Y));
    rated.push_back(counts);
    starts.push_back(start);
  }
  Rank(rated);
  return rated;
}

void CountPiece(TilingRegionKeyPointParameters& counts, double tileArea, double pieceArea, const Rectangle2D& bounds) {
  constexpr double narrow = 60;
  const double missing = std::abs(tileArea - pieceArea);
  if (missing < tileArea / 1000) {
    counts.GreenCount++;
    return;
  }
  const double cutOff = 1 - pieceArea / tileArea;
  counts.CutCoeff += float(cutOff * cutOff);
  if (missing < tileArea / 2 + 1) {
    counts.YellowCount++;
  } else {
    counts.RedCount++;
    if (bounds.Width < narrow || bounds.Height < narrow) counts.CutCoeff++;
  }
}

void Rank(std::vector<TilingRegionKeyPointParameters>& points) {
  // CutCoeff is rounded before comparing, since sums of the same pieces in another order differ in their last digits.
  for (TilingRegionKeyPointParameters& point : points)
    point.CutCoeff = float(std::nearbyint(double(point.CutCoeff) * 1e5) / 1e5);
  std::ranges::stable_sort(points, {}, Costs);
  for (size_t i = 0; i < points.size(); i++)
    points[i].Rate = i == 0 ? 1 : points[i - 1].Rate + (Costs(points[i]) != Costs(points[i - 1]));
}

}  // namespace tessor::TileRegionKeyPoints
