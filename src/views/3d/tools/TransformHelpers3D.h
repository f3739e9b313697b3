#pragma once
#include <optional>
#include <vector>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/3d/Picking.h"
#include "views/constraints/BoxSpace.h"
#include "views/wallfloor/AperturePlacement.h"

// Finds allowed positions for the objects and openings that the 3D tools move or place.
namespace tessor {

namespace BoxObjectTransformHelper3D {

// The box turned to `angle` and moved to `place`, or to the nearest place where it fits at its height. Without
// `findClosestPoint` it only slides as far as it gets from where it is.
BoxObjectPositionInfo TryTransform(const BoxSpace& space, BoxObjectPositionInfo box, Distance2 place, Angle angle,
                                   bool findClosestPoint);

}  // namespace BoxObjectTransformHelper3D

namespace ApertureTransformHelper3D {

// Places an opening in the wall or block nearest to `point`. Empty without such a host, or if the opening doesn't fit.
std::optional<AperturePlacement> TryPlaceAperture(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                                  const Float3& point);
// Tries the hits on elements of the room in their order, and returns the first placement that succeeds.
std::optional<AperturePlacement> TryPlaceAperture(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                                  const std::vector<HitTestResult3D>& hits);

}  // namespace ApertureTransformHelper3D

}  // namespace tessor
