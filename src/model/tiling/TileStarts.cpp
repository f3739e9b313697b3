#include "model/tiling/TileStarts.h"

#include <cmath>

#include "geometry/Convert.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"

namespace tessor::TileStarts {
namespace {

// The inside of the room in the plane of the floor or the ceiling, whose own outlines reach to the walls' outer sides.
Rectangle2D GetBoundsBetweenWalls(const Room& room, const CoordinateSpace2d& plane) {
  std::optional<Rectangle2D> bounds;
  for (const Ref<Wall>& wall : room.Walls) {
    const ConstructionFace& front = *wall->FrontFace;
    if (!front.CoordinateSpace) continue;
    for (const double x : {0.0, front.Area.GetBounds().MaxX()}) {
      const Point2D end = Geom2D::Convert::Cast(plane.Project(front.CoordinateSpace->ToGlobalSpace({float(x), 0})));
      if (!bounds) bounds.emplace(end, end);
      bounds->Add(end);
    }
  }
  return bounds.value_or(Rectangle2D());
}

TiledSurface GetSurface(const Room& room, const Construction& element, const ConstructionFace& face) {
  const bool isFloorOrCeiling = dynamic_cast<const Floor*>(&element) || dynamic_cast<const Ceiling*>(&element);
  return {*face.CoordinateSpace,
          isFloorOrCeiling ? GetBoundsBetweenWalls(room, *face.CoordinateSpace) : face.Area.GetBounds(),
          face.BackgroundRegion->Transform.Offset().GetPoint()};
}

ChosenStart Choose(const TiledSurfaceRegion& region, TiledSurface surface) {
  ChosenStart chosen{region.StartingPointOffset, std::move(surface), {}, {}};
  const auto schema = As<BaseTilingSchema>(region.TilingSchema);
  if (!schema || region.FinalArea.IsEmpty()) return chosen;
  const TilingPlace place = GetTilingPlace(region);
  const auto startsAt = [&](KeyPoint corner) { return schema->StartsAt(corner, place); };
  std::tie(chosen.X.IsAtLeast, chosen.Y.IsAtLeast) = startsAt(KeyPoint::TopLeft);
  std::tie(chosen.X.IsAtMost, chosen.Y.IsAtMost) = startsAt(KeyPoint::BottomRight);
  return chosen;
}

// How far the tiles move along an axis of their plane, given how far the surface's edges and the tiles' place in the
// room have moved. Whole tiles at both edges stay at the one that moves less.
double GetMove(const ChosenStart::Axis& start, double least, double most, double inRoom) {
  if (start.IsAtLeast && start.IsAtMost) return std::abs(least - inRoom) < std::abs(most - inRoom) ? least : most;
  return start.IsAtLeast ? least : start.IsAtMost ? most : inRoom;
}

Vector2D GetMove(const ChosenStart& start, const TiledSurface& present, bool staysInRoom) {
  const Rectangle2D &before = start.Surface.Edges, &now = present.Edges;
  const Vector2D still = staysInRoom
                             ? Vector2D(Geom2D::Convert::Cast(present.Plane.Project(start.Surface.Plane.OriginNative)))
                             : Vector2D(before.Center(), now.Center());
  return {GetMove(start.X, now.MinX() - before.MinX(), now.MaxX() - before.MaxX(), still.X),
          GetMove(start.Y, now.MinY() - before.MinY(), now.MaxY() - before.MaxY(), still.Y)};
}

template <class Action>
void ForEachTiledFace(const Construction& element, Action action) {
  for (const Ref<ConstructionFace>& face : element.AllFaces())
    if (const auto tiles = As<TiledSurfaceRegion>(face->BackgroundRegion))
      if (face->CoordinateSpace && !face->Area.IsEmpty()) action(*face, *tiles);
}

}  // namespace

void Remember(const Room& room, const Construction& element) {
  ForEachTiledFace(element, [&](const ConstructionFace& face, TiledSurfaceRegion& tiles) {
    if (!tiles.Start) tiles.Start = std::make_shared<ChosenStart>(Choose(tiles, GetSurface(room, element, face)));
  });
}

void Follow(const Room& room, const Construction& element) {
  const bool staysInRoom = !dynamic_cast<const Mural*>(&element) && !dynamic_cast<const HalfAperture*>(&element);
  ForEachTiledFace(element, [&](const ConstructionFace& face, TiledSurfaceRegion& tiles) {
    if (!tiles.Start) return;
    const TiledSurface present = GetSurface(room, element, face);
    const Vector2D move = GetMove(*tiles.Start, present, staysInRoom) -
                          Vector2D(tiles.Start->Surface.RegionPosition, present.RegionPosition);
    const auto toRegion = AffineTransform::GetRotateInstance(-tiles.Transform.Angle());
    tiles.StartingPointOffset = tiles.Start->Offset + Distance2::FromMM(ToZelcraftVector(toRegion.Transform(move)));
  });
}

}  // namespace tessor::TileStarts
