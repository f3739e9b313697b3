#pragma once
#include <array>
#include <span>
#include <vector>

#include "math/vectors/Float2.h"

namespace tessor {

using Quad = std::array<Float2, 4>;

// Things that each hold for a range of whole numbers.
template <class T>
struct RangeSet {
  struct Entry {
    int Minimum, Maximum;
    T Item;
  };
};

// Strokes as quads, which renderers fill.
namespace ShapeOutliner {

// Half of the width lies on either side of the line.
Quad OutlineLine(Float2 start, Float2 end, float outlineWidth);
// One for each pair of a start and an end. Raises an ArgumentError for an odd number of points.
std::vector<Quad> OutlineLines(std::span<const Float2> startsAndEnds, float outlineWidth);
// One for each side of a closed outline, reaching `multiplier` times the width to either side. They meet at the
// corners; sharp ones are blunted.
std::vector<Quad> OutlinePolygon(std::span<const Float2> polygon, float multiplier, float outlineWidth);

// Only exact right angles count.
bool IsOrthogonal(Float2 a, Float2 corner, Float2 c);
bool IsRectangle(std::span<const Float2> points);

}  // namespace ShapeOutliner

// Arcs of ellipses as straight pieces.
namespace ShapeHelper {

// The angle of one piece in radians, so that it is about 10 units long.
float GetRotationStep(float radius);
// From the smaller angle to the larger one, both ends included. Angles are in degrees: 0 points to -y, 90 to +x.
// The step is in radians, or NaN for that of `GetRotationStep`; one that isn't positive raises an ArgumentError.
std::vector<Float2> TransformArcToLineSegments(Float2 center, float startDegree, float endDegree, Float2 radii,
                                               float step);

}  // namespace ShapeHelper
}  // namespace tessor
