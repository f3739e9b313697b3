/*
 * Puts a chosen tile, grout or material on the selected region and, if that region is the
 * background of a wall, can pass the change on to similar walls within the same undo step. A new
 * tile or material replaces the region by another with the same area and transform, while a new
 * grout is set on the region that is there. The result is noted in the right panel's state for its
 * tab, from which ApplyToAllWalls later takes what it spreads.
 */
#include "viewmodel/interactions/coverings/CoveringInteractions.h"

#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "model/catalogue/CatalogItems.h"
#include "model/settings/Settings.h"
#include "model/tiling/ModuleTilingSchema.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

namespace {

Ref<const Tile> MakeTile(const TileInfo& info) {
  return New<Tile>(Tile{info.Metadata, info.TileSize.X, info.TileSize.Y});
}

bool IsWallBackground(const Room& room, const SurfaceRegion& region) {
  return TilingHelper::IsRegionOnWall(room, region) && TilingHelper::IsRegionBackground(room, region);
}

// The region that the chosen covering is for. Empty without a selected region.
TilingHelper::Target GetTarget(const UiCommandContext& context) {
  const auto region = context.Framework.SelectionManager->GetSelection<SurfaceRegion>();
  const Room& room = context.Framework.Room();
  // A selected region that lies on no face of the room gives an empty target too, so callers need
  // to test only its Region.
  const auto face = region ? TryGetFaceOf(room, *region) : Ref<ConstructionFace>();
  return face ? TilingHelper::GetTarget(room, region, face) : TilingHelper::Target();
}

}  // namespace

// A tile with a module gets a ModuleTilingSchema, any other a SimpleTilingSchema. Both take the
// inside offset from the tile and the outside distance from the settings.
Ref<ITilingSchema> CoveringInteractions::CreateSchema(const TileInfo& tileData) {
  const Distance inside = tileData.InsideOffset, outside = Settings::DefaultTilingOutsideDistance;
  if (tileData.TileModule) return New<ModuleTilingSchema>(tileData.TileModule, MakeTile(tileData), inside, outside);
  return New<SimpleTilingSchema>(MakeTile(tileData), inside, outside);
}

void CoveringInteractions::AssignTilingToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item) {
  Room& room = context.Framework.Room();
  ISelectionManager& selection = *context.Framework.SelectionManager;
  const auto info = As<TileInfo>(item);
  const auto target = GetTarget(context);
  const Ref<SurfaceRegion>& region = target.Region;
  const auto view = As<RegionView>(context.CurrentView());
  // Goes on only in a 3D view, or in a RegionView that finds a face for the region. In other views
  // the click changes nothing.
  if (!region || !(context.CurrentView3D() || (view && view->FaceOf(*region)))) return;

  const auto tiled = As<TiledSurfaceRegion>(region);
  const auto chosen = CreateSchema(*info);
  // Choosing the same tiles again leaves the region alone. Going on would put the default grout in
  // place of the present one.
  if (tiled && tiled->TilingSchema->HasSameTiles(chosen->Tiles())) return;
  const auto schema = TilingHelper::GetSchemaFor(room, target, chosen);
  const auto covered =
      New<TiledSurfaceRegion>(region->OriginalArea, region->Transform, schema, GroutFactory::GetDefaultGrout());

  CommitWithSelection(context.Framework, region, covered, [&](UndoStep& step) {
    step.Do(TilingHelper::CreateCoverCommand(selection, room, target.Face, region, covered));
    context.UiState.RightPanel.TileTab.LastPlacedRegion = covered;
    // Only a region that was tiled before tells which walls are similar, and `tiled` still holds
    // the old schema to look for. The test is made on `covered`, so it has to follow the command
    // that puts that on the face.
    if (tiled && IsWallBackground(room, *covered))
      step.Do(TilingHelper::CreateApplyTilingToSimilarWallBackgroundRegionsCommand(
          selection, room, tiled->TilingSchema->Tiles(), schema));
  });
}

void CoveringInteractions::AssignGroutToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item) {
  Room& room = context.Framework.Room();
  const auto info = As<GroutInfo>(item);
  const auto region = context.Framework.SelectionManager->GetSelection<TiledSurfaceRegion>();
  if (!region) return;
  // Taken before the change, because the similar walls are looked up by the old grout, and
  // region->Grout may be another one by then.
  const Ref<const Grout> before = region->Grout;
  const Ref<const Grout> grout = New<Grout>(Grout{info->Metadata, info->Color});

  UndoStep step(*context.Framework.CommandsAcceptor);
  step.Do(TilingHelper::ChangeSurface(room, FaceOf(context, *region), region, [&](auto& face, auto& tiles) {
    return New<SetTiledRegionGroutCommand>(face, tiles, grout);
  }));
  if (IsWallBackground(room, *region))
    step.Do(TilingHelper::CreateApplyGroutToSimilarWallBackgroundRegionsCommand(room, *before, *info));
  step.Commit();
  context.UiState.RightPanel.JointTab.LastAssignedGrout = region->Grout;  // the old one if it is of that colour
}

void CoveringInteractions::AssignTextureToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item) {
  Room& room = context.Framework.Room();
  ISelectionManager& selection = *context.Framework.SelectionManager;
  const Ref<const SurfaceMaterial> material = As<SurfaceMaterialInfo>(item)->Material;
  const auto target = GetTarget(context);
  const Ref<SurfaceRegion>& region = target.Region;
  if (!region) return;
  const auto covered = New<TexturedSurfaceRegion>(region->OriginalArea, region->Transform, material);
  const auto textured = As<TexturedSurfaceRegion>(region);
  // Compares the catalogue information, not the material objects. The same material still replaces
  // the region if its texture size or angle differs from that of a newly made region, so a second
  // click resets both.
  const bool isSame = textured && textured->MaterialInfo->Metadata->GetInfo() == material->Metadata->GetInfo();
  if (isSame && textured->WorldTextureSize == covered->WorldTextureSize &&
      textured->TexturingAngle == covered->TexturingAngle) {
    // The room stays as it is, but this region becomes the one that ApplyToAllWalls spreads.
    context.UiState.RightPanel.MaterialTab.LastPlacedRegion = region;
    return;
  }

  CommitWithSelection(context.Framework, region, covered, [&](UndoStep& step) {
    step.Do(TilingHelper::CreateCoverCommand(selection, room, target.Face, region, covered));
    context.UiState.RightPanel.MaterialTab.LastPlacedRegion = covered;
    // If the material stays the same, there is nothing to pass on to the other walls.
    if (textured && !isSame && IsWallBackground(room, *covered))
      step.Do(TilingHelper::CreateApplyTexturingToSimilarWallBackgroundRegionsCommand(
          selection, room, *textured->MaterialInfo, material));
  });
}

}  // namespace tessor
