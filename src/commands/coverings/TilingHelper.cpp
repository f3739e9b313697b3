#include "commands/coverings/TilingHelper.h"

#include <optional>

#include "commands/coverings/OptimizeTilingCommand.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/updates/UsualStart.h"
#include "model/catalogue/CatalogItems.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "model/products/Grout.h"
#include "model/room/Room.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/SimpleTilingSchema.h"

namespace tessor {
namespace {

Ref<ConstructionFace> GetOwner(const Room& room, const SurfaceRegion& region) {
  return RoomExtensions::GetRegionOwner(RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room)), region);
}

// Calls `change` with each face that people take for a wall, and its background, where that is a T: not with the floor
// and the ceiling.
template <class T, class Change>
void ForEachWallBackground(const Room& room, Change change) {
  for (const Ref<Construction>& element : RoomExtensions::GetAllConstructions(room)) {
    if (element == room.Floor || element == room.Ceiling) continue;
    for (const Ref<ConstructionFace>& face : element->AllFaces())
      if (const Ref<T> background = As<T>(face->BackgroundRegion)) change(face, background);
  }
}

// The place at whose corners, sides and middle the user can let the tiles start.
TilingPlace GetPlaceToStart(const Room& room, const Ref<ConstructionFace>& face, const SurfaceRegion& region) {
  const bool isBackground = face->BackgroundRegion.get() == &region;
  return isBackground ? Surfaces::GetPlaceOfBackground(Surfaces::GetSurface(room, face), *face)
                      : GetTilingPlace(region);
}

// The StartingPointOffset of new tiles that start where the present ones were made to start. nullopt if that was left
// to the planner.
std::optional<Distance2> GetChosenStart(const Room& room, const Ref<ConstructionFace>& face,
                                        const SurfaceRegion& present, const SurfaceRegion& next) {
  const Ref<BaseTilingSchema> before = GetSchema(present), after = GetSchema(next);
  if (!before || !after) return {};
  if (after->HasSameFirstTile(*before)) return present.StartingPointOffset;

  const bool isLaid = !present.FinalArea.IsEmpty();  // else another face of the surface has its tiles
  if (!isLaid || HasUsualStart(room, present, face)) return {};
  const TilingPlace withDoorways = GetTilingPlace(present);  // tiles can also start in one of their corners
  for (const TilingPlace& place : {GetPlaceToStart(room, face, present), withDoorways})
    if (const auto same = after->GetSameStart(*before, place)) return place.StartingAt(*same).StartingPointOffset;
  // Tiles of another size that start anywhere else would be cut at the bottom of a wall.
  const bool isFloor = &present == room.Floor->Face->BackgroundRegion.get();
  return isFloor ? std::optional(present.StartingPointOffset) : std::nullopt;
}

// Moves the start of tiles along with the points at which tiles can start, such as the corners of their place: each
// point of `former` has moved to the one in `next`. Along each axis, the start follows the nearest point that is in
// line with it, so that on a wall, tiles can stand on the floor and go on from its joints. Without such a point it
// stays.
Point2D FollowPoints(const Point2D& start, const std::vector<Point2D>& former, const std::vector<Point2D>& next) {
  Point2D moved = start;
  double nearestX = INFINITY, nearestY = INFINITY;
  for (size_t i = 0; i < former.size(); i++) {
    const Vector2D way(start, former[i]), shift(former[i], next[i]);
    const double distance = way.Length() + Tolerances::Touching;  // the first one of those at the same place
    if (std::abs(way.X) < Tolerances::Touching && distance < nearestX) {
      nearestX = way.Length();
      moved.X = start.X + shift.X;
    }
    if (std::abs(way.Y) < Tolerances::Touching && distance < nearestY) {
      nearestY = way.Length();
      moved.Y = start.Y + shift.Y;
    }
  }
  return moved;
}

// The schema with which the chosen tile lies exactly in the place of a single tile, whatever pattern that one belongs
// to. Null if the region covers more than one tile, or one of another size.
Ref<ITilingSchema> LayLikeSingleTile(const TiledSurfaceRegion& replaced, const SurfaceRegion& region,
                                     const ITilingSchema& chosen) {
  const Ref<BaseTilingSchema> present = GetSchema(replaced);
  if (present->TileSize() != chosen.TileSize()) return {};
  const std::vector<TileTransfrom> tiles = present->FindTilesBelow(GetTilingPlace(replaced), region.OriginalArea);
  if (tiles.size() != 1) return {};
  const auto schema = New<SimpleTilingSchema>(chosen.Tiles()[0], present->JointWidth(), chosen.OutsideDistance());
  const double direction = std::atan2(tiles[0].XAxis.Y, tiles[0].XAxis.X);
  schema->SetAngle(Angle::FromRadians(float(direction - region.Transform.Angle())));
  return schema;
}

}  // namespace

TilingHelper::Target TilingHelper::GetTarget(const Room& room, const Ref<SurfaceRegion>& region,
                                             const Ref<ConstructionFace>& face) {
  const auto wall = As<Wall>(face->Parent.Get());
  if (!wall || face == wall->FrontFace || !RoomExtensions::IsClosed(room)) return {region, face};
  const Ref<ConstructionFace> inside = Surfaces::GetSurface(room, wall->FrontFace).front();
  return {inside->BackgroundRegion, inside};
}

Ref<CompositeCommand> TilingHelper::CreateCoverCommand(ISelectionManager& selectionManager, Room& room,
                                                       const std::vector<Covering>& coverings) {
  const Ref<CompositeCommand> commands = New<CompositeCommand>();
  for (const auto& [face, present, next] : coverings)
    commands->Add(New<ReplaceRegionCommand>(selectionManager, present, next, face, face->BackgroundRegion == present));
  // These commands run last, since where tiles start depends on which faces are covered as one by then.
  for (const auto& [face, present, next] : coverings) {
    if (const std::optional<Distance2> start = GetChosenStart(room, face, *present, *next))
      next->StartingPointOffset = *start;
    else
      commands->Add(New<OptimizeTilingCommand>(next, face, room));
  }
  return commands;
}

Ref<CompositeCommand> TilingHelper::CreateCoverCommand(ISelectionManager& selectionManager, Room& room,
                                                       const Ref<ConstructionFace>& face,
                                                       const Ref<SurfaceRegion>& present,
                                                       const Ref<SurfaceRegion>& next) {
  std::vector<Covering> coverings;
  ForEachOfSurface(room, face, present, [&](const Ref<ConstructionFace>& other, const Ref<SurfaceRegion>& region) {
    coverings.push_back({other, region, other == face ? next : Surfaces::CopyCovering(*next, *region)});
  });
  return CreateCoverCommand(selectionManager, room, coverings);
}

Distance2 TilingHelper::GetStartAtKeyPoint(const Room& room, const Ref<ConstructionFace>& face,
                                           const TiledSurfaceRegion& region, KeyPoint point) {
  const TilingPlace place = GetPlaceToStart(room, face, region);
  return place.StartingAt(GetSchema(region)->GetKeyPoint(point, place)).StartingPointOffset;
}

Distance2 TilingHelper::GetStartInShape(const Room& room, const Ref<ConstructionFace>& face,
                                        const TiledSurfaceRegion& region, const BaseTilingSchema& next) {
  const Ref<BaseTilingSchema> present = GetSchema(region);
  const TilingPlace withDoorways = GetTilingPlace(region);
  const Point2D start = PatternToFace(withDoorways, {}).Transform(Point2D());
  // If only the joints change, the tiles don't move to the joints of a floor that was tiled after them.
  const bool isUsual = !next.HasSameFirstTile(*present) && HasUsualStart(room, region, face);
  std::vector<Point2D> formerPoints{isUsual ? start : GetUsualStart(room, region, face, *present)};
  std::vector<Point2D> nextPoints{GetUsualStart(room, region, face, next)};
  const auto add = [](std::vector<Point2D>& points, const std::vector<Point2D>& more) {
    points.insert(points.end(), more.begin(), more.end());
  };
  for (const TilingPlace& place : {GetPlaceToStart(room, face, region), withDoorways}) {
    add(formerPoints, present->GetCommonStartPoints(place));
    add(nextPoints, next.GetCommonStartPoints(place));
  }
  return withDoorways.StartingAt(FollowPoints(start, formerPoints, nextPoints)).StartingPointOffset;
}

bool TilingHelper::IsRegionOnWall(const Room& room, const SurfaceRegion& region) {
  return bool(As<Wall>(GetOwner(room, region)->Parent.Get()));
}

bool TilingHelper::IsRegionBackground(const Room& room, const SurfaceRegion& region) {
  return GetOwner(room, region)->BackgroundRegion.get() == &region;
}

Ref<ITilingSchema> TilingHelper::ReplaceSchema(const Ref<ITilingSchema>& present, const Ref<ITilingSchema>& next) {
  if (!As<SimpleTilingSchema>(present) || !As<SimpleTilingSchema>(next)) return next->Clone();
  Ref<ITilingSchema> schema = present->Clone();
  schema->ReplaceTiles(next->Tiles());
  return schema;
}

Ref<ITilingSchema> TilingHelper::GetSchemaFor(const Room& room, const Target& target,
                                              const Ref<ITilingSchema>& chosen) {
  const auto present = As<TiledSurfaceRegion>(target.Region);
  const Ref<TiledSurfaceRegion> replaced = present ? present : GetTilesBelow(room, *target.Region, target.Face);
  if (!replaced) return chosen;
  const bool lieInRows = As<SimpleTilingSchema>(replaced->TilingSchema) && As<SimpleTilingSchema>(chosen);
  if (!lieInRows && target.Region != target.Face->BackgroundRegion)
    if (const Ref<ITilingSchema> single = LayLikeSingleTile(*replaced, *target.Region, *chosen)) return single;
  const auto next = As<BaseTilingSchema>(ReplaceSchema(replaced->TilingSchema, chosen));
  if (present) return next;
  next->SetOutsideDistance(chosen->OutsideDistance());  // a wide gap along the walls isn't one between tiles
  return FindPlaceOfTilesBelow(room, *target.Region, target.Face, *next) ? next : chosen;
}

Ref<CompositeCommand> TilingHelper::CreateApplyTilingToSimilarWallBackgroundRegionsCommand(
    ISelectionManager& selectionManager, Room& room, const std::vector<Ref<const Tile>>& lookupTiles,
    const Ref<ITilingSchema>& newTilingSchema) {
  std::vector<Covering> coverings;
  ForEachWallBackground<TiledSurfaceRegion>(
      room, [&](const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& present) {
        if (!present->TilingSchema->HasSameTiles(lookupTiles)) return;
        const Ref<TiledSurfaceRegion> next = New<TiledSurfaceRegion>(
            present->OriginalArea, present->Transform, ReplaceSchema(present->TilingSchema, newTilingSchema),
            GroutFactory::GetDefaultGrout());
        coverings.push_back({face, present, next});
      });
  return CreateCoverCommand(selectionManager, room, coverings);
}

Ref<CompositeCommand> TilingHelper::CreateApplyGroutToSimilarWallBackgroundRegionsCommand(Room& room,
                                                                                          const Grout& lookupGrout,
                                                                                          const GroutInfo& newGrout) {
  const Ref<CompositeCommand> commands = New<CompositeCommand>();
  ForEachWallBackground<TiledSurfaceRegion>(
      room, [&](const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& present) {
        const bool hasGrout = present->Grout->Metadata->GetInfo() == lookupGrout.Metadata->GetInfo();
        if (!hasGrout || !As<SimpleTilingSchema>(present->TilingSchema)) return;
        const Ref<const Grout> grout = New<Grout>(Grout{newGrout.Metadata, newGrout.Color});
        commands->Add(New<SetTiledRegionGroutCommand>(face, present, grout));
      });
  return commands;
}

Ref<CompositeCommand> TilingHelper::CreateApplyTexturingToSimilarWallBackgroundRegionsCommand(
    ISelectionManager& selectionManager, Room& room, const SurfaceMaterial& lookupMaterial,
    const Ref<const SurfaceMaterial>& newMaterial) {
  std::vector<Covering> coverings;
  ForEachWallBackground<TexturedSurfaceRegion>(
      room, [&](const Ref<ConstructionFace>& face, const Ref<TexturedSurfaceRegion>& present) {
        if (present->MaterialInfo->Metadata->GetInfo() != lookupMaterial.Metadata->GetInfo()) return;
        const Ref<TexturedSurfaceRegion> next =
            New<TexturedSurfaceRegion>(present->OriginalArea, present->Transform, newMaterial);
        coverings.push_back({face, present, next});
      });
  return CreateCoverCommand(selectionManager, room, coverings);
}

}  // namespace tessor
