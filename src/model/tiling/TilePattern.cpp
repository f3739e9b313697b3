#include "model/tiling/TilePattern.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "geometry/Convert.h"
#include "geometry/Point2DCollection.h"
#include "geometry/shapes/GeneralPath.h"
#include "model/settings/InputLimits.h"

namespace tessor {
namespace {

// Converts by way of degrees, in double precision: most angles are whole degrees, which float radians can't hold
// exactly.
double ToRadians(Angle angle) { return angle.ToDegrees() * std::numbers::pi / 180; }

AffineTransform RegionToFace(const TilingPlace& place) {
  const Float2 position = place.Position.ToMM();
  return AffineTransform::GetTranslateInstance(position.X, position.Y).Rotate(ToRadians(place.Rotation));
}

struct Interval {
  double From, To;

  bool IsEmpty() const { return To < From; }
  // Whether a loop can count from From to To: far from 0, a double can't tell one whole number from the next.
  bool CanBeCounted() const {
    constexpr double largest = 1e15;
    return std::abs(From) <= largest && std::abs(To) <= largest;
  }

  // Keeps the factors t for which start + t * step lies between min and max.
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

// The points a * step1 + b * step2 in the box, for all whole a and b. Nothing if the steps make no sensible pattern, or
// if there would be more than `most` points.
std::optional<std::vector<Vector2D>> FindLatticePoints(const Vector2D& step1, const Vector2D& step2,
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

  std::vector<Vector2D> points;
  for (auto b = std::int64_t(std::ceil(rows.From)); double(b) <= rows.To; b++) {
    const Vector2D row = double(b) * step2;
    Interval columns{-INFINITY, INFINITY};
    columns.Limit(row.X, step1.X, box.MinX(), box.MaxX());
    columns.Limit(row.Y, step1.Y, box.MinY(), box.MaxY());
    if (columns.IsEmpty()) continue;
    if (!columns.CanBeCounted() || double(points.size()) + columns.To - columns.From > most) return {};
    for (auto a = std::int64_t(std::ceil(columns.From)); double(a) <= columns.To; a++)
      points.push_back(row + double(a) * step1);
  }
  return points;
}

}  // namespace

TilingPlace TilingPlace::StartingAt(const Point2D& point) const {
  TilingPlace place = *this;
  place.StartingPointOffset =
      Distance2::FromMM(Geom2D::Convert::Cast(RegionToFace(*this).CreateInverse().Transform(point)));
  return place;
}

bool TilingPlace::operator==(const TilingPlace& other) const {
  return Rotation == other.Rotation && Position == other.Position && StartingPointOffset == other.StartingPointOffset &&
         Outline.Equals(other.Outline);
}

std::vector<Point2D> TileTransfrom::Corners(const Vector2D& size) const {
  const Vector2D x = XAxis * (size.X / 2), y = YAxis() * (size.Y / 2);
  return {Position - x - y, Position + x - y, Position + x + y, Position - x + y};
}

Vector2D DirectionAt(Angle angle) {
  return AffineTransform::GetRotateInstance(ToRadians(angle)).Transform(Vector2D(1, 0));
}

AffineTransform PatternToFace(const TilingPlace& place, Angle patternAngle) {
  const Float2 start = place.StartingPointOffset.ToMM();
  return RegionToFace(place).Translate(start.X, start.Y).Rotate(ToRadians(patternAngle));
}

Rectangle2D GetBoundsInPattern(const TilingPlace& place, Angle patternAngle) {
  return PatternToFace(place, patternAngle).CreateInverse().CreateTransformedShape(place.Outline).GetBounds();
}

std::optional<std::vector<TileTransfrom>> TryCalculateTilesPositionList(const TilePattern& pattern,
                                                                        const TilingPlace& place) {
  std::vector<TileTransfrom> tiles;
  if (place.Outline.IsEmpty()) return tiles;
  if (!(pattern.TileSize.X > 0 && pattern.TileSize.Y > 0) || pattern.Elements.empty()) return {};
  Rectangle2D reach = GetBoundsInPattern(place, pattern.Angle);
  reach.Enlarge(pattern.TileSize.Length() / 2);
  const AffineTransform toFace = PatternToFace(place, pattern.Angle);
  // All elements are repeated equally often, so each gets an equal share of the tile limit.
  const double most = InputLimits::MostTilesOfRegion / double(pattern.Elements.size());
  for (const TilePattern::Element& element : pattern.Elements) {
    Rectangle2D box = reach;
    box.Translate(-Vector2D(element.Centre));
    const Vector2D xAxis = DirectionAt(place.Rotation + pattern.Angle + element.Rotation);
    const auto steps = FindLatticePoints(pattern.Step1, pattern.Step2, box, most);
    if (!steps) return {};
    for (const Vector2D& step : *steps) tiles.push_back({toFace.Transform(element.Centre + step), xAxis});
  }
  return tiles;
}

std::vector<TileTransfrom> CalculateTilesPositionList(const TilePattern& pattern, const TilingPlace& place) {
  return TryCalculateTilesPositionList(pattern, place).value_or(std::vector<TileTransfrom>());
}

}  // namespace tessor
