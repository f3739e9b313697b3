#pragma once
#include "model/derived/RoofSlope.h"

namespace tessor {

// The part of `footprint`, which the surface covers of the plan, where the surface is lower than `height`.
Area GetLowPart(Area footprint, const RoofSurface& surface, float height);

}  // namespace tessor
