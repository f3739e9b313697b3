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

struct CornerNeeds {
  bool Fixing;  // the corner has moved to its outer side, and leaves a gap
  bool Point;   // it hasn't moved so far inwards that it must be left out
};
// For the corner at commonPoint, between pt1 and pt2, which scaling moves to scaledCrossPoint.
CornerNeeds IsFixingCornerNeeded(const Point2D& pt1, const Point2D& pt2, const Point2D& commonPoint,
                                 const Point2D& scaledCrossPoint, double scaleCoefficient);

}  // namespace ShapeTools
}  // namespace tessor::Geom2D
