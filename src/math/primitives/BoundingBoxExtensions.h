#pragma once
#include <array>

#include "math/primitives/BoundingBoxN.h"

namespace tessor {

struct Distance;

constexpr float Width(const BoundingBoxN<Float2>& box) { return box.Maximum.X - box.Minimum.X; }
constexpr float Height(const BoundingBoxN<Float2>& box) { return box.Maximum.Y - box.Minimum.Y; }

// In a namespace of its own, since tessor::Area is a type.
namespace BoundingBoxExtensions {
// Not used by the planner:
constexpr float Area(const BoundingBoxN<Float2>& box) { return box.Size(); }

}  // namespace BoundingBoxExtensions

constexpr Float2 MaxXMinY(const BoundingBoxN<Float2>& box) { return {box.Maximum.X, box.Minimum.Y}; }
constexpr Float2 MinXMaxY(const BoundingBoxN<Float2>& box) { return {box.Minimum.X, box.Maximum.Y}; }
// The corners counterclockwise from the minimum, with y up.
constexpr std::array<Float2, 4> GetPolygon(const BoundingBoxN<Float2>& box) {
  return {box.Minimum, MaxXMinY(box), box.Maximum, MinXMaxY(box)};
}

// Not used by the planner:
// The gap between two boxes, 0 where they touch.
Distance DistanceTo(const BoundingBoxN<Float2>& box, const BoundingBoxN<Float2>& other);
// The corners: the upper four and then the lower four, each clockwise from (minimum x, maximum y) as seen from above.
std::array<Float3, 8> GetCorners(const BoundingBoxN<Float3>& box);
// The box spanned by the transformed Minimum and Maximum. If `transform` rotates, that is not the bounding box of the
// rotated box.
BoundingBoxN<Float3> Transform(const BoundingBoxN<Float3>& box, const Float4x4& transform);

}  // namespace tessor
