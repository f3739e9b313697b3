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

  // How much of the wall the camera sees, as a share of the angle that the wall spans. Only the nearer wall that hides
  // most of it counts: the result is 1 if none hides it, and below 0 if that wall reaches past both of its ends.
  float GetWallOverlapFactor(const Wall& wall) const { return _overlapFactor.at(&wall); }

 private:
  std::unordered_map<const Wall*, float> _overlapFactor;
};

}  // namespace tessor
