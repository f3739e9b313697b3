#include "model/tiling/SingleTile.h"

#include <algorithm>
#include <utility>

#include "geometry/Convert.h"

namespace tessor {

SingleTile::SingleTile(const TileTransfrom& place, const Vector2D& size, Angle rotation, int tileVariantIndex)
    : TileRotation(rotation), TileVariantIndex(tileVariantIndex), _place(place), _size(size) {
  std::ranges::transform(place.Corners(size), _corners.begin(),
                         [](const Point2D& corner) { return Geom2D::Convert::Cast(corner); });
}

SingleTile::SingleTile(Cut cut, Angle rotation, int tileVariantIndex)
    : TileRotation(rotation), TileVariantIndex(tileVariantIndex), _cut(std::make_shared<const Cut>(std::move(cut))) {}

Area SingleTile::Tile() const { return _cut ? _cut->Tile : GetWholeTileArea(_place, _size); }

double SingleTile::CalculateArea() const {
  if (_cut) return _cut->Tile.CalculateArea();
  double area = 0;
  for (size_t i = 0; i < _corners.size(); i++) {
    const Point2D start(_corners[i]), end(_corners[(i + 1) % _corners.size()]);
    area += (start.X - end.X) * (start.Y + end.Y) / 2;
  }
  return area;
}

std::span<const uint32_t> SingleTile::Triangles() const {
  static constexpr std::array<uint32_t, 6> ofWholeTile{0, 1, 2, 0, 2, 3};
  return _cut ? std::span<const uint32_t>(_cut->Triangles) : ofWholeTile;
}

std::vector<Float2> SingleTile::UVs() const {
  return _cut ? _cut->UVs : GenerateTextureCoordinates(_corners, _place, _size, TileRotation);
}

// Builds the Area directly, skipping the slow sweep for general polygons. An Area requires its rings to start at the
// top and run down their left side.
Area GetWholeTileArea(const TileTransfrom& tile, const Vector2D& size) {
  const std::array<Point2D, 4> corners = tile.Corners(size);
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

// Maps the centre of the texture to the centre of the tile. V runs from 1 to 2, which shows the same as 0 to 1 because
// textures repeat.
std::vector<Float2> GenerateTextureCoordinates(std::span<const Float2> points, const TileTransfrom& tile,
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

}  // namespace tessor
