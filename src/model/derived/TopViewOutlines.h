#pragma once
#include <optional>
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/primitives/LineSegment.h"

// The outlines of walls and boxes as seen from above.
namespace tessor {

struct BoxObjectPositionInfo;
struct Wall;

// A wall as far as the plan is concerned, so that one can be outlined before it exists. The line from start to end is
// its room side; the body lies to the right of that, with y up.
struct WallPlan {
  Distance2 Start, End;
  Distance Thickness;
};
WallPlan GetPlan(const Wall& wall);

// The wall's outer side, mitred with its neighbours: both walls of a corner get exactly the same point for it. Walls of
// unlike thickness nearly in line, whose outer sides would meet far away, keep their square ends instead.
LineSegment GetOuterSide(const WallPlan& wall, const std::optional<WallPlan>& previous = {},
                         const std::optional<WallPlan>& next = {});
LineSegment GetOuterSide(const Wall& wall);

// The wall's four corners, counterclockwise with y up: the start knot, both ends of the outer side, the end knot.
std::vector<Distance2> GetTopViewWallPolygon(const WallPlan& wall, const std::optional<WallPlan>& previous = {},
                                             const std::optional<WallPlan>& next = {});
std::vector<Distance2> GetTopViewWallPolygon(const Wall& wall);

// Whether `next` goes on within 45° of the direction of `previous`. Such walls overlap a little in the plan if their
// ends are square instead of mitred.
bool IsSlightTurn(const WallPlan& previous, const WallPlan& next);

std::vector<Distance2> GetTopViewPolygon(const BoxObjectPositionInfo& position);

}  // namespace tessor
