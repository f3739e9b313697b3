#pragma once
#include <limits>

#include "geometry/shapes/Area.h"

// Simplifies outlines that have many short segments.
// Not used by the planner.
namespace tessor::Geom2D::ShapeCleaner {

// An outline with fewer short segments. A full clean fills what lies between long segments with simple shapes; a light
// one fills small corners cut off, and replaces runs of segments no longer than minSegment by chords of segmentLength
// unless that is NaN.
Area Clean(const Shape& shape, double minSegment, bool fullClean,
           double segmentLength = std::numeric_limits<double>::quiet_NaN());

}  // namespace tessor::Geom2D::ShapeCleaner
