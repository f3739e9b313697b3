/*
 * Converts between the axes of a face, a region and a pattern, and lists the tiles that may reach
 * into a region. A point of the pattern is turned by the pattern's angle, shifted by the start
 * offset, turned by the region's rotation and last moved to its position. RegionToFace holds the
 * last two steps and PatternToFace all four. The tile list is expanded from the rows of
 * TryCalculateTileRows, whose refusal is passed on as nullopt.
 */
#include "model/tiling/TilePattern.h"

#include <cmath>
#include <cstdint>
#include <numbers>

#include "geometry/Convert.h"
#include "geometry/shapes/GeneralPath.h"
#include "model/tiling/TileRow.h"

namespace tessor {
namespace {

// Converts by way of degrees, in double precision: most angles are whole degrees, which float radians can't hold
// exactly.
double ToRadians(Angle angle) { return angle.ToDegrees() * std::numbers::pi / 180; }

AffineTransform RegionToFace(const TilingPlace& place) {
  const Float2 position = place.Position.ToMM();
  return AffineTransform::GetTranslateInstance(position.X, position.Y).Rotate(ToRadians(place.Rotation));
}

}  // namespace

TilingPlace TilingPlace::StartingAt(const Point2D& point) const {
  TilingPlace place = *this;
  // The offset is in the region's axes, hence the inverse. PatternToFace then takes the pattern's
  // origin to `point`, but for rounding to float.
  place.StartingPointOffset =
      Distance2::FromMM(Geom2D::Convert::Cast(RegionToFace(*this).CreateInverse().Transform(point)));
  return place;
}

bool TilingPlace::operator==(const TilingPlace& other) const {
  return Rotation == other.Rotation && Position == other.Position && StartingPointOffset == other.StartingPointOffset &&
         Outline.Equals(other.Outline);
}

Vector2D TilePattern::WithoutWholeSteps(const Vector2D& shift) const {
  // Solves shift = a * Step1 + b * Step2 by Cramer's rule and takes off the nearest whole a and b.
  // With steps (600, 0) and (0, 300), the shift (1210, 290) has a ≈ 2.02 and b ≈ 0.97, which
  // leaves (10, -10). The steps must not be parallel, or `cell` is 0.
  const double cell = Cross(Step1, Step2);
  return shift - Step1 * std::nearbyint(Cross(shift, Step2) / cell) -
         Step2 * std::nearbyint(Cross(Step1, shift) / cell);
}

std::array<Point2D, 4> TileTransfrom::Corners(const Vector2D& size) const {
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
  const std::optional<std::vector<TileRow>> rows = TryCalculateTileRows(pattern, place);
  if (!rows) return {};
  // Counting first lets the list be allocated once. End is exclusive: a row with First -2 and End
  // 3 has 5 tiles.
  std::int64_t count = 0;
  for (const TileRow& row : *rows) count += row.End - row.First;
  std::vector<TileTransfrom> tiles;
  tiles.reserve(size_t(count));
  for (const TileRow& row : *rows)
    for (std::int64_t i = row.First; i < row.End; i++) tiles.push_back(row.Tile(i));
  return tiles;
}

std::vector<TileTransfrom> CalculateTilesPositionList(const TilePattern& pattern, const TilingPlace& place) {
  return TryCalculateTilesPositionList(pattern, place).value_or(std::vector<TileTransfrom>());
}

}  // namespace tessor
