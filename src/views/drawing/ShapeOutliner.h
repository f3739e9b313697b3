#pragma once
#include <array>
#include <span>
#include <vector>

#include "math/vectors/Float2.h"

namespace tessor {

using Quad = std::array<Float2, 4>;

// Items that each apply to a range of integers.
template <class T>
struct RangeSet {
  struct Entry {
    int Minimum, Maximum;
    T Item;
  };
};

// Turns strokes into quads, which renderers can fill.
namespace ShapeOutliner {

// Half of the width lies on either side of the line.
Quad OutlineLine(Float2 start, Float2 end, float outlineWidth);
// One quad for each side of a closed polygon, reaching `multiplier` times the width to either side. The quads are
// mitred at the corners, and the mitres of sharp corners are shortened.
std::vector<Quad> OutlinePolygon(std::span<const Float2> polygon, float multiplier, float outlineWidth);

// Not used by the planner:
// One quad for each pair of a start and an end. Raises an ArgumentError for an odd number of points.
std::vector<Quad> OutlineLines(std::span<const Float2> startsAndEnds, float outlineWidth);
// Whether the angle at `corner` is exactly a right one. Neither this nor IsRectangle has a tolerance.
bool IsOrthogonal(Float2 a, Float2 corner, Float2 c);
bool IsRectangle(std::span<const Float2> points);

}  // namespace ShapeOutliner

// Approximates arcs of ellipses by line segments.
namespace ShapeHelper {

// The angle in radians that makes a segment about 10 units long, clamped to between 2 and 22.5 degrees.
float GetRotationStep(float radius);
// The points of an arc from `startDegree` up to `endDegree`, both included: 0 points to -y, 90 to +x. `step` is in
// radians, or NaN to use `GetRotationStep`; a step that isn't positive raises an ArgumentError.
std::vector<Float2> TransformArcToLineSegments(Float2 center, float startDegree, float endDegree, Float2 radii,
                                               float step);

}  // namespace ShapeHelper
}  // namespace tessor
