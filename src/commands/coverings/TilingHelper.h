#pragma once
#include <vector>

#include "commands/core/CompositeCommand.h"
#include "model/derived/Surfaces.h"
#include "model/elements/KeyPoint.h"

namespace tessor {

class BaseTilingSchema;
struct Grout;
struct GroutInfo;
struct ISelectionManager;
struct ITilingSchema;
struct Room;
struct SurfaceMaterial;
struct Tile;

// What follows from covering a region: where it goes, where its tiles start, and which other walls change with it.
namespace TilingHelper {

struct Target {
  Ref<SurfaceRegion> Region;
  Ref<ConstructionFace> Face;
};
// The region that gets a covering which the user puts on `region` of `face`. Whoever covers the outside of a closed
// room means the inside of that wall.
Target GetTarget(const Room& room, const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face);

// Calls `change` with a region and its face. If that is the background, the backgrounds of all other faces that are
// covered as one with it come first.
template <class T, class Change>
void ForEachOfSurface(const Room& room, const Ref<ConstructionFace>& face, const Ref<T>& region, Change change) {
  if (region == face->BackgroundRegion)
    for (const Ref<ConstructionFace>& other : Surfaces::GetCovered(Surfaces::GetSurface(room, face)))
      if (const Ref<T> background = As<T>(other->BackgroundRegion); background && other != face)
        change(other, background);
  change(face, region);  // last, since that leaves it selected
}

// Makes one command for each region of the surface. Not for changing where tiles start: the update pass aligns those of
// a surface by itself.
template <class T, class MakeCommand>
Ref<CompositeCommand> ChangeSurface(const Room& room, const Ref<ConstructionFace>& face, const Ref<T>& region,
                                    MakeCommand makeCommand) {
  const Ref<CompositeCommand> commands = New<CompositeCommand>();
  ForEachOfSurface(room, face, region, [&](const Ref<ConstructionFace>& other, const Ref<T>& present) {
    commands->Add(makeCommand(other, present));
  });
  return commands;
}

struct Covering {
  Ref<ConstructionFace> Face;
  Ref<SurfaceRegion> Present, Next;
};
// Replaces regions by new coverings of the same places. Tiles of another size start at the corner, side or middle that
// was chosen for the old ones, on the floor also at any other place, and otherwise where GetUsualStart has it.
Ref<CompositeCommand> CreateCoverCommand(ISelectionManager& selectionManager, Room& room,
                                         const std::vector<Covering>& coverings);
// Replaces a region and, if it is the background, all others of its surface.
Ref<CompositeCommand> CreateCoverCommand(ISelectionManager& selectionManager, Room& room,
                                         const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& present,
                                         const Ref<SurfaceRegion>& next);

// The StartingPointOffset with which a region has a whole tile at this point of its bounds. Those of a background don't
// reach into bare doorways and reveals.
Distance2 GetStartAtKeyPoint(const Room& room, const Ref<ConstructionFace>& face, const TiledSurfaceRegion& region,
                             KeyPoint point);

// The StartingPointOffset with which a region's tiles stay at their corner, side or middle once they are laid as `next`
// says, which has another angle or other joints.
Distance2 GetStartInShape(const Room& room, const Ref<ConstructionFace>& face, const TiledSurfaceRegion& region,
                          const BaseTilingSchema& next);

// The region must lie on a face of the room.
bool IsRegionOnWall(const Room& room, const SurfaceRegion& region);
bool IsRegionBackground(const Room& room, const SurfaceRegion& region);

// A new schema for a region that changes from one schema to the other. If both are a SimpleTilingSchema, the region
// keeps its angle, joints and banding, and only the tile changes.
Ref<ITilingSchema> ReplaceSchema(const Ref<ITilingSchema>& present, const Ref<ITilingSchema>& next);

// The schema with which the user's chosen tiles are laid in the target: like the tiles that they replace, or like those
// on which the area was drawn if they fit into their places. Otherwise it is `chosen` itself.
Ref<ITilingSchema> GetSchemaFor(const Room& room, const Target& target, const Ref<ITilingSchema>& chosen);

// These three pass a change on to all that was covered with the same tiles, grout or material, except the floor and the
// ceiling. Each face gets a schema of its own from ReplaceSchema. Grout is changed only where a SimpleTilingSchema is
// laid.
Ref<CompositeCommand> CreateApplyTilingToSimilarWallBackgroundRegionsCommand(
    ISelectionManager& selectionManager, Room& room, const std::vector<Ref<const Tile>>& lookupTiles,
    const Ref<ITilingSchema>& newTilingSchema);
Ref<CompositeCommand> CreateApplyGroutToSimilarWallBackgroundRegionsCommand(Room& room, const Grout& lookupGrout,
                                                                            const GroutInfo& newGrout);
Ref<CompositeCommand> CreateApplyTexturingToSimilarWallBackgroundRegionsCommand(
    ISelectionManager& selectionManager, Room& room, const SurfaceMaterial& lookupMaterial,
    const Ref<const SurfaceMaterial>& newMaterial);

}  // namespace TilingHelper

}  // namespace tessor
