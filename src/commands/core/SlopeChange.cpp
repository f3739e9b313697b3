/*
 * Swaps the shape of a slope with that of a spare one, and moves the regions on its front face by
 * as much as the foot moves.
 */
#include "commands/core/SlopeChange.h"

#include <utility>

#include "commands/core/SameValue.h"
#include "model/derived/RoofBevelExtensions.h"
#include "model/elements/RoofBevel.h"

namespace tessor {

SlopeChange::SlopeChange(Ref<RoofBevel> slope, Ref<RoofBevel> next) : _slope(std::move(slope)), _next(std::move(next)) {
  // Must be read before the first exchange, while the shapes still differ: a foot going from 2000
  // to 2300 shifts the regions by 300.
  const float shift = RoofBevelExtensions::GetFoot(*_next) - RoofBevelExtensions::GetFoot(*_slope);
  _regions.Add(*_slope->FrontFace, {0, shift});
}

void SlopeChange::Exchange() {
  std::swap(_slope->Angle, _next->Angle);
  std::swap(_slope->DistanceFromWallTop, _next->DistanceFromWallTop);
  std::swap(_slope->PushedDownBy, _next->PushedDownBy);
  std::swap(_slope->IsMeasuredByDepth, _next->IsMeasuredByDepth);
  _regions.Exchange();
}

bool SlopeChange::HasEffect() const {
  return !LooksSame(_slope->Angle, _next->Angle) || !LooksSame(_slope->DistanceFromWallTop, _next->DistanceFromWallTop);
}

}  // namespace tessor
