#pragma once
#include <limits>

#include "geometry/shapes/Area.h"

// Simplifies outlines that have many short segments.
// Not used by the planner.
namespace tessor::Geom2D::ShapeCleaner {

// The shape with fewer short segments. With `fullClean`, simple shapes fill the gaps between long segments. Without it,
// slightly cut-off corners of the bounds are filled and, unless `segmentLength` is NaN, runs of segments no longer than
// `minSegment` are replaced by chords of that length.
Area Clean(const Shape& shape, double minSegment, bool fullClean,
           double segmentLength = std::numeric_limits<double>::quiet_NaN());

}  // namespace tessor::Geom2D::ShapeCleaner
