#pragma once
#include <optional>
#include <vector>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/3d/Picking.h"
#include "views/wallfloor/AperturePlacement.h"

// Where the 3D tools may put things.
namespace tessor {

namespace BoxObjectTransformHelper3D {

// The box at the place and the angle, or where it fits next to that; without walls it may be anywhere. Without
// `findClosestPoint` it goes only as far as it gets from where it is. Its height stays.
BoxObjectPositionInfo TryTransform(const Room& room, const BoxObjectPositionInfo& box, Distance2 place, Angle angle,
                                   bool findClosestPoint);

}  // namespace BoxObjectTransformHelper3D

namespace ApertureTransformHelper3D {

// In the wall or block nearest to the point. None without such a host, and where the opening doesn't fit.
std::optional<AperturePlacement> TryPlaceAperture(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                                  const Float3& point);
// At the first hit on an element of the room that gives a place.
std::optional<AperturePlacement> TryPlaceAperture(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                                  const std::vector<HitTestResult3D>& hits);

}  // namespace ApertureTransformHelper3D

}  // namespace tessor
