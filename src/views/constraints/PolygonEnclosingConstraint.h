#pragma once
#include <optional>
#include <span>
#include <vector>

#include "math/numbers/Range.h"
#include "math/vectors/Float2.h"

namespace tessor {
struct BoxObjectPositionInfo;
struct CoordinateSpace2d;
struct Distance2;
struct RectangularObjectEditInfo;
}  // namespace tessor

// Keeps what is dragged inside an outline: objects in the room, openings in their wall. Everything is in millimetres of
// one plane, and outlines may run either way round. An outline of less than three points, such as that of a room with a
// single wall, stops nothing.
namespace tessor::PolygonEnclosingConstraint {

using Polygon = std::span<const Float2>;

// Whether more than 5 mm² of the object lie outside.
bool IsConstrainedObjectInsidePolygon(Polygon object, Polygon enclosingPolygon);

// The places that the middle of the object's bounding box may take, as a list of outlines. Within one outline the
// object can move without leaving `enclosingPolygon`. Where it fits exactly into a gap, the outline is a line, given by
// its two ends. An object that isn't convex is treated as its convex hull.
std::vector<std::vector<Float2>> CalculateFreeMovementArea(Polygon object, Polygon enclosingPolygon);

// How far the object can go along `direction` without leaving the polygon, in mm from where it is: backwards is
// negative. Between two of these ranges something is in its way.
std::vector<Range<float>> FindWays(Polygon object, Polygon enclosingPolygon, Float2 direction);

// The place nearest to `wanted` at which the middle of the object's bounding box can be. Empty if the object fits
// nowhere.
std::optional<Float2> FindNearestPlace(Polygon object, Polygon enclosingPolygon, Float2 wanted);

// Not used by the planner:
struct ConstraintResult {
  bool IsConstrained;  // the object didn't fit at the requested position
  Float2 ConstrainedPosition;
};

// Where the object goes when it is dragged to the pointer: with `findClosestPoint` to the nearest place where it fits,
// otherwise as far as it gets by sliding along the outline. If it fits nowhere, it stays where it is.
ConstraintResult ConstrainPolygon(Polygon movingPolygon, Polygon enclosingPolygon, Float2 objectPosition,
                                  Float2 mousePosition, bool findClosestPoint);

// These test whether a box, projected onto `space` or seen from above, sticks out of the polygon.
bool IsConstrainedObjectInsidePolygon(const BoxObjectPositionInfo& box, const std::vector<Distance2>& enclosingPolygon,
                                      const CoordinateSpace2d& space);
bool IsConstrainedObjectInsidePolygon(const BoxObjectPositionInfo& box, const std::vector<Distance2>& enclosingPolygon);
bool IsConstrainedObjectInsidePolygon(const RectangularObjectEditInfo& info,
                                      const std::vector<Distance2>& enclosingPolygon);

}  // namespace tessor::PolygonEnclosingConstraint
