#pragma once
#include <vector>

#include "commands/core/CompositeCommand.h"
#include "utility/Ref.h"

namespace tessor {

struct Grout;
struct GroutInfo;
struct ISelectionManager;
struct ITilingSchema;
struct Room;
struct SurfaceMaterial;
struct SurfaceRegion;
struct Tile;

// Applies a change of one wall's background to all walls whose background looks the same.
namespace TilingHelper {

// The region must lie on a face of the room.
bool IsRegionOnWall(const Room& room, const SurfaceRegion& region);
bool IsRegionBackground(const Room& room, const SurfaceRegion& region);

// A new schema for a region that changes from one schema to the other. If both are a SimpleTilingSchema, the region
// keeps its angle, joints and banding, and only the tile changes.
Ref<ITilingSchema> ReplaceSchema(const Ref<ITilingSchema>& present, const Ref<ITilingSchema>& next);

// Retiles every wall whose background has the lookupTiles. Each wall gets a schema of its own from ReplaceSchema.
Ref<CompositeCommand> CreateApplyTilingToSimilarWallBackgroundRegionsCommand(
    ISelectionManager& selectionManager, Room& room, const std::vector<Ref<const Tile>>& lookupTiles,
    const Ref<ITilingSchema>& newTilingSchema);
// Changes the grout of every wall whose background has the lookupGrout and a SimpleTilingSchema.
Ref<CompositeCommand> CreateApplyGroutToSimilarWallBackgroundRegionsCommand(Room& room, const Grout& lookupGrout,
                                                                            const GroutInfo& newGrout);
// Gives the newMaterial to every wall whose background has the lookupMaterial.
Ref<CompositeCommand> CreateApplyTexturingToSimilarWallBackgroundRegionsCommand(
    ISelectionManager& selectionManager, Room& room, const SurfaceMaterial& lookupMaterial,
    const Ref<const SurfaceMaterial>& newMaterial);

}  // namespace TilingHelper

}  // namespace tessor
