#pragma once
#include <vector>

#include "math/primitives/CoordinateSpace2d.h"
#include "utility/Ref.h"

namespace tessor {

struct BoxObjectPositionInfo;
struct IConstraint;

// Keeps a box inside an outline while it is dragged. The pointer's positions and the outline are in the plane of a
// view; the box keeps its distance from that plane.
class RectangularObjectConstraintHelper {
 public:
  RectangularObjectConstraintHelper(const std::vector<Distance2>& constrainPolygon, const CoordinateSpace2d& space);

  // Whether snapping by `delta` would take the box out of the outline, or off a side against which the pointer presses
  // it. `unsnapped` is the box in the outline, before it snaps.
  bool IsConstrained(const BoxObjectPositionInfo& unsnapped, Distance2 mousePosition, Float2 delta) const;
  // `IsConstrained` as the constraint that the snapping solver takes.
  Ref<IConstraint> ConstrainSnapping(const BoxObjectPositionInfo& unsnapped, Distance2 mousePosition) const;

  // Not used by the planner:
  // The middle of the box goes to the pointer, or to the nearest place where the box fits. Without `findClosestPoint`
  // it goes only as far as it gets from where it is.
  BoxObjectPositionInfo CalculatePosition(const BoxObjectPositionInfo& currentInfo, Distance2 mousePosition,
                                          bool findClosestPoint) const;
  // `CalculatePosition` for a pointer that has snapped: the box is constrained at the unsnapped position, and then
  // moved by the snap's delta.
  BoxObjectPositionInfo CalculateFinalPosition(const BoxObjectPositionInfo& currentInfo, Distance2 snappedPosition,
                                               Distance2 unsnappedPosition, bool findClosestPoint) const;

 private:
  std::vector<Float2> GetOutline(const BoxObjectPositionInfo& info) const;

  std::vector<Float2> _constrainPolygon;
  CoordinateSpace2d _space;
};

}  // namespace tessor
