/*
 * Edits how the tiles of the selected tiled region lie: joint widths, angle, banding and the start
 * of the pattern. Each function takes the region and its face from the selection, builds a command
 * and hands it to Commit. Joint widths and angle go through Reshape, which also works out a new
 * start for the changed pattern. Banding is passed on to the surface without a new start, and the
 * two functions that move the start give the command the selected region alone.
 */
#include "viewmodel/interactions/coverings/TilingInteractions.h"

#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "viewmodel/interactions/InteractionTools.h"

namespace tessor {

namespace {

// Changes how the tiles of the selected region's surface are laid, by `change` and by a command that does the same for
// good. They stay at the corner, side or middle at which they start.
template <class Change, class MakeCommand>
void Reshape(UiCommandContext& context, const char* errorWithoutTiles, Change change, MakeCommand makeCommand) {
  const auto [region, face] = SelectedRegion<TiledSurfaceRegion>(context, errorWithoutTiles);
  const Room& room = context.Framework.Room();
  Commit(context, TilingHelper::ChangeSurface(room, face, region, [&](auto& other, auto& tiles) {
           const auto commands = New<CompositeCommand>();
           // The command is only created here, so `tiles` still has its old schema when the start
           // is worked out below.
           commands->Add(makeCommand(other, tiles));
           if (tiles->FinalArea.IsEmpty()) return commands;  // another face of the surface has its tiles
           // The change is tried on a clone, because GetStartInShape takes both the present tiles
           // and the coming schema. The region's own schema must stay as it is until the command
           // runs.
           const auto next = As<BaseTilingSchema>(tiles->TilingSchema->Clone());
           change(*next);
           const Distance2 start = TilingHelper::GetStartInShape(room, other, *tiles, *next);
           commands->Add(New<SetRegionOffsetPointCommand>(other, tiles, start));
           return commands;
         }));
}

}  // namespace

void TilingInteractions::SetDistances(UiCommandContext& context, Distance insideDistance, Distance outsideDistance) {
  // This must set the same values as the command below. The start is computed from this change,
  // but the tiles are laid by the command, so a difference would put the pattern in the wrong
  // place.
  const auto change = [&](ITilingSchema& schema) {
    schema.SetInsideDistance(insideDistance);
    schema.SetOutsideDistance(outsideDistance);
  };
  Reshape(context, "Trying to set distance for a non-tiled region", change, [&](auto& face, auto& tiles) {
    return New<SetTilingRegionInsideOutsideDistanceCommand>(face, tiles, insideDistance, outsideDistance);
  });
}

void TilingInteractions::SetAngle(UiCommandContext& context, Angle angle) {
  const auto change = [&](ITilingSchema& schema) { schema.SetAngle(angle); };
  Reshape(context, "Trying to set angle for a non-tiled region", change,
          [&](auto& face, auto& tiles) { return New<SetTilingRegionAngleCommand>(face, tiles, angle); });
}

void TilingInteractions::SetBanding(UiCommandContext& context, int bandingMultiplier) {
  const auto [region, face] =
      SelectedRegion<TiledSurfaceRegion>(context, "Trying to set banding for a non-tiled region");
  // Throws before a command is made, so a refused call commits nothing.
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
  // The key point is turned into an offset once, for the region as it is now. The command gets
  // only that offset and does not know the key point.
  const Distance2 start = TilingHelper::GetStartAtKeyPoint(context.Framework.Room(), face, *region, point);
  Commit(context, New<SetRegionOffsetPointCommand>(face, region, start));
}

void TilingInteractions::MoveStart(UiCommandContext& context, Distance2 by) {
  const auto [region, face] = SelectedRegion<TiledSurfaceRegion>(context, "Trying to step offset for non-tiled region");
  // Steps add up, since `by` is added to the present offset: from (10, 0), two moves by (0, 5)
  // give (10, 5) and then (10, 10).
  Commit(context, New<SetRegionOffsetPointCommand>(face, region, region->StartingPointOffset + by));
}

}  // namespace tessor
