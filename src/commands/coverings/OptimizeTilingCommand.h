#pragma once
#include "commands/core/ExchangeCommand.h"
#include "geometry/Point2D.h"
#include "math/measurements/Distance2.h"

namespace tessor {

struct Room;
struct SurfaceRegion;
struct TiledSurfaceRegion;

// Where the planner lets the tiles of a region start, as the centre of a tile in the face's plane. On the floor that is
// the middle between the walls. Elsewhere the joints continue those of the floor, and the rows start with a whole tile
// at the bottom.
Point2D GetUsualStart(const Room& room, const TiledSurfaceRegion& region, const Ref<ConstructionFace>& face);

// Lets the tiles of a region start at GetUsualStart. Does nothing for a region without tiles. It runs after the command
// that lays the region, and relies on that command to invalidate the face.
class OptimizeTilingCommand : public ExchangeCommand {
 public:
  OptimizeTilingCommand(Ref<SurfaceRegion> targetRegion, Ref<ConstructionFace> targetFace, Room& room)
      : _region(std::move(targetRegion)), _face(std::move(targetFace)), _room(room) {}

 private:
  void Prepare() override;
  void Exchange(IUpdatesManager& updates) override;

  const Ref<SurfaceRegion> _region;
  const Ref<ConstructionFace> _face;
  Room& _room;
  Distance2 _startingPoint;
};

}  // namespace tessor
