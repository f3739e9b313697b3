#pragma once
#include <optional>
#include <span>
#include <vector>

#include "math/vectors/Float2.h"
#include "views/snapping/SnappingPrimitive.h"

namespace tessor {

struct IConstraint;
struct ISnapMovementProvider;

// The weights of the targets of most snapping factories: the greater, the more strongly a target pulls.
namespace SnappingWeights {
inline constexpr float Block = 3.2f;  // also used for apertures in a wall's elevation
inline constexpr float Aperture = 1.5f;
inline constexpr float TileKeyPoint = 4;
inline constexpr float Socket = 50;
inline constexpr float Grid = 3;
inline constexpr float Wall = 2;
inline constexpr float WallViewWall = 4;
inline constexpr float WallKnot = 4;
inline constexpr float Rotation = 2;
inline constexpr float MountingHeight = 2;
inline constexpr float TilingGrid = 5;
inline constexpr float Region = 4;
}  // namespace SnappingWeights

// A point of the dragged element, paired with a snapping target that it can reach.
struct SnappedPoint {
  Float2 Point;                        // where the point is before snapping
  const SnappingPrimitive* Primitive;  // in the list that the solver was given
  Float2 Delta;                        // how far the pointer must move to bring Point onto the target
  float Weight;
  SnappingRank Rank = {};  // the target's, or a later one if the point only comes into line with an edge
};

struct SnappingResult {
  std::vector<SnappedPoint> SnappedPoints;  // all that reach their targets by this movement
  Float2 Delta;                             // how far the pointer must move to reach the targets
};

namespace SnappingSolver2 {

// The movement that brings the dragged points to the targets that pull most, none of them farther than `distance`.
// Empty if no target is near enough, or if the constraint forbids every such movement.
// A target never pulls a point off one of an earlier rank within half that distance. It only decides where along that
// target the point goes: a new wall stays square to the last one, and gets its length from the grid.
std::optional<SnappingResult> SnapPoints(std::span<const Float2> points, const ISnapMovementProvider& movementProvider,
                                         std::span<const SnappingPrimitive> primitives, IConstraint& constraint,
                                         float distance);

}  // namespace SnappingSolver2

}  // namespace tessor
