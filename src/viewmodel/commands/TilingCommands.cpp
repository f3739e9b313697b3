/*
 * Turns changes to the selected tiled region into commands that can be undone. Each function
 * fetches the region with its face, passing the message for a selection that doesn't fit, builds
 * one command and hands it to Commit. SetKeyPoint and MoveStart share a command that takes a
 * complete starting point, so both work out the new point first.
 */
#include "viewmodel/commands/TilingCommands.h"

#include "commands/coverings/RegionCommands.h"
#include "geometry/Convert.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "viewmodel/commands/CommandTools.h"

namespace tessor {

namespace {

// Where the pattern starts when it is laid from this point of the region, in the region's own axes.
Distance2 GetStart(const TiledSurfaceRegion& region, KeyPoint point) {
  // The pattern knows the points of the region that it has laid last, and this one may not have been shown yet.
  ITilingSchema& schema = *region.TilingSchema;
  const float rotation = float(region.Transform.Angle());
  const auto position = Distance2::FromMM(ToZelcraftVector(region.Transform.Offset()));
  // Lays the pattern as the region has it now, with its present start, so that the points asked
  // for next belong to this state. It works on the region's own schema, not on a copy, and needs
  // at least one tile in it.
  schema.CalculateTiles(*schema.Tiles().front(), region.FinalArea, rotation, region.StartingPointOffset, position,
                        false);
  // The schema was given the region's rotation, so its points come out turned. For a region turned
  // by 30 degrees the point is turned by -30 degrees about the origin, back into the region's
  // axes.
  return schema.GetOffsetPoint(point).RotateAround(Distance2::Zero, -Angle::FromRadians(rotation));
}

}  // namespace

void TilingCommands::SetDistances(UiCommandContext& context, Distance insideDistance, Distance outsideDistance) {
  const auto [region, face] =
      SelectedRegion<TiledSurfaceRegion>(context, "Trying to set distance for a non-tiled region");
  Commit(context, New<SetTilingRegionInsideOutsideDistanceCommand>(face, region, insideDistance, outsideDistance));
}

void TilingCommands::SetAngle(UiCommandContext& context, Angle angle) {
  const auto [region, face] = SelectedRegion<TiledSurfaceRegion>(context, "Trying to set angle for a non-tiled region");
  Commit(context, New<SetTilingRegionAngleCommand>(face, region, angle));
}

void TilingCommands::SetBanding(UiCommandContext& context, int bandingMultiplier) {
  const auto [region, face] =
      SelectedRegion<TiledSurfaceRegion>(context, "Trying to set banding for a non-tiled region");
  const auto schema = As<SimpleTilingSchema>(region->TilingSchema);
  // Banding belongs to the simple schema alone, so the type is checked before a command is made.
  if (!schema) throw InvalidOperationError("Banding is only supported for simple tiling schema!");
  Commit(context, New<SetSimpleTilingSchemaBandingCommand>(face, schema, bandingMultiplier));
}

void TilingCommands::SetKeyPoint(UiCommandContext& context, KeyPoint point) {
  const auto [region, face] =
      SelectedRegion<TiledSurfaceRegion>(context, "Trying to set key point for a non-tiled region!");
  Commit(context, New<SetRegionOffsetPointCommand>(face, region, GetStart(*region, point)));
}

void TilingCommands::MoveStart(UiCommandContext& context, Distance2 by) {
  const auto [region, face] = SelectedRegion<TiledSurfaceRegion>(context, "Trying to step offset for non-tiled region");
  // The command takes the whole offset, not the step: a start at (10, 0) moved by (5, 0) is
  // committed as (15, 0).
  Commit(context, New<SetRegionOffsetPointCommand>(face, region, region->StartingPointOffset + by));
}

}  // namespace tessor
