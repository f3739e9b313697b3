#pragma once
#include <optional>
#include <span>
#include <vector>

#include "math/vectors/Float2.h"

// Tells whether convex polygons overlap, and how to push them apart. A polygon without points meets nothing.
namespace tessor::PolygonIntersection {

// Whether the polygons overlap by more than collisionTolerance, along x or y; touching doesn't count.
bool CheckPolygonIntersection(std::span<const Float2> polygonA, std::span<const Float2> polygonB,
                              float collisionTolerance = 0);

// Not used by the planner:
// Whether the polygons overlap or touch.
bool CheckPolygonCollision(std::span<const Float2> polygonA, std::span<const Float2> polygonB);
bool CheckPolygonIntersection(std::span<const Float2> polygon, std::span<const std::vector<Float2>> polygons,
                              float collisionTolerance);
// The shortest move that takes polygonA off polygonB; nothing if they don't touch.
std::optional<Float2> TryAvoidPolygonCollision(std::span<const Float2> polygonA, std::span<const Float2> polygonB);
// Like TryAvoidPolygonCollision, for polygonA after it has moved by delta. A collision on the way there counts.
std::optional<Float2> TryAvoidFuturePolygonCollision(std::span<const Float2> polygonA, std::span<const Float2> polygonB,
                                                     Float2 delta);

}  // namespace tessor::PolygonIntersection
