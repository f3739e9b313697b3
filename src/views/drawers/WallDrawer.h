#pragma once
#include <optional>
#include <vector>

#include "math/measurements/Distance3.h"
#include "math/primitives/Segment.h"
#include "model/derived/TopViewOutlines.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;
struct WallKnot;

// Walls and their knots, seen from above and in the elevation of the wall itself.
namespace WallDrawer {

using tessor::GetTopViewWallPolygon;

// The outline of a wall from above, with its sides named. The front faces the room, and the start knot is on the left.
struct WallTopPolygon {
  std::vector<Distance2> Points;             // front left, back left, back right, front right
  Segment LeftSide, Back, RightSide, Front;  // from each of the points to the next
  Segment LeftCap, RightCap;                 // the wall's two ends, cut square from front to back, without mitres
};
// The outer ring of the wall's front face; empty if the face has no area.
std::vector<Distance2> GetWallViewWallPolygon(const Wall& wall);
// Where the top and the left edge are in the elevation as long as no slope cuts them: from the start knot to the end
// knot, and up along the start knot.
Segment GetWallViewTopWallSegment(const Wall& wall, const Room& room);
Segment GetWallViewLeftWallSegment(const Wall& wall, const Room& room);

// The marker of a knot is a square that keeps its size on the screen. Its size counts from the middle to a side.
Distance GetWallKnotSideSize(float zoom);
std::vector<Float2> CreateWallKnotShapePath(Float2 location, float size);

// The pointer is over a knot anywhere in the circle inside its marker.
bool IsOverWallKnot(const WallKnot& knot, Distance2 point, float zoom);
bool IsOverWall(const Wall& wall, Distance2 point);

// Not used by the planner:
WallTopPolygon GetTopWallPolygon(const Wall& wall);

WallTopPolygon GetTopWallPolygon(const WallPlan& wall, const std::optional<WallPlan>& previous = {},
                                 const std::optional<WallPlan>& next = {});
// The wall's outer side in the plan, as it would be if its ends weren't mitred.
LineSegment GetExternalWallFacePoints(Float2 wallStart, Float2 wallEnd, float thickness);
// The wall's faces in the room, not cut by slopes. The corners run up at the wall's start and down at its end.
std::vector<Distance3> GetFrontFacePolygon(const Wall& wall, const Room& room);
std::vector<Distance3> GetBackFacePolygon(const Wall& wall, const Room& room);
Ref<WallKnot> IsOverWallKnot(const Wall& wall, Distance2 point, float zoom);  // null if neither knot is hit
// Whether `point` is nearer than `distance` to the wall's outer side.
bool IsOverWallEdge(const Wall& wall, Float2 point, float distance);

}  // namespace WallDrawer

}  // namespace tessor
