#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/GeneralPath.h"

namespace tessor::Geom2D {

namespace ShapeScaler {

// The area grown by so many millimetres on every side, or shrunk for a negative number. With cutCorners no corner
// reaches farther out than cutCornersLength times that distance. The area itself comes back where that can't be found.
Area ScaleShapeProtected(const Area& area, double scaleCoef, bool cutCorners = false, double cutCornersLength = 1.5);

}  // namespace ShapeScaler

namespace ShapeTools {

// The same in straight lines.
Area ScaleShape_(const Shape& shape, double coefficient);
// By how deep they lie inside one another, the outermost first.
std::vector<std::vector<GeneralPath>> SortShapesByOrder(std::vector<GeneralPath> shapes);
// A closed path through the corners of a polyline moved sideways.
GeneralPath ScaleNonClosedPath(const GeneralPath& path, double scaleCoefficient);

}  // namespace ShapeTools
}  // namespace tessor::Geom2D
