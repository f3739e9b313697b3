#pragma once
#include <functional>
#include <vector>

#include "math/measurements/Distance.h"
#include "math/primitives/LineSegment.h"
#include "views/snapping/SnappingSources.h"

// The snapping factories that need no elements of the room. A factory's getters are called at each snap, and its
// predicate says whether it applies at that moment.
namespace tessor {

using SnappingPredicate = std::function<bool()>;

// Snaps to the lines of the grid, in the visible part of the view.
Ref<ISnappingFactory> GridSnappingFactory(SnappingPredicate isApplicable = {});
// Snaps to a horizontal line, at the y in the view's plane that `getMountingHeight` returns.
Ref<ISnappingFactory> MountingHeightSnappingFactory(std::function<Distance()> getMountingHeight);
// Snaps a polygon that is being turned about the centre to the multiples of 45°, and along and across the lines that
// `getLines` returns. The dragged points must be its corners, in the same order.
Ref<ISnappingFactory> RotationSnappingFactory(SnappingPredicate isApplicable,
                                              std::function<std::vector<Float2>()> getPolygon,
                                              std::function<Float2()> getCenter,
                                              std::function<std::vector<LineSegment>()> getLines = {});

}  // namespace tessor
