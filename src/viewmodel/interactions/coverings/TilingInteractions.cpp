#include "viewmodel/interactions/coverings/TilingInteractions.h"

#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "viewmodel/interactions/InteractionTools.h"

namespace tessor {

void TilingInteractions::SetDistances(UiCommandContext& context, Distance insideDistance, Distance outsideDistance) {
  const auto [region, face] =
      SelectedRegion<TiledSurfaceRegion>(context, "Trying to set distance for a non-tiled region");
  Commit(context, TilingHelper::ChangeSurface(context.Framework.Room(), face, region, [&](auto& other, auto& tiles) {
           return New<SetTilingRegionInsideOutsideDistanceCommand>(other, tiles, insideDistance, outsideDistance);
         }));
}

void TilingInteractions::SetAngle(UiCommandContext& context, Angle angle) {
  const auto [region, face] = SelectedRegion<TiledSurfaceRegion>(context, "Trying to set angle for a non-tiled region");
  Commit(context, TilingHelper::ChangeSurface(context.Framework.Room(), face, region, [&](auto& other, auto& tiles) {
           return New<SetTilingRegionAngleCommand>(other, tiles, angle);
         }));
}

void TilingInteractions::SetBanding(UiCommandContext& context, int bandingMultiplier) {
  const auto [region, face] =
      SelectedRegion<TiledSurfaceRegion>(context, "Trying to set banding for a non-tiled region");
  if (!As<SimpleTilingSchema>(region->TilingSchema))
    throw InvalidOperationError("Banding is only supported for simple tiling schema!");
  Commit(context, TilingHelper::ChangeSurface(context.Framework.Room(), face, region, [&](auto& other, auto& tiles) {
           const auto schema = As<SimpleTilingSchema>(tiles->TilingSchema);
           return New<SetSimpleTilingSchemaBandingCommand>(other, schema, bandingMultiplier);
         }));
}

void TilingInteractions::SetKeyPoint(UiCommandContext& context, KeyPoint point) {
  const auto [region, face] =
      SelectedRegion<TiledSurfaceRegion>(context, "Trying to set key point for a non-tiled region!");
  const Distance2 start = TilingHelper::GetStartAtKeyPoint(context.Framework.Room(), face, *region, point);
  Commit(context, New<SetRegionOffsetPointCommand>(face, region, start));
}

void TilingInteractions::MoveStart(UiCommandContext& context, Distance2 by) {
  const auto [region, face] = SelectedRegion<TiledSurfaceRegion>(context, "Trying to step offset for non-tiled region");
  Commit(context, New<SetRegionOffsetPointCommand>(face, region, region->StartingPointOffset + by));
}

}  // namespace tessor
