/*
 * Rates each wall by the smallest share of its viewing angle that any one nearer wall leaves free.
 * The constructor first measures every wall as a range of pan angles and a distance, then compares
 * those in front of the camera pair by pair, which needs the complete list.
 */
#include "views/3d/tools/WallOverlappingHelper.h"

#include <algorithm>
#include <numbers>

#include "math/numbers/Range.h"
#include "math/vectors/VectorExtensions.h"
#include "model/elements/Wall.h"
#include "views/3d/Camera.h"

namespace tessor {
namespace {

struct WallInfo {
  const Wall* TheWall;
  Range<float> Pans;  // angles of the wall's ends from the viewing direction, radians
  float Distance;     // from the camera to the wall's middle, mm
};

// One end more than 90 degrees off is enough, so a wall that runs past the camera is left out too:
// it hides nothing and keeps its factor of 1.
bool IsWallBehindCamera(const WallInfo& info) {
  return std::max(std::abs(info.Pans.Min), std::abs(info.Pans.Max)) > std::numbers::pi / 2;
}

WallInfo LookAt(const Wall& wall, const Camera& camera) {
  const Float3 forward = Float3(ForwardDirection(camera).XY(), 0).Normalize();
  const Float2 location = camera.Location().XY();
  const auto panOf = [&](const Float2& point) {
    return forward.AngleTo(Float3(DirectionTo(location, point), 0), Float3::UnitZ()).ToRadians();
  };
  const Float2 start = wall.StartKnot->Location.ToMM(), end = wall.EndKnot->Location.ToMM();
  const auto [low, high] = std::minmax({panOf(start), panOf(end)});
  return {&wall, {low, high}, DistanceTo(start + (end - start) / 2, location)};
}

float FreeShare(const Range<float>& farther, const Range<float>& nearer) {
  const auto isInside = [&](float pan) { return farther.Min < pan && pan < farther.Max; };
  float covered = 0;
  // With `farther` from 0 to 1 and `nearer` from 0.6 to 1.4, 0.4 is covered and the result is 0.6.
  if (isInside(nearer.Min)) {
    covered = std::min(nearer.Max, farther.Max) - nearer.Min;
  } else if (isInside(nearer.Max) || (nearer.Min < farther.Min && farther.Max < nearer.Max)) {
    covered = nearer.Max - farther.Min;
  }
  return 1 - covered / (farther.Max - farther.Min);
}

}  // namespace

WallOverlappingHelper::WallOverlappingHelper(const std::vector<Ref<Wall>>& walls, const Camera& camera) {
  std::vector<WallInfo> inFront;
  for (const Ref<Wall>& wall : walls) {
    // Set before the filter, as `GetWallOverlapFactor` throws for a wall without an entry.
    _overlapFactor[wall.get()] = 1;
    const WallInfo info = LookAt(*wall, camera);
    if (!IsWallBehindCamera(info)) inFront.push_back(info);
  }
  for (const WallInfo& wall : inFront) {
    float& factor = _overlapFactor[wall.TheWall];
    for (const WallInfo& other : inFront)
      if (other.TheWall != wall.TheWall && other.Distance <= wall.Distance)
        factor = std::min(factor, FreeShare(wall.Pans, other.Pans));
  }
}

}  // namespace tessor
