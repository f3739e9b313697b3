#pragma once
#include <vector>

#include "commands/core/CompositeCommand.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
struct Grout;
struct GroutInfo;
struct ISelectionManager;
struct ITilingSchema;
struct Room;
struct SurfaceMaterial;
struct SurfaceRegion;
struct Tile;

// What follows from covering a region: where it goes, where its tiles start, and which other walls change with it.
namespace TilingHelper {

// The face whose coverings spread over `face`: another one that is joined with it, or itself.
Ref<ConstructionFace> GetLeader(const Room& room, const Ref<ConstructionFace>& face);

struct Target {
  Ref<SurfaceRegion> Region;
  Ref<ConstructionFace> Face;
};
// The region that gets a covering which the user puts on `region` of `face`. Whoever covers the outside of a closed
// room means the inside of that wall.
Target GetTarget(const Room& room, const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face);

// Replaces a region of the face by a new covering of the same place. Tiles start where the old ones did if they are of
// the same size, and otherwise as OptimizeTilingCommand has it.
Ref<CompositeCommand> CreateCoverCommand(ISelectionManager& selectionManager, Room& room,
                                         const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& present,
                                         const Ref<SurfaceRegion>& next);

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
