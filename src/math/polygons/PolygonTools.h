#pragma once
#include <span>
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/numbers/Range.h"
#include "math/primitives/LineSegment.h"

// A polygon is the list of its corners; its last side leads back to the first one. It may run either way round.
namespace tessor::PolygonTools {

// The pieces from each point to the next, and with `cycle` the one that closes the ring.
std::vector<LineSegment> GetSegments(std::span<const Float2> points, bool cycle);

// Without the points that equal the one before them, the last and the first included.
std::vector<Float2> WithoutRepeatedPoints(std::vector<Float2> points);

float GetArea(std::span<const Float2> points);

// The centre of gravity; NaN for a polygon without an area.
Float2 ComputeCentroid(std::span<const Float2> polygon);

// Whether the point lies inside, by the even-odd rule. One exactly on a side may count as inside or outside.
bool ContainsPoint(std::span<const Float2> polygon, Float2 point);
bool ContainsPoint(std::span<const Distance2> polygon, Distance2 point);
// Every point within epsilon of a side counts as inside.
bool ContainsPoint(std::span<const Float2> polygon, Float2 point, float epsilon);

// The parts of a line that lie inside an outline, as distances from `start`. The sides may come in any order, and from
// several rings. `direction` has the length 1.
std::vector<Range<float>> FindPartsInside(std::span<const LineSegment> sides, Float2 start, Float2 direction);

// Moves every side outwards by `distance`, or inwards if negative, for a polygon that runs counterclockwise with y up.
// The result may cross itself where the polygon is narrow. A tip without width stays where it is.
std::vector<Float2> ScalePolygon(std::span<const Float2> points, float distance);

// Not used by the planner:
// Like ContainsPoint, but counts the sides, ends included, that a ray from the point towards smaller y meets.
bool ContainsPoint2(std::span<const Float2> polygon, Float2 point);
// Whether no side of `polygon` crosses a side of enclosingPolygon. Crossings within epsilon of a corner don't count. A
// polygon that lies wholly outside passes too: test one of its points as well.
bool ContainsPolygon(std::span<const Float2> enclosingPolygon, std::span<const Float2> polygon, float epsilon);
// Moves every point away from the centre by its distance times the factor: 0 changes nothing, 1 doubles the size.
std::vector<Float2> ScalePolygon(Float2 center, std::span<const Float2> points, float scaleFactor);

}  // namespace tessor::PolygonTools
