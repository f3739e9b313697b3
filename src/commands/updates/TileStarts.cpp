#include "commands/updates/TileStarts.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <utility>

#include "geometry/Convert.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/Surfaces.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"
#include "utility/EnumerableExtensions.h"

namespace tessor::TileStarts {
namespace {

constexpr float SamePlace = 0.05f;  // mm

float WithoutNoise(double length) { return float(std::round(length * 1e4) / 1e4); }  // which files would show

// Where the joints of the floor's tiles that run up to a wall lead from their start, and on up a slope above it. If
// none runs up to it nearly squarely, the wall's joints can't continue them, and it is the place opposite the start.
Point2D GetPlaceOfColumn(const ConstructionFace& floor, const Point2D& start, const ConstructionFace& side) {
  constexpr float mostAskew = 0.18f;  // the tangent of 10°
  const CoordinateSpace2d& plane = *side.CoordinateSpace;
  const Float3 inRoom = floor.CoordinateSpace->ToGlobalSpace(Geom2D::Convert::Cast(start));
  const Float3 foot = plane.ToGlobalSpace(Float2(0, float(side.Area.GetBounds().MaxY())));
  const Float3 across = Float3::Cross(plane.DirectionX, Float3::UnitZ());
  const float distance = Float3::Dot(inRoom - foot, across);
  Float2 place = plane.Project(inRoom);
  const SurfaceRegion& tiles = *floor.BackgroundRegion;
  const AffineTransform toFloor = PatternToFace(GetTilingPlace(tiles, {}), GetSchema(tiles)->Angle());
  for (const Vector2D& joint : {Vector2D(1, 0), Vector2D(0, 1)}) {
    const Float3 way = floor.CoordinateSpace->ToGlobalSpaceVector(ToZelcraftVector(toFloor.Transform(joint)));
    const float beside = Float3::Dot(way, plane.DirectionX), ahead = Float3::Dot(way, across);
    if (plane.DirectionY.Z != 0 && std::abs(beside) < mostAskew * std::abs(ahead)) place.X -= distance * beside / ahead;
  }
  return Geom2D::Convert::Cast(place);
}

Distance2 GetGivenStart(const SurfaceRegion& region) {
  return region.Start ? region.Start->Given : region.StartingPointOffset;
}

template <class IsSought>
std::optional<Doorway> FindDoorway(const Room& room, IsSought isSought) {
  for (const Ref<Aperture>& door : room.Apertures) {
    const auto wall = As<Wall>(RoomExtensions::GetBoundParent(room, *door));
    const BlockCornerPoints corners = ApertureExtensions::GetCorners(*door);
    if (!wall || corners.LeftBottomBack.Z > Tolerances::Touching) continue;
    const Doorway doorway{door, wall, {corners.LeftBottomBack.XY(), corners.RightBottomBack.XY()}};
    if (isSought(doorway)) return doorway;
  }
  return {};
}

// Whether the first tile of the floor lies at the outer end of the doorway, and its middle between the sides. The
// others don't count: with two doors in a wall, a whole row lies in both.
bool StartsIn(const Doorway& doorway, const SurfaceRegion& floor) {
  const Ref<BaseTilingSchema> schema = GetSchema(floor);
  const LineSegment& end = doorway.OuterEnd;
  const Vector2D along(DirectionTo(end.Start, end.End)), tile = DirectionAt(schema->Angle());
  const Vector2D toStart(Geom2D::Convert::Cast(end.Start), GetStartOnFace(floor));
  const Float2 size = schema->TileSize().ToMM();
  const double depth = std::abs(Cross(tile, along)) * size.X + std::abs(tile * along) * size.Y;
  const double gap = std::abs(Cross(toStart, along)) - depth / 2, beside = toStart * along;
  return std::abs(gap - schema->OutsideDistance().ToMM()) < Tolerances::Touching && beside > 0 && beside < end.Length();
}

TiledSurface DescribeSurface(const Room& room, const ConstructionFace& face, const Surfaces::Faces& surface) {
  TiledSurface described = Describe(room, face);
  described.Edges = Surfaces::GetBounds(room, surface, face);
  described.RegionPosition = face.BackgroundRegion->Transform.Offset().GetPoint();
  described.FaceCount = Surfaces::GetCovered(surface).size();
  const std::optional<TileStart>& start = face.BackgroundRegion->Start;
  if (start && start->Last.Surface.Doorway)
    described.Doorway =
        FindDoorway(room, [&](const Doorway& doorway) { return doorway == start->Last.Surface.Doorway; });
  return described;
}

bool IsTurned(const SurfaceRegion& area) {
  constexpr double straight = 1e-5;  // radians
  return std::abs(area.Transform.Angle()) > straight;
}

TiledSurface DescribeArea(const SurfaceRegion& area, const TiledSurface& face, const SurfaceRegion& below) {
  const AffineTransform& place = area.Transform;
  const auto toOwnAxes = AffineTransform::GetRotateInstance(-place.Angle());
  TiledSurface described = face;
  if (IsTurned(area)) described.Floor.reset();
  if (IsTurned(area) || !face.Plane) described.Plane.emplace();
  described.Below = GetLaidTiles(below);
  if (described.Below) described.Below->Start = toOwnAxes.Transform(described.Below->Start);
  described.RegionPosition = toOwnAxes.Transform(place.Offset()).GetPoint();
  described.Edges = {described.RegionPosition.X - place.Width() / 2, described.RegionPosition.Y - place.Height() / 2,
                     place.Width(), place.Height()};
  return described;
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
  if (start.IsWholeAtMin && start.IsWholeAtMax)
    return inRoom(moves.LeastEdge) < inRoom(moves.MostEdge) - Tolerances::Rounding ? moves.LeastEdge : moves.MostEdge;
  return start.IsWholeAtMin ? moves.LeastEdge : start.IsWholeAtMax ? moves.MostEdge : moves.Inside;
}

// How far a place moves in the plane of its surface. It is fixed in the room, but on a block or in an opening it goes
// along with that.
Vector2D GetMoveOfPlace(const TiledSurface& before, const TiledSurface& present) {
  const std::optional<Float2> move = GetMoveInRoom(before.Plane, present.Plane);
  return move ? Vector2D(*move) : Vector2D(before.RegionPosition, present.RegionPosition);
}

// The row in a doorway stays at its outer end. Along the wall, the tiles move as they would without the door.
Vector2D GetMoveWithDoorway(const Vector2D& move, const LineSegment& before, const LineSegment& present) {
  const Vector2D along(DirectionTo(present.Start, present.End)), withEnd(present.Start - before.Start);
  return withEnd + along * ((move - withEnd) * along);
}

Vector2D GetMove(const TileStart& start, const TiledSurface& present) {
  const TiledSurface& before = start.AsLaid.Surface;
  if (start.TakesTilesBelow) return {before.Below->Start, present.Below->Start};
  const Rectangle2D &was = before.Edges, &is = present.Edges;
  const Vector2D middle(was.Center(), is.Center()), inRoom = GetMoveOfPlace(before, present);
  const bool isUpright = present.Plane && present.Plane->DirectionY.Z != 0;
  const Vector2D move(
      start.MeetsFloor ? present.Floor->Start.X - before.Floor->Start.X
                       : GetMoveAlong(start.X, {is.MinX() - was.MinX(), is.MaxX() - was.MaxX(), middle.X, inRoom.X}),
      GetMoveAlong(start.Y,
                   {is.MinY() - was.MinY(), is.MaxY() - was.MaxY(), isUpright ? inRoom.Y : middle.Y, inRoom.Y}));
  return before.Doorway ? GetMoveWithDoorway(move, before.Doorway->OuterEnd, present.Doorway->OuterEnd) : move;
}

bool AreOthers(const std::optional<LaidTiles>& before, const std::optional<LaidTiles>& present) {
  return before.has_value() != present.has_value() || (before && !present->AreStill(*before));
}

// Whether what the tiles can be laid from has been exchanged or laid anew.
bool IsOther(const TiledSurface& before, const TiledSurface& present) {
  return before.FaceCount != present.FaceCount || before.Doorway != present.Doorway ||
         AreOthers(before.Floor, present.Floor) || AreOthers(before.Below, present.Below);
}

// Lets the tiles go with what they are laid from. `rotation` is that of the region against the axes in which its
// surface is described.
void Lay(SurfaceRegion& region, const TiledSurface& present, double rotation) {
  const TileStart& start = *region.Start;
  const bool stays = IsOther(start.Last.Surface, present);
  const auto& [before, offset] = stays ? start.Last : start.AsLaid;
  const Vector2D move = stays ? GetMoveOfPlace(before, present) : GetMove(start, present);
  const Vector2D shift = AffineTransform::GetRotateInstance(-rotation).Transform(
      move - Vector2D(before.RegionPosition, present.RegionPosition));
  const auto add = [](Distance to, double shift) {
    return std::abs(shift) < Tolerances::Rounding ? to : to + Distance::FromMM(WithoutNoise(shift));
  };
  region.StartingPointOffset = {add(offset.X, shift.X), add(offset.Y, shift.Y)};
}

// `place` is where the tiles are laid on the surface.
void Note(SurfaceRegion& region, const TiledSurface& surface, const TilingPlace& place, const SurfaceRegion* below) {
  const Ref<BaseTilingSchema> schema = GetSchema(region);
  if (!schema) return;
  const TileStart::Place present{surface, region.StartingPointOffset};
  if (region.Start && !IsOther(region.Start->Last.Surface, surface)) {
    region.Start->Last = present;
    return;
  }
  const bool hadBareFloor = region.Start && region.Start->HadBareFloor;
  const Distance2 given = GetGivenStart(region);
  TileStart& start = region.Start.emplace();
  start.Given = given;
  start.AsLaid = start.Last = present;
  start.HadBareFloor = hadBareFloor || !surface.Floor;
  if (place.Outline.IsEmpty()) return;
  // Slopes and blocks can come before an edge later, and tiles can start at one of theirs.
  for (const Area& outline : {place.Outline, Area(surface.Edges)}) {
    TilingPlace ended = place;
    ended.Outline = outline;
    const auto [isWholeAtMinX, isWholeAtMinY] = schema->StartsAt(KeyPoint::TopLeft, ended);
    const auto [isWholeAtMaxX, isWholeAtMaxY] = schema->StartsAt(KeyPoint::BottomRight, ended);
    start.X = {start.X.IsWholeAtMin || isWholeAtMinX, start.X.IsWholeAtMax || isWholeAtMaxX};
    start.Y = {start.Y.IsWholeAtMin || isWholeAtMinY, start.Y.IsWholeAtMax || isWholeAtMaxY};
  }
  start.MeetsFloor = surface.Floor && schema->StartsAt(surface.Floor->Start, place).first;
  start.TakesTilesBelow =
      surface.Below && GetSchema(*below)->HasTileUnder(GetTilingPlace(*below), *schema, GetTilingPlace(region));
}

// The tiles of a reveal don't show while it continues a wall or floor. They keep their own start, so that the reveal
// looks as before once its opening has moved on.
bool KeepsItsStart(const ConstructionFace& face, const ConstructionFace& leader) {
  return Surfaces::IsReveal(face) && !Surfaces::IsReveal(leader);
}

struct TiledFace {
  Ref<ConstructionFace> Face;
  TiledSurfaceRegion& Tiles;
  Surfaces::Faces Surface;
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
      faces.push_back({face, *tiles, isAlone ? Surfaces::Faces{face} : surface->second});
    }
  };
  add(room.Floor);
  for (const Ref<Construction>& element : RoomExtensions::GetAllConstructions(room))
    if (element != room.Floor) add(element);
  return faces;
}

// Whether the tiles continue those of another face that was pushed beside them. They still know from what they were
// laid, and go back there once that face is gone.
bool HasJoined(const TiledFace& tiled, const TiledSurface& present) {
  return tiled.Tiles.Start && tiled.Surface.front() != tiled.Face &&
         tiled.Tiles.Start->Last.Surface.FaceCount != present.FaceCount;
}

// Whether areas are laid beside a floor whose tiles have moved or are others now.
bool HasAreasOnOtherFloor(const Room& room, const ConstructionFace& face) {
  return std::ranges::any_of(face.Regions(), [&](const Ref<SurfaceRegion>& area) {
    if (!area->Start || IsTurned(*area)) return false;
    const TiledSurface &before = area->Start->Last.Surface, present = Describe(room, face);
    return AreOthers(before.Floor, present.Floor) ||
           (present.Floor && std::abs(before.Floor->Start.X - present.Floor->Start.X) > SamePlace);
  });
}

// While walls are drawn, their bodies can lie inside the outline, and then shorten each other's fronts. They will be
// turned outwards, and the tiles follow what the surfaces are like then.
bool AreWallsInsideOutline(const Room& room) {
  return !RoomExtensions::IsClosed(room) && !RoomExtensions::IsClockwiseWindingOrder(room);
}

}  // namespace

std::optional<LaidTiles> GetLaidTiles(const SurfaceRegion& region) {
  const Ref<BaseTilingSchema> schema = GetSchema(region);
  if (!schema) return {};
  return LaidTiles{GetStartOnFace(region), GetGivenStart(region), schema->TileSize(), schema->Angle()};
}

std::optional<LaidTiles> FindFloorTiles(const Room& room, const ConstructionFace& face) {
  const ConstructionFace& floor = *room.Floor->Face;
  std::optional<LaidTiles> tiles = floor.Area.IsEmpty() ? std::nullopt : GetLaidTiles(*floor.BackgroundRegion);
  if (tiles) tiles->Start = GetPlaceOfColumn(floor, tiles->Start, face);
  return tiles;
}

std::optional<Float2> GetMoveInRoom(const std::optional<CoordinateSpace2d>& before,
                                    const std::optional<CoordinateSpace2d>& present) {
  return before && present ? std::optional(present->Project(before->OriginNative)) : std::nullopt;
}

TiledSurface Describe(const Room& room, const ConstructionFace& face) {
  const Construction& element = *face.Parent.Get();
  const bool isOnSide = dynamic_cast<const Wall*>(&element) || dynamic_cast<const RoofBevel*>(&element);
  const bool isLevel = dynamic_cast<const Floor*>(&element) || dynamic_cast<const Ceiling*>(&element);
  TiledSurface described;
  if (isOnSide || isLevel) described.Plane = face.CoordinateSpace;
  if (isOnSide && face.CoordinateSpace) described.Floor = FindFloorTiles(room, face);
  return described;
}

ObjectSet Follow(const Room& room) {
  ObjectSet moved;
  if (AreWallsInsideOutline(room)) return moved;
  const std::vector<TiledFace> faces = GetTiledFaces(room);
  const std::vector<Distance2> before =
      SelectArray(faces, [](const TiledFace& face) { return face.Tiles.StartingPointOffset; });
  for (const TiledFace& tiled : faces) {
    const TiledSurface present = DescribeSurface(room, *tiled.Face, tiled.Surface);
    if (tiled.Tiles.Start && !HasJoined(tiled, present)) Lay(tiled.Tiles, present, tiled.Tiles.Transform.Angle());
  }
  // The tiles of a surface lie as its first face has them. The others start there too, so that nothing moves when
  // another one leads, as after the deletion of a wall.
  for (const TiledFace& face : faces) AlignTiles(*face.Face, *face.Surface.front());
  for (size_t i = 0; i < faces.size(); i++)
    if (faces[i].Tiles.StartingPointOffset != before[i]) moved.Add(faces[i].Face);
  for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room)))
    if (HasAreasOnOtherFloor(room, *face)) moved.Add(face);
  return moved;
}

void Lay(SurfaceRegion& area, const TiledSurface& face, const SurfaceRegion& below) {
  if (area.Start) Lay(area, DescribeArea(area, face, below), 0);
}

void Note(const Room& room) {
  if (AreWallsInsideOutline(room)) return;
  for (const TiledFace& tiled : GetTiledFaces(room)) {
    const auto& [face, tiles, surface] = tiled;
    TiledSurface present = DescribeSurface(room, *face, surface);
    // Not asked in Follow: before the tiles are moved, they can lie in a doorway by chance.
    if (face == room.Floor->Face && !present.Doorway)
      present.Doorway = FindDoorway(room, [&](const Doorway& doorway) { return StartsIn(doorway, tiles); });
    if (!HasJoined(tiled, present)) Note(tiles, present, Surfaces::GetPlaceOfBackground(surface, *face), nullptr);
  }
}

void Note(SurfaceRegion& area, const TiledSurface& face, const SurfaceRegion& below) {
  const TiledSurface surface = DescribeArea(area, face, below);
  const Float2 position = Geom2D::Convert::Cast(surface.RegionPosition);
  Note(area, surface, {Area(surface.Edges), {}, Distance2::FromMM(position), area.StartingPointOffset}, &below);
}

void AlignTiles(const ConstructionFace& face, const ConstructionFace& leader) {
  if (&leader == &face || KeepsItsStart(face, leader)) return;
  const Float3 inRoom =
      leader.CoordinateSpace->ToGlobalSpace(Geom2D::Convert::Cast(GetStartOnFace(*leader.BackgroundRegion)));
  const Point2D onFace = Geom2D::Convert::Cast(face.CoordinateSpace->Project(inRoom));
  SurfaceRegion& region = *face.BackgroundRegion;
  const Distance2 offset = GetTilingPlace(region).StartingAt(onFace).StartingPointOffset;
  if (!offset.EpsilonEquals(region.StartingPointOffset, Distance::FromMM(SamePlace)))
    region.StartingPointOffset = Distance2::FromMM(WithoutNoise(offset.X.ToMM()), WithoutNoise(offset.Y.ToMM()));
}

}  // namespace tessor::TileStarts
