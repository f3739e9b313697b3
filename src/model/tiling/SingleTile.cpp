#include "model/tiling/SingleTile.h"

#include <algorithm>
#include <utility>

#include "geometry/Convert.h"

namespace tessor {
namespace {

// The closed ring round a whole tile as an Area requires it: it starts at the top and runs down the left side.
std::array<Point2D, 5> GetRing(const TileTransfrom& tile, const Vector2D& size) {
  std::array<Point2D, 4> corners = tile.Corners(size);
  const auto top = std::ranges::min_element(corners, {}, [](const Point2D& p) { return std::pair(p.Y, p.X); });
  std::rotate(corners.begin(), top, corners.end());
  return {corners[0], corners[3], corners[2], corners[1], corners[0]};
}

}  // namespace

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
  const auto ring = GetRing(_place, _size);
  double area = 0;
  for (size_t i = 1; i < ring.size(); i++) {
    // The corners are rounded as in an Area, so that the result is exactly that of Tile().
    const Point2D start(Geom2D::Convert::Cast(ring[i - 1])), end(Geom2D::Convert::Cast(ring[i]));
    area += (end.X - start.X) * (end.Y + start.Y) / 2;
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

void SingleTile::SetTile(Area outline) {
  Cut cut = ToCut();
  cut.Tile = std::move(outline);
  _cut = std::make_shared<const Cut>(std::move(cut));
}

void SingleTile::SetUVs(std::vector<Float2> coordinates) {
  Cut cut = ToCut();
  cut.UVs = std::move(coordinates);
  _cut = std::make_shared<const Cut>(std::move(cut));
}

SingleTile::Cut SingleTile::ToCut() const {
  return {Tile(), {Points().begin(), Points().end()}, UVs(), {Triangles().begin(), Triangles().end()}, IsWhole()};
}

// Builds the Area directly, skipping the slow sweep for general polygons.
Area GetWholeTileArea(const TileTransfrom& tile, const Vector2D& size) {
  const auto ring = GetRing(tile, size);
  Geom2D::CurveList pieces;
  pieces.reserve(ring.size());
  Geom2D::Curve::InsertMove(pieces, ring[0].X, ring[0].Y);
  for (size_t i = 1; i < ring.size(); i++)
    Geom2D::Curve::InsertLine(pieces, ring[i - 1].X, ring[i - 1].Y, ring[i].X, ring[i].Y);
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
