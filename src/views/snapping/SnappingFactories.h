#pragma once
#include <functional>
#include <vector>

#include "math/measurements/Distance.h"
#include "views/snapping/SnappingSources.h"

// The sources of snapping. Their getters are asked at each snap, and their predicates say whether they apply then.
namespace tessor {

using SnappingPredicate = std::function<bool()>;

// The lines of the grid, in the visible part of the view.
Ref<ISnappingFactory> GridSnappingFactory(SnappingPredicate isApplicable = {});
// A level line.
Ref<ISnappingFactory> MountingHeightSnappingFactory(std::function<Distance()> getMountingHeight);
// The places of a polygon's corners when it is turned about the centre by whole eighths.
Ref<ISnappingFactory> RotationSnappingFactory(SnappingPredicate isApplicable,
                                              std::function<std::vector<Float2>()> getPolygon,
                                              std::function<Float2()> getCenter);

}  // namespace tessor
