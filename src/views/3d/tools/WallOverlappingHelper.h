#pragma once
#include <unordered_map>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

class Camera;
struct Wall;

// Measures on the plan how much of each wall the camera sees past the nearer walls.
class WallOverlappingHelper {
 public:
  WallOverlappingHelper(const std::vector<Ref<Wall>>& walls, const Camera& camera);

  // The share of the wall's view angle that the nearer wall which covers most of it leaves free: 1 when none does,
  // below 0 when it reaches past both ends.
  float GetWallOverlapFactor(const Wall& wall) const { return _overlapFactor.at(&wall); }

 private:
  std::unordered_map<const Wall*, float> _overlapFactor;
};

}  // namespace tessor
