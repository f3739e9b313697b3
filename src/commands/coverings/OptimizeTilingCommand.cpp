/*
 * Works out a tiling start on the first run, when the region is already laid, and afterwards swaps
 * it with the region's own.
 */
#include "commands/coverings/OptimizeTilingCommand.h"

#include "commands/updates/UsualStart.h"
#include "model/elements/SurfaceRegion.h"
#include "model/tiling/RegionPlace.h"

namespace tessor {

void OptimizeTilingCommand::Prepare() {
  // Without tiles this stays, so the swap keeps the offset.
  _start.Offset = _region->StartingPointOffset;
  if (const Ref<BaseTilingSchema> tiles = GetSchema(*_region))
    _start.Offset =
        GetTilingPlace(*_region).StartingAt(GetUsualStart(_room, *_region, _face, *tiles)).StartingPointOffset;
}

void OptimizeTilingCommand::Exchange(IUpdatesManager&) { _start.Exchange(*_region); }

}  // namespace tessor
