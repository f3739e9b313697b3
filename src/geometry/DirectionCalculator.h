#pragma once
#include <span>

#include "geometry/Point2D.h"
#include "math/vectors/Directions.h"

namespace tessor::DirectionCalculator {

// The way round which a ring runs, with y up. It is Unknown for fewer than three points and for a ring without an area.
Directions GetRingBypassDirection(std::span<const Point2D> points);

}  // namespace tessor::DirectionCalculator
