#pragma once
#include <optional>

#include "math/primitives/LineSegment.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawing/DrawingLayers.h"

// A simpler way to keep an object inside than `ConstrainPolygon`: it clings to the side of the outline that is nearest
// to the pointer. The outline runs counterclockwise with y up.
// Not used by the planner.
namespace tessor::PolygonEnclosingConstraint {

struct NearestCorner {
  Float2 PolygonPoint, SegmentPoint;
};
// The polygon's corner nearest to the segment. Distances are rounded to 0.1 mm, and the first of equal ones wins.
NearestCorner FindNearestPolygonEdge(Polygon polygon, const LineSegment& segment);

// Whether `point`, which must lie on the line through `start` and `end`, lies between them.
bool IsLinePointOnSegment(Float2 start, Float2 end, Float2 point);

// The object's new position against the side nearest to the pointer. Empty if the line through `objectPosition` along
// that side misses the object's bounds. `debugLayer`, if given, shows the side and the line of the object's nearest
// corner.
std::optional<Float2> ConstrainObjectInsidePolygon(Polygon movingPolygon, Polygon enclosingPolygon,
                                                   Float2 objectPosition, Float2 mousePosition,
                                                   CompositeDrawingLayer2D* debugLayer = nullptr);

}  // namespace tessor::PolygonEnclosingConstraint
