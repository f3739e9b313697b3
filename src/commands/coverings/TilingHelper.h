#pragma once
#include <vector>

#include "utility/Ref.h"

namespace tessor {

class CompositeCommand;
struct Grout;
struct GroutInfo;
struct ISelectionManager;
struct ITilingSchema;
struct Room;
struct SurfaceMaterial;
struct SurfaceRegion;
struct Tile;

// What is done to the background of one wall can be done to all walls that look the same.
namespace TilingHelper {

// The region must lie on a face of the room.
bool IsRegionOnWall(const Room& room, const SurfaceRegion& region);
bool IsRegionBackground(const Room& room, const SurfaceRegion& region);

// For all walls that have these tiles. Each gets a pattern of its own, with its own joints and bond where both patterns
// are simple.
Ref<CompositeCommand> CreateApplyTilingToSimilarWallBackgroundRegionsCommand(
    ISelectionManager& selectionManager, Room& room, const std::vector<Ref<const Tile>>& lookupTiles,
    const Ref<ITilingSchema>& newTilingSchema);
// For all walls with this grout between tiles in simple rows.
Ref<CompositeCommand> CreateApplyGroutToSimilarWallBackgroundRegionsCommand(Room& room, const Grout& lookupGrout,
                                                                            const GroutInfo& newGrout);
// For all walls of this material.
Ref<CompositeCommand> CreateApplyTexturingToSimilarWallBackgroundRegionsCommand(
    ISelectionManager& selectionManager, Room& room, const SurfaceMaterial& lookupMaterial,
    const Ref<const SurfaceMaterial>& newMaterial);

}  // namespace TilingHelper

}  // namespace tessor
