#include "model/tiling/TileRegionKeyPoints.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>
#include <tuple>

#include "geometry/shapes/tools/ShapeTools.h"
#include "model/settings/Tolerances.h"

namespace tessor::TileRegionKeyPoints {

using Geom2D::Line2D;
using Geom2D::Line2DCollection;

namespace {

// The size of the box around a tile, along the axes in which the tile is turned by `angle`.
Vector2D GetSizeOfRotatedTileWithoutJoints(const Vector2D& tileSize, Angle angle) {
  const Vector2D axis = DirectionAt(angle);
  const double x = std::abs(axis.X), y = std::abs(axis.Y);
  return {tileSize.X * x + tileSize.Y * y, tileSize.Y * x + tileSize.X * y};
}

// The centre of a tile that touches both `line` and `next`, two consecutive sides of the region, or keeps the edge
// distance from them. nullopt where the sides run almost the same way, as those of a curve do, or back again.
std::optional<Point2D> GetOffsetPointForCorner(const Line2D& line, const Line2D& next, const Vector2D& tileSize,
                                               Angle angle, double edgeDistance) {
  constexpr double leastTurn = 0.4;  // the sine of 24°
  const Vector2D inwards = line.GetNormal(true), nextInwards = next.GetNormal(true);
  const double turn = Cross(inwards, nextInwards);
  if (std::abs(turn) < leastTurn) return std::nullopt;

  const TileTransfrom tile{{}, DirectionAt(angle)};
  const auto distanceAlong = [&](const Vector2D& normal) {
    const double x = std::abs(tile.XAxis * normal), y = std::abs(tile.YAxis() * normal);
    return (tileSize.X * x + tileSize.Y * y) / 2 + edgeDistance;
  };
  return line.GetP2() +
         (distanceAlong(inwards) * nextInwards.Normal() - distanceAlong(nextInwards) * inwards.Normal()) / turn;
}

// The axes along which the region's bounds are taken, relative to those of the region: those of the tiles if they lie
// along its longest side, else the region's own, turned by quarters as the tiles are. So a region that is turned
// together with its tiles keeps its start points.
Angle GetAxesOfBounds(const TilePattern& pattern, const TilingPlace& place) {
  const Line2DCollection sides = Geom2D::ShapeTools::CreateLinesFromShape(place.Outline, nullptr, NAN);
  const auto longest = std::ranges::max_element(sides, {}, &Line2D::LengthSqr);
  if (longest != sides.end()) {
    constexpr double straight = 0.001;  // the sine of a sixteenth of a degree
    const Vector2D side = longest->GetVector(true), tile = DirectionAt(pattern.Angle + place.Rotation);
    if (std::min(std::abs(side * tile), std::abs(Cross(side, tile))) < straight) return pattern.Angle;
  }
  return Angle::FromDegrees(90) * std::round(pattern.Angle.ToDegrees() / 90);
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

std::vector<Point2D> GetCornerPoints(const TilePattern& pattern, const TilingPlace& place, double edgeDistance) {
  const Angle angle = pattern.Angle + place.Rotation;
  std::vector<Point2D> points;
  ForEachCorner(place.Outline, [&](const Line2D& line, const Line2D& next) {
    if (const auto point = GetOffsetPointForCorner(line, next, pattern.TileSize, angle, edgeDistance))
      points.push_back(*point);
  });
  std::ranges::reverse(points);
  return points;
}

// Two small pieces come from one tile. CountTiles in report/TableBuildHelper.cpp counts them as two, so the parts list
// may name more tiles.
int TilesToOrder(const TilingRegionKeyPointParameters& p) {
  return p.GreenCount + p.YellowCount + (p.RedCount + 1) / 2;
}

bool IsBetter(const TilingRegionKeyPointParameters& a, const TilingRegionKeyPointParameters& b) {
  return std::tuple(TilesToOrder(a), b.GreenCount, a.CutCoeff) < std::tuple(TilesToOrder(b), a.GreenCount, b.CutCoeff);
}

// Whether two start points leave equal pieces. Start points are rounded to float, and so their pieces differ slightly.
bool IsAsGood(const TilingRegionKeyPointParameters& a, const TilingRegionKeyPointParameters& b) {
  constexpr double rounding = 0.001;
  return TilesToOrder(a) == TilesToOrder(b) && a.GreenCount == b.GreenCount &&
         std::abs(a.CutCoeff - b.CutCoeff) < rounding;
}

TilingRegionKeyPointParameters CountTiles(const TileCutter& cutter, const TilePattern& pattern,
                                          const TilingPlace& place) {
  const double tileArea = pattern.TileSize.X * pattern.TileSize.Y;
  TilingRegionKeyPointParameters counts;
  for (const TileRow& row : TryCalculateTileRows(pattern, place).value_or(std::vector<TileRow>())) {
    for (const TileCutter::Stretch& stretch : cutter.Divide(row)) {
      const auto [first, end] = stretch.Tiles;
      if (stretch.Edges.empty()) {
        counts.GreenCount += int(end - first);
        continue;
      }
      for (std::int64_t i = first; i < end; i++) {
        const TileCutter::PieceSize piece = cutter.MeasureTile(row.Tile(i), stretch.Edges);
        if (piece.Area > 0) CountPiece(counts, tileArea, piece);
      }
    }
  }
  return counts;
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

std::vector<Point2D> GetCommonStartPoints(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance) {
  const Point2D least = GetKeyPoint(KeyPoint::TopLeft, pattern, place, edgeDistance),
                most = GetKeyPoint(KeyPoint::BottomRight, pattern, place, edgeDistance),
                middle = GetKeyPoint(KeyPoint::Middle, pattern, place, edgeDistance);
  const Vector2D half = GetSizeOfRotatedTileWithoutJoints(pattern.TileSize, pattern.Angle + place.Rotation) / 2;
  std::vector<Point2D> points;
  for (const double x : {middle.X, least.X, most.X, middle.X - half.X, middle.X + half.X})
    for (const double y : {middle.Y, least.Y, most.Y, middle.Y - half.Y, middle.Y + half.Y}) points.push_back({x, y});
  const std::vector<Point2D> corners = GetCornerPoints(pattern, place, edgeDistance.ToMM());
  points.insert(points.end(), corners.begin(), corners.end());
  return points;
}

std::vector<Point2D> GetStartPoints(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance) {
  const double edge = edgeDistance.ToMM();
  std::vector<Point2D> points = GetCornerPoints(pattern, place, edge);

  const Angle axes = GetAxesOfBounds(pattern, place), askew = pattern.Angle - axes;
  const AffineTransform toFace = PatternToFace(place, axes);
  const Rectangle2D bounds = GetBoundsInPattern(place, axes);
  const Point2D centre = bounds.Center();
  const auto add = [&](const Point2D& point) { points.push_back(toFace.Transform(point)); };

  const TileTransfrom middle{centre, DirectionAt(askew)};
  const Vector2D halfWidth = middle.XAxis * (pattern.TileSize.X / 2),
                 halfHeight = middle.YAxis() * (pattern.TileSize.Y / 2);
  for (const Vector2D& up : {Vector2D(), halfHeight})
    for (const Vector2D& aside : {Vector2D(), halfWidth}) add(centre + aside + up);

  const Vector2D half = GetSizeOfRotatedTileWithoutJoints(pattern.TileSize, askew) / 2;
  for (double y : {bounds.MinY() + half.Y + edge, bounds.MaxY() - half.Y - edge})
    for (double x : {centre.X, centre.X + half.X}) add({x, y});
  for (double x : {bounds.MinX() + half.X + edge, bounds.MaxX() - half.X - edge})
    for (double y : {centre.Y, centre.Y + half.Y}) add({x, y});
  return points;
}

std::vector<Point2D> GetAreaOffsetPoints(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance) {
  std::vector<Point2D> points = GetStartPoints(pattern, place, edgeDistance);
  const Angle angle = pattern.Angle + place.Rotation;
  const RegionOutline outline(place.Outline);
  const auto fits = [&](const Point2D& point) {
    constexpr double mostCutOff = 15;
    const TileTransfrom tile{point, DirectionAt(angle)};
    const RegionOutline::Part part = outline.PartInside(tile, pattern.TileSize);
    if (part != RegionOutline::Part::Cut) return part == RegionOutline::Part::Whole;
    if (!outline.Contains(point)) return false;
    Area piece = GetWholeTileArea(tile, pattern.TileSize);
    const double whole = piece.CalculateArea();
    piece.Intersect(place.Outline);
    return whole - piece.CalculateArea() <= mostCutOff;
  };
  std::erase_if(points, [&](const Point2D& point) { return !fits(point); });
  return points;
}

std::vector<TilingRegionKeyPointParameters> RateOffsetPoints(const TilePattern& pattern, const TilingPlace& place,
                                                             Distance edgeDistance) {
  const TileCutter cutter(place.Outline, edgeDistance, pattern);
  const TileTransfrom axes{{}, DirectionAt(pattern.Angle)};
  std::vector<TilingRegionKeyPointParameters> rated;
  constexpr double rounding = 1e-9;  // mm
  std::vector<Point2D> starts;       // the start point of each entry of `rated`, in the pattern's axes
  for (const Point2D& point : GetAreaOffsetPoints(pattern, place, edgeDistance)) {
    const TilingPlace tried = place.StartingAt(point);
    const Vector2D offset(Point2D(tried.StartingPointOffset.ToMM()));
    const Point2D start(offset * axes.XAxis, offset * axes.YAxis());
    // In a room whose measures are whole tiles, many corners give the very same layout.
    const auto same = std::ranges::find_if(
        starts, [&](const Point2D& other) { return pattern.RepeatsAfter(start - other, rounding); });
    TilingRegionKeyPointParameters counts =
        same == starts.end() ? CountTiles(cutter, pattern, tried) : rated[size_t(same - starts.begin())];
    counts.WorldSpaceStartingPoint = Distance2::FromMM(float(point.X), float(point.Y));
    rated.push_back(counts);
    starts.push_back(start);
  }
  Rank(rated);
  return rated;
}

void CountPiece(TilingRegionKeyPointParameters& counts, double tileArea, const TileCutter::PieceSize& piece) {
  // Pieces of exactly 60 mm aren't narrow. Round measures give many of them, and rounding must not tell them apart.
  constexpr double narrow = 60 - Tolerances::Rounding;
  if (piece.IsWhole) {
    counts.GreenCount++;
    return;
  }
  const double cutOff = 1 - piece.Area / tileArea;
  counts.CutCoeff += cutOff * cutOff;
  if (tileArea - piece.Area < tileArea / 2 + 1) {
    counts.YellowCount++;
  } else {
    counts.RedCount++;
    if (piece.Lengths.X < narrow || piece.Lengths.Y < narrow) counts.CutCoeff++;
  }
}

void Rank(std::vector<TilingRegionKeyPointParameters>& points) {
  std::ranges::stable_sort(points, IsBetter);
  int rate = 0;
  const TilingRegionKeyPointParameters* best = nullptr;  // the best one of the present rank
  for (TilingRegionKeyPointParameters& point : points) {
    if (!best || !IsAsGood(*best, point)) {
      best = &point;
      rate++;
    }
    point.Rate = rate;
  }
}

}  // namespace tessor::TileRegionKeyPoints
