#include "model/tiling/TileStarts.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "geometry/Convert.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"

namespace tessor::TileStarts {
namespace {

// The inside of the room in the plane of the floor or the ceiling, whose own outlines reach to the walls' outer sides.
// It must be that of the present faces, so the walls can't tell: some of them may just have been removed.
Rectangle2D GetBoundsBetweenWalls(const Room& room, const CoordinateSpace2d& plane) {
  const Distance2Rectangle& inside = room.Floor->Inside;
  const auto project = [&](Distance2 corner) { return Geom2D::Convert::Cast(plane.Project(Float3(corner.ToMM(), 0))); };
  return {project(inside.Minimum), project(inside.Maximum)};
}

Float2 GetStartOnFloor(const Room& room) {
  const auto tiles = As<TiledSurfaceRegion>(room.Floor->Face->BackgroundRegion);
  if (!tiles || room.Floor->Face->Area.IsEmpty()) return {NAN, NAN};
  const auto toFloor = AffineTransform::GetRotateInstance(tiles->Transform.Angle());
  return ToZelcraftVector(tiles->Transform.Offset() + toFloor.Transform(Vector2D(tiles->StartingPointOffset.ToMM())));
}

TiledSurface GetSurface(const Room& room, const Construction& element, const ConstructionFace& face) {
  TiledSurface surface;
  surface.Edges = face.Area.GetBounds();
  surface.RegionPosition = face.BackgroundRegion->Transform.Offset().GetPoint();
  const bool isOnSide = dynamic_cast<const Wall*>(&element) || dynamic_cast<const RoofBevel*>(&element);
  const bool isLevel = dynamic_cast<const Floor*>(&element) || dynamic_cast<const Ceiling*>(&element);
  if (isOnSide || isLevel) surface.Plane = face.CoordinateSpace;
  if (isOnSide) surface.StartOnFloor = GetStartOnFloor(room);
  if (isLevel) surface.Edges = GetBoundsBetweenWalls(room, *face.CoordinateSpace);
  return surface;
}

constexpr float Rounding = 0.05f;  // mm

bool HaveSamePlace(const TiledSurface& a, const TiledSurface& b) {
  constexpr float straight = 1e-5f;  // the sine of an angle
  const auto areNear = [](const Point2D& p, const Point2D& q) { return p.DistanceSqr(q) < Rounding * Rounding; };
  if (a.Plane && b.Plane &&
      (!a.Plane->OriginNative.EpsilonEquals(b.Plane->OriginNative, Rounding) ||
       !a.Plane->DirectionX.EpsilonEquals(b.Plane->DirectionX, straight)))
    return false;
  return areNear(a.Edges.Min(), b.Edges.Min()) && areNear(a.Edges.Max(), b.Edges.Max()) &&
         areNear(a.RegionPosition, b.RegionPosition);
}

bool AreAlike(const TiledSurface& a, const TiledSurface& b) {
  const bool haveFloorTiles = !std::isnan(a.StartOnFloor.X + b.StartOnFloor.X);
  return HaveSamePlace(a, b) && (!haveFloorTiles || a.StartOnFloor.EpsilonEquals(b.StartOnFloor, Rounding));
}

// `place` is where the region's tiles are laid on the surface.
TileStart GetStart(const SurfaceRegion& region, TiledSurface surface, const TilingPlace& place) {
  TileStart start{region.StartingPointOffset, std::move(surface), {}, {}};
  const auto* tiles = dynamic_cast<const TiledSurfaceRegion*>(&region);
  const auto schema = tiles ? As<BaseTilingSchema>(tiles->TilingSchema) : Ref<BaseTilingSchema>();
  if (!schema || place.Outline.IsEmpty()) return start;
  const auto startsAt = [&](KeyPoint corner) { return schema->StartsAt(corner, place); };
  std::tie(start.X.IsAtLeast, start.Y.IsAtLeast) = startsAt(KeyPoint::TopLeft);
  std::tie(start.X.IsAtMost, start.Y.IsAtMost) = startsAt(KeyPoint::BottomRight);
  return start;
}

// How far the tiles move along an axis of their plane, given how far the edges of the surface have moved, and how far
// tiles go that aren't at an edge. Whole tiles at both edges stay at the one that moves less in the room.
double GetMove(const TileStart::Axis& start, double least, double most, double inside, double inRoom) {
  constexpr double rounding = 0.01;
  if (start.IsAtLeast && start.IsAtMost)
    return std::abs(least - inRoom) < std::abs(most - inRoom) - rounding ? least : most;
  return start.IsAtLeast ? least : start.IsAtMost ? most : inside;
}

Vector2D GetMove(const TileStart& start, const TiledSurface& present) {
  const Rectangle2D &before = start.Surface.Edges, &now = present.Edges;
  const Vector2D middle(before.Center(), now.Center());
  Vector2D inside = middle, inRoom = middle;
  if (present.Plane) {
    const Float3 origin = start.Surface.Plane->OriginNative;
    const Float3 withFloor = origin + Float3(present.StartOnFloor - start.Surface.StartOnFloor, 0);
    inRoom = Vector2D(present.Plane->Project(origin));
    if (!std::isnan(withFloor.X)) inside.X = present.Plane->Project(withFloor).X;
    const bool isLevel = present.Plane->DirectionY.Z == 0;
    if (!isLevel) inside.Y = inRoom.Y;
  }
  return {GetMove(start.X, now.MinX() - before.MinX(), now.MaxX() - before.MaxX(), inside.X, inRoom.X),
          GetMove(start.Y, now.MinY() - before.MinY(), now.MaxY() - before.MaxY(), inside.Y, inRoom.Y)};
}

// The StartingPointOffset on another surface, where the region has the angle `rotation`.
Distance2 GetOffset(const TileStart& start, const TiledSurface& present, double rotation) {
  const Vector2D shift = GetMove(start, present) - Vector2D(start.Surface.RegionPosition, present.RegionPosition);
  const Vector2D own = AffineTransform::GetRotateInstance(-rotation).Transform(shift);
  const auto round = [](double length) { return float(std::round(length * 1e4) / 1e4); };  // or files would show noise
  return start.Offset + Distance2::FromMM(round(own.X), round(own.Y));
}

// A region in the axes that it has, where its former position is the origin. Its face stays where it is.
TiledSurface GetSurface(const AffineTransform& transform, const Point2D& position) {
  const double width = transform.Width(), height = transform.Height();
  TiledSurface surface;
  surface.Plane.emplace();
  surface.Edges = {position.X - width / 2, position.Y - height / 2, width, height};
  surface.RegionPosition = position;
  return surface;
}

template <class Action>
void ForEachTiledFace(const Construction& element, Action action) {
  for (const Ref<ConstructionFace>& face : element.AllFaces())
    if (const auto tiles = As<TiledSurfaceRegion>(face->BackgroundRegion))
      if (face->CoordinateSpace && !face->Area.IsEmpty()) action(*face, *tiles);
}

}  // namespace

void Remember(const Room& room, const Construction& element) {
  constexpr size_t mostRemembered = 100;
  ForEachTiledFace(element, [&](const ConstructionFace& face, TiledSurfaceRegion& tiles) {
    std::vector<TileStart>& starts = tiles.FormerStarts;
    TileStart present = GetStart(tiles, GetSurface(room, element, face), GetTilingPlace(tiles));
    std::erase_if(starts, [&](const TileStart& start) { return AreAlike(start.Surface, present.Surface); });
    if (starts.size() == mostRemembered) starts.erase(starts.begin());
    starts.push_back(std::move(present));
  });
}

void Follow(const Room& room, const Construction& element) {
  ForEachTiledFace(element, [&](const ConstructionFace& face, TiledSurfaceRegion& tiles) {
    const std::vector<TileStart>& starts = tiles.FormerStarts;
    if (starts.empty()) return;
    const TiledSurface present = GetSurface(room, element, face);
    if (HaveSamePlace(starts.back().Surface, present)) return;  // it was only rounded otherwise
    const auto known =
        std::ranges::find_if(starts, [&](const TileStart& start) { return AreAlike(start.Surface, present); });
    tiles.StartingPointOffset =
        known != starts.end() ? known->Offset : GetOffset(starts.back(), present, tiles.Transform.Angle());
  });
}

Distance2 GetOffsetAfter(const SurfaceRegion& region, const AffineTransform& transform) {
  const TiledSurface before = GetSurface(region.Transform, {});
  const auto toRegion = AffineTransform::GetRotateInstance(-region.Transform.Angle());
  const Vector2D moved = toRegion.Transform(transform.Offset() - region.Transform.Offset());
  const TileStart start = GetStart(region, before, {Area(before.Edges), {}, {}, region.StartingPointOffset});
  return GetOffset(start, GetSurface(transform, moved.GetPoint()), 0);
}

}  // namespace tessor::TileStarts
