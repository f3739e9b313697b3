#pragma once
#include "commands/core/ExchangeCommand.h"
#include "geometry/Point2D.h"
#include "math/measurements/Distance2.h"

namespace tessor {

class BaseTilingSchema;
struct Room;
struct SurfaceRegion;

// Where the planner lets `tiles` start in a region, as the centre of a tile in the face's plane. On the floor that is
// the middle between the walls. Elsewhere the joints continue those of the floor, and the rows start with a whole tile
// at the bottom. In an area that is drawn from joint to joint, or on to the edge, tiles take the places of those below
// it that have their size.
Point2D GetUsualStart(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face,
                      const BaseTilingSchema& tiles);
// Whether the tiles of a region start where the planner lets them, and not where somebody has put them. Those that were
// laid on a wall before the floor got its tiles needn't meet their joints.
bool HasUsualStart(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face);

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
