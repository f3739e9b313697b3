#pragma once
#include <vector>

#include "views/dimensions/DimensionParameters.h"

namespace tessor {

struct Aperture;
struct CoordinateSpace2d;
struct Room;
struct Segment;

// The lengths that say where a door or window sits in the elevation of its wall.
namespace ApertureDimensionsHelper {

// Three dimension lines along the wall's top edge (before, across and after the opening), and three likewise up its
// left edge. Heights are measured in the opening's own plane, so the labels of a roof window agree with the panel but
// exceed the drawn lengths. The last line ends at the top of the wall, or of the slope that the opening is in.
std::vector<DimensionParameters> GetWallViewDimensionParameters(const CoordinateSpace2d& wallSpace,
                                                                const Segment& topSegment, const Segment& leftSegment,
                                                                const Aperture& aperture, const Room& room);

// A line that is labelled with `distance`, however long it is drawn.
DimensionParameters PointsToDimensionParameters(Float2 first, Float2 second, Distance distance);

}  // namespace ApertureDimensionsHelper

}  // namespace tessor
