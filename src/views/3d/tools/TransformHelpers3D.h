#pragma once
#include <optional>
#include <vector>

#include "views/3d/Picking.h"
#include "views/wallfloor/AperturePlacement.h"

// Finds allowed positions for the openings that the 3D tools move or place.
namespace tessor {

namespace ApertureTransformHelper3D {

// Places an opening in the wall or block nearest to `point`. Empty without such a host, or if the opening doesn't fit.
std::optional<AperturePlacement> TryPlaceAperture(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                                  const Float3& point);
// Tries the hits on elements of the room in their order, and returns the first placement that succeeds. The opening
// goes into the wall or block that is hit, and for anything else into the nearest one.
std::optional<AperturePlacement> TryPlaceAperture(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                                  const std::vector<HitTestResult3D>& hits);

}  // namespace ApertureTransformHelper3D

}  // namespace tessor
