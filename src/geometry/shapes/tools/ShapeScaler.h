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
// Shifts each line of `path` sideways by scaleCoefficient, and joins the shifted lines to a closed path. The last line
// of `path` is taken to be the one that closes it, and is dropped.
GeneralPath ScaleNonClosedPath(const GeneralPath& path, double scaleCoefficient);

struct CornerNeeds {
  bool Fixing;  // scaling moved the corner outwards, so the gap between its sides needs filling
  bool Point;   // whether to keep the moved corner; false if scaling moved it too far inwards
};
// Tells what to do at one corner of an outline that grows or shrinks by scaleCoefficient. The corner is commonPoint,
// the corners before and after it are pt1 and pt2, and scaledCrossPoint is where its two shifted sides cross.
CornerNeeds IsFixingCornerNeeded(const Point2D& pt1, const Point2D& pt2, const Point2D& commonPoint,
                                 const Point2D& scaledCrossPoint, double scaleCoefficient);

}  // namespace ShapeTools
}  // namespace tessor::Geom2D
