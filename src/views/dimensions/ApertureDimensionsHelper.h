#pragma once
#include <vector>

#include "views/dimensions/DimensionParameters.h"

namespace tessor {

struct Aperture;
struct CoordinateSpace2d;
struct Segment;

// The lengths that say where a door or window sits in the elevation of its wall.
namespace ApertureDimensionsHelper {

// Three lines along the wall's top edge and three up its left edge. The heights are measured in the opening's own
// plane, so those of a roof window are longer than they look, and agree with the panel.
std::vector<DimensionParameters> GetWallViewDimensionParameters(const CoordinateSpace2d& wallSpace,
                                                                const Segment& topSegment, const Segment& leftSegment,
                                                                const Aperture& aperture);

// A line that is labelled with `distance`, however long it is drawn.
DimensionParameters PointsToDimensionParameters(Float2 first, Float2 second, Distance distance);

}  // namespace ApertureDimensionsHelper

}  // namespace tessor
