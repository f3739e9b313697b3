#pragma once
#include <optional>

#include "math/primitives/LineSegment.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawing/DrawingLayers.h"

// A simpler way to hold an object than `ConstrainPolygon`: it clings to the side of the outline that is nearest to the
// pointer. The outline runs counterclockwise with y up.
// Not used by the planner.
namespace tessor::PolygonEnclosingConstraint {

struct NearestCorner {
  Float2 PolygonPoint, SegmentPoint;
};
// The corner that is nearest to the segment, the first of those within a tenth of a millimetre.
NearestCorner FindNearestPolygonEdge(Polygon polygon, const LineSegment& segment);

// For a point of the line through both ends.
bool IsLinePointOnSegment(Float2 start, Float2 end, Float2 point);

// Where the object's position goes; none if that lies outside the object's bounds. A layer, if one is given, shows the
// side and the line of the corner that touches it.
std::optional<Float2> ConstrainObjectInsidePolygon(Polygon movingPolygon, Polygon enclosingPolygon,
                                                   Float2 objectPosition, Float2 mousePosition,
                                                   CompositeDrawingLayer2D* debugLayer = nullptr);

}  // namespace tessor::PolygonEnclosingConstraint
