#pragma once
#include "commands/coverings/RegionCommands.h"

namespace tessor {

struct Room;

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
  RegionStart _start{{}};
};

}  // namespace tessor
