#pragma once
#include "geometry/Point2DCollection.h"

namespace tessor::DirectionCalculator {

// The direction of the closed ring through the points, Unknown for fewer than three or when it encloses nothing.
Directions GetRingBypassDirection(const Geom2D::Point2DCollection& points);

}  // namespace tessor::DirectionCalculator
