#pragma once
#include <span>
#include <vector>

#include "math/vectors/Float2.h"

namespace tessor {
struct BoxObjectPositionInfo;
struct CoordinateSpace2d;
struct Distance2;
struct RectangularObjectEditInfo;
}  // namespace tessor

// Keeps what is dragged inside an outline: objects in the room, openings in their wall. Everything is in millimetres of
// one plane, and outlines may run either way round.
namespace tessor::PolygonEnclosingConstraint {

using Polygon = std::span<const Float2>;

// Whether more than 5 mm² of the object lie outside.
bool IsConstrainedObjectInsidePolygon(Polygon object, Polygon enclosingPolygon);
// The same for a box as it is seen in a plane, or from above.
bool IsConstrainedObjectInsidePolygon(const BoxObjectPositionInfo& box, const std::vector<Distance2>& enclosingPolygon,
                                      const CoordinateSpace2d& space);
bool IsConstrainedObjectInsidePolygon(const BoxObjectPositionInfo& box, const std::vector<Distance2>& enclosingPolygon);
bool IsConstrainedObjectInsidePolygon(const RectangularObjectEditInfo& info,
                                      const std::vector<Distance2>& enclosingPolygon);

// Where the middle of the object's bounding box may be. Between two places in the same part, the object can go without
// leaving the outline. Where the object fits exactly into a gap, the part is a line, given by its two ends. Of an
// object that isn't convex, its hull counts.
std::vector<std::vector<Float2>> CalculateFreeMovementArea(Polygon object, Polygon enclosingPolygon);

struct ConstraintResult {
  bool IsConstrained;  // the object couldn't go to the place that was asked for as it is
  Float2 ConstrainedPosition;
};

// Where the object goes when it is dragged from its position to the pointer. Either to the nearest place where it fits,
// or as far as it gets from where it is, sliding along the outline. It stays where nothing fits.
ConstraintResult ConstrainPolygon(Polygon movingPolygon, Polygon enclosingPolygon, Float2 objectPosition,
                                  Float2 mousePosition, bool findClosestPoint);

}  // namespace tessor::PolygonEnclosingConstraint
