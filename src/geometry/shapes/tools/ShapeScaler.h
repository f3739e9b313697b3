#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/GeneralPath.h"

// Grows and shrinks outlines by a distance.
// Not used by the planner.
namespace tessor::Geom2D {

namespace ShapeScaler {

// The area grown by scaleCoef millimetres on every side, or shrunk for a negative number. With cutCorners no corner
// reaches farther out than cutCornersLength times that distance. If the computation fails, the area is returned
// unchanged.
Area ScaleShapeProtected(const Area& area, double scaleCoef, bool cutCorners = false, double cutCornersLength = 1.5);

}  // namespace ShapeScaler

namespace ShapeTools {

// Grows or shrinks a shape as ScaleShapeProtected does, but turns its curves into straight lines first.
Area ScaleShape_(const Shape& shape, double coefficient);
// Groups the paths by how deep they lie inside one another, the outermost first.
std::vector<std::vector<GeneralPath>> SortShapesByOrder(std::vector<GeneralPath> shapes);
// A closed path through the corners of a polyline moved sideways.
GeneralPath ScaleNonClosedPath(const GeneralPath& path, double scaleCoefficient);

struct CornerNeeds {
  bool Fixing;  // the corner has moved to its outer side, and leaves a gap
  bool Point;   // the corner hasn't moved so far inwards that it must be left out
};
// What the corner at commonPoint, between pt1 and pt2, needs when scaling moves it to scaledCrossPoint.
CornerNeeds IsFixingCornerNeeded(const Point2D& pt1, const Point2D& pt2, const Point2D& commonPoint,
                                 const Point2D& scaledCrossPoint, double scaleCoefficient);

}  // namespace ShapeTools
}  // namespace tessor::Geom2D
