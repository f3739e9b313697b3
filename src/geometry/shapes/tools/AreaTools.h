#pragma once
#include <span>
#include <vector>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/GeneralPath.h"

namespace tessor {
struct CoordinateSpace2d;
struct LineSegment;
}  // namespace tessor

// Makes areas and tidies them. Nothing here changes the area it is given.
namespace tessor::Geom2D::AreaTools {

// The inside of a polygon by the even-odd rule.
Area FromPolygonPoints(std::span<const Float2> points);

// The area without tiny segments and rings, without corners that hardly turn, and with nearly straight curves made
// straight.
Area CleanShape(const Area& area);
// Without the spikes, cracks and rings narrower than `width` that rounding leaves where outlines run along each other,
// and without corners that lie this close to the line between their neighbours. Curved sides keep their course.
Area RemoveHairlines(const Area& area, double width);

// The straight sides of the area's rings, without its curves.
std::vector<LineSegment> GetStraightSides(const Area& area);

// These carry an area or a point from the coordinates of one plane to those of another: OnTarget along the normal of
// the target, FromSource along the normal of the source.
Area ReprojectAreaOnTarget(const Area& area, const CoordinateSpace2d& source, const CoordinateSpace2d& target);
Area ReprojectAreaFromSource(const Area& area, const CoordinateSpace2d& source, const CoordinateSpace2d& target);
Float2 ReprojectPointOnTarget(const Float2& point, const CoordinateSpace2d& source, const CoordinateSpace2d& target);

// Not used by the planner:
Area GetLinearizedArea(const Shape& area, double linearization);
// The area without each corner between two straight sides whose triangle with its neighbours is smaller than minLength
// / 2. Despite its name, minLength is in mm².
Area RemoveRepeatingPoints(const Area& area, double minLength = 1);
// The area without the outline segments whose squared length is below minLength.
Area RemoveSmallSegments(const Area& area, double minLength);
// The area with the ends of all outline segments rounded to whole millimetres.
Area SnapToMM(const Area& area);
// A filled area for each ring, also for the holes.
std::vector<Area> SeparateArea(const Area& area);
// A closed path around the area: from left to right through the lowest corner at each x, and back through the highest.
GeneralPath GetOuterPath(const Area& area);

}  // namespace tessor::Geom2D::AreaTools
