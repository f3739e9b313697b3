#include "commands/updates/TileStarts.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <unordered_map>
#include <utility>

#include "geometry/Convert.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/Surfaces.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"

namespace tessor::TileStarts {
namespace {

Float2 GetStartOnFloor(const Room& room) {
  const auto tiles = As<TiledSurfaceRegion>(room.Floor->Face->BackgroundRegion);
  if (!tiles || room.Floor->Face->Area.IsEmpty()) return {NAN, NAN};
  const auto toFloor = AffineTransform::GetRotateInstance(tiles->Transform.Angle());
  return ToZelcraftVector(tiles->Transform.Offset() + toFloor.Transform(Vector2D(tiles->StartingPointOffset.ToMM())));
}

TiledSurface DescribeFace(const Room& room, const ConstructionFace& face, const Surfaces::Faces& surface) {
  const Construction& element = *face.Parent.Get();
  const bool isOnSide = dynamic_cast<const Wall*>(&element) || dynamic_cast<const RoofBevel*>(&element);
  const bool isLevel = dynamic_cast<const Floor*>(&element) || dynamic_cast<const Ceiling*>(&element);
  TiledSurface described;
  described.Edges = Surfaces::GetBounds(room, surface, face);
  described.RegionPosition = face.BackgroundRegion->Transform.Offset().GetPoint();
  described.FaceCount = Surfaces::GetCovered(surface).size();
  if (isOnSide || isLevel) described.Plane = face.CoordinateSpace;
  if (isOnSide) described.StartOnFloor = GetStartOnFloor(room);
  return described;
}

constexpr float SamePlace = 0.05f;  // mm

float WithoutNoise(double length) { return float(std::round(length * 1e4) / 1e4); }  // which files would show

bool HaveSamePlace(const TiledSurface& a, const TiledSurface& b) {
  constexpr float straight = 1e-5f;  // the sine of an angle
  const auto areNear = [](const Point2D& p, const Point2D& q) { return p.DistanceSqr(q) < SamePlace * SamePlace; };
  if (a.Plane && b.Plane &&
      (!a.Plane->OriginNative.EpsilonEquals(b.Plane->OriginNative, SamePlace) ||
       !a.Plane->DirectionX.EpsilonEquals(b.Plane->DirectionX, straight)))
    return false;
  return a.FaceCount == b.FaceCount && areNear(a.Edges.Min(), b.Edges.Min()) && areNear(a.Edges.Max(), b.Edges.Max()) &&
         areNear(a.RegionPosition, b.RegionPosition);
}

bool AreSameSurface(const TiledSurface& a, const TiledSurface& b) {
  const bool haveFloorTiles = !std::isnan(a.StartOnFloor.X + b.StartOnFloor.X);
  return HaveSamePlace(a, b) && (!haveFloorTiles || a.StartOnFloor.EpsilonEquals(b.StartOnFloor, SamePlace));
}

// `place` is where the region's tiles are laid on the surface.
TileStart GetStart(const SurfaceRegion& region, TiledSurface surface, const TilingPlace& place) {
  TileStart start{region.StartingPointOffset, std::move(surface), {}, {}};
  const auto* tiles = dynamic_cast<const TiledSurfaceRegion*>(&region);
  const auto schema = tiles ? As<BaseTilingSchema>(tiles->TilingSchema) : Ref<BaseTilingSchema>();
  if (!schema || place.Outline.IsEmpty()) return start;
  std::tie(start.X.IsAtLeast, start.Y.IsAtLeast) = schema->StartsAt(KeyPoint::TopLeft, place);
  std::tie(start.X.IsAtMost, start.Y.IsAtMost) = schema->StartsAt(KeyPoint::BottomRight, place);
  const Float2 onFloor = start.Surface.StartOnFloor;
  if (!std::isnan(onFloor.X)) {
    const Float2 onWall = start.Surface.Plane->Project(Float3(onFloor, 0));
    start.MeetsFloor = schema->StartsAt(Geom2D::Convert::Cast(onWall), place).first;
  }
  return start;
}

// How far things have moved along an axis of the surface's plane.
struct Moves {
  double LeastEdge, MostEdge;  // the edges of the surface
  double Inside;               // the place of tiles that are whole at neither edge
  double InRoom;               // what stays in its place in the room
};

// How far the tiles move. Those that are whole at both edges stay at the one that moves less in the room.
double GetMoveAlong(const TileStart::Axis& start, const Moves& moves) {
  const auto inRoom = [&](double move) { return std::abs(move - moves.InRoom); };
  if (start.IsAtLeast && start.IsAtMost)
    return inRoom(moves.LeastEdge) < inRoom(moves.MostEdge) - Tolerances::Rounding ? moves.LeastEdge : moves.MostEdge;
  return start.IsAtLeast ? moves.LeastEdge : start.IsAtMost ? moves.MostEdge : moves.Inside;
}

// How far what stays in its place in the room moves on the plane. Blocks and openings take it along.
Vector2D GetMoveInRoom(const TiledSurface& before, const TiledSurface& present) {
  if (!present.Plane) return Vector2D(before.RegionPosition, present.RegionPosition);
  return Vector2D(present.Plane->Project(before.Plane->OriginNative));
}

Vector2D GetMove(const TileStart& start, const TiledSurface& present) {
  if (start.Surface.FaceCount != present.FaceCount) return GetMoveInRoom(start.Surface, present);
  const Rectangle2D &before = start.Surface.Edges, &now = present.Edges;
  const Vector2D middle(before.Center(), now.Center());
  Vector2D inside = middle, inRoom = middle;
  if (present.Plane) {
    inRoom = GetMoveInRoom(start.Surface, present);
    if (start.MeetsFloor && !std::isnan(present.StartOnFloor.X)) {
      const Float3 withFloor(present.StartOnFloor - start.Surface.StartOnFloor, 0);
      inside.X = present.Plane->Project(start.Surface.Plane->OriginNative + withFloor).X;
    }
    const bool isLevel = present.Plane->DirectionY.Z == 0;
    if (!isLevel) inside.Y = inRoom.Y;
  }
  return {GetMoveAlong(start.X, {now.MinX() - before.MinX(), now.MaxX() - before.MaxX(), inside.X, inRoom.X}),
          GetMoveAlong(start.Y, {now.MinY() - before.MinY(), now.MaxY() - before.MaxY(), inside.Y, inRoom.Y})};
}

// The StartingPointOffset on another surface, where the region has the angle `rotation`.
Distance2 GetOffset(const TileStart& start, const TiledSurface& present, double rotation) {
  const Vector2D shift = GetMove(start, present) - Vector2D(start.Surface.RegionPosition, present.RegionPosition);
  const Vector2D own = AffineTransform::GetRotateInstance(-rotation).Transform(shift);
  return start.Offset + Distance2::FromMM(WithoutNoise(own.X), WithoutNoise(own.Y));
}

// A region in the axes that it has, where its former position is the origin. Its face stays where it is.
TiledSurface DescribeRegion(const AffineTransform& transform, const Point2D& position) {
  const double width = transform.Width(), height = transform.Height();
  TiledSurface surface;
  surface.Plane.emplace();
  surface.Edges = {position.X - width / 2, position.Y - height / 2, width, height};
  surface.RegionPosition = position;
  return surface;
}

// The tiles of a reveal don't show while it continues a wall or floor. They keep their own start, so that the reveal
// looks as before once its opening has moved on.
bool KeepsItsStart(const ConstructionFace& face, const ConstructionFace& leader) {
  return Surfaces::IsReveal(face) && !Surfaces::IsReveal(leader);
}

struct TiledFace {
  const ConstructionFace& Face;
  TiledSurfaceRegion& Tiles;
  Surfaces::Faces Surface;
  TiledSurface Present = {};
};

// Those of the floor first, since the tiles of the walls go with them.
std::vector<TiledFace> GetTiledFaces(const Room& room) {
  std::unordered_map<const ConstructionFace*, Surfaces::Faces> joined;
  for (const Surfaces::Faces& surface : Surfaces::GetJoinedSurfaces(room))
    for (const Ref<ConstructionFace>& face : surface) joined.emplace(face.get(), surface);

  std::vector<TiledFace> faces;
  const auto add = [&](const Ref<Construction>& element) {
    for (const Ref<ConstructionFace>& face : element->AllFaces()) {
      const auto tiles = As<TiledSurfaceRegion>(face->BackgroundRegion);
      if (!tiles || !face->CoordinateSpace || face->Area.IsEmpty()) continue;
      const auto surface = joined.find(face.get());
      const bool isAlone = surface == joined.end() || KeepsItsStart(*face, *surface->second.front());
      faces.push_back({*face, *tiles, isAlone ? Surfaces::Faces{face} : surface->second});
    }
  };
  add(room.Floor);
  for (const Ref<Construction>& element : RoomExtensions::GetAllConstructions(room))
    if (element != room.Floor) add(element);
  return faces;
}

void FollowSurface(const TiledFace& tiled) {
  const std::vector<TileStart>& starts = tiled.Tiles.FormerStarts;
  if (starts.empty() || HaveSamePlace(starts.back().Surface, tiled.Present)) return;  // it was only rounded otherwise
  const auto known = std::ranges::find_if(
      starts, [&](const TileStart& start) { return AreSameSurface(start.Surface, tiled.Present); });
  tiled.Tiles.StartingPointOffset =
      known != starts.end() ? known->Offset : GetOffset(starts.back(), tiled.Present, tiled.Tiles.Transform.Angle());
}

void Remember(const TiledFace& tiled) {
  constexpr size_t mostRemembered = 100;
  std::vector<TileStart>& starts = tiled.Tiles.FormerStarts;
  TileStart present = GetStart(tiled.Tiles, tiled.Present, Surfaces::GetPlaceOfBackground(tiled.Surface, tiled.Face));
  std::erase_if(starts, [&](const TileStart& start) { return AreSameSurface(start.Surface, present.Surface); });
  if (starts.size() == mostRemembered) starts.erase(starts.begin());
  starts.push_back(std::move(present));
}

// While walls are drawn, their bodies can lie inside the outline, and then shorten each other's fronts. They will be
// turned outwards, and the tiles follow what the surfaces are like then.
bool AreWallsInsideOutline(const Room& room) {
  return !RoomExtensions::IsClosed(room) && !RoomExtensions::IsClockwiseWindingOrder(room);
}

}  // namespace

void Follow(const Room& room) {
  if (AreWallsInsideOutline(room)) return;
  std::vector<TiledFace> faces = GetTiledFaces(room);
  for (TiledFace& face : faces) {
    face.Present = DescribeFace(room, face.Face, face.Surface);
    FollowSurface(face);
  }
  // The tiles of a surface lie as its first face has them. The others start there too, so that nothing moves when
  // another one leads, as after the deletion of a wall.
  for (const TiledFace& face : faces) AlignTiles(face.Face, *face.Surface.front());
}

void Remember(const Room& room, const std::function<bool(const ConstructionFace&)>& isChanged) {
  if (AreWallsInsideOutline(room)) return;
  for (TiledFace& face : GetTiledFaces(room)) {
    face.Present = DescribeFace(room, face.Face, face.Surface);
    const std::vector<TileStart>& starts = face.Tiles.FormerStarts;
    const bool isKnown = !starts.empty() && starts.back().Offset == face.Tiles.StartingPointOffset &&
                         AreSameSurface(starts.back().Surface, face.Present);
    if (!isKnown || isChanged(face.Face) || isChanged(*face.Surface.front())) Remember(face);
  }
}

bool HaveFollowed(const Surfaces::Faces& surface) {
  const std::vector<TileStart>& starts = surface.front()->BackgroundRegion->FormerStarts;
  return !starts.empty() && starts.back().Surface.FaceCount == Surfaces::GetCovered(surface).size();
}

void AlignTiles(const ConstructionFace& face, const ConstructionFace& leader) {
  if (&leader == &face || KeepsItsStart(face, leader)) return;
  const Point2D start = PatternToFace(GetTilingPlace(*leader.BackgroundRegion), {}).Transform(Point2D());
  const Float3 inRoom = leader.CoordinateSpace->ToGlobalSpace(Geom2D::Convert::Cast(start));
  const Point2D onFace = Geom2D::Convert::Cast(face.CoordinateSpace->Project(inRoom));
  SurfaceRegion& region = *face.BackgroundRegion;
  const Distance2 offset = GetTilingPlace(region).StartingAt(onFace).StartingPointOffset;
  if (!offset.EpsilonEquals(region.StartingPointOffset, Distance::FromMM(SamePlace)))
    region.StartingPointOffset = Distance2::FromMM(WithoutNoise(offset.X.ToMM()), WithoutNoise(offset.Y.ToMM()));
}

RegionPlacement Place(const SurfaceRegion& region, const AffineTransform& transform) {
  const TiledSurface before = DescribeRegion(region.Transform, {});
  const auto toRegion = AffineTransform::GetRotateInstance(-region.Transform.Angle());
  const Vector2D moved = toRegion.Transform(transform.Offset() - region.Transform.Offset());
  const TileStart start = GetStart(region, before, {Area(before.Edges), {}, {}, region.StartingPointOffset});
  return {region.OriginalArea.InverseTransform(region.Transform).Transform(transform), transform,
          GetOffset(start, DescribeRegion(transform, moved.GetPoint()), 0)};
}

}  // namespace tessor::TileStarts
