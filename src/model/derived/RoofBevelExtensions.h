#pragma once
#include "math/primitives/CoordinateSpace2d.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;
struct RoofBevel;
struct Wall;

// How a roof slope ends at a knot of its wall.
struct RoofBevelEnd {
  enum class Corner {
    Open,      // no other wall joins at the knot: the slope ends at a right angle to its wall
    Straight,  // the neighbour goes on (nearly) in line: the slope ends square to its wall
    Convex,    // Neighbor turns towards the room: the slope continues past Neighbor's line, or ends on it
    Reflex     // Neighbor turns away from the room: the slope ends on Neighbor's line, extended into the room
  };
  Corner Kind = Corner::Open;
  Ref<Wall> Neighbor;
  Float2 Knot;
  Float2 IntoRoom;  // direction, from Knot, of the line on which the slope ends
  Float2 Outward;   // perpendicular to IntoRoom, away from the slope
};

// The planes of the faces of a roof slope. Front faces are those seen from the room; their origin is at the height of
// the ceiling (on an almost level slope below it), and their y runs down.
namespace RoofBevelExtensions {

RoofBevelEnd GetLeftEnd(const Wall& wall);   // at the start knot
RoofBevelEnd GetRightEnd(const Wall& wall);  // at the end knot

// The slope itself: x runs along the wall, and y from the ceiling down to the wall.
CoordinateSpace2d GetRoofBevelFrontFaceCoordinateSpace(const RoofBevel& bevel, const Room& room, const Wall& wall);
// The roof's outer surface, from the thickness of a wall above the ceiling down to the wall's outer edge.
CoordinateSpace2d GetRoofBevelBackFaceCoordinateSpace(const RoofBevel& bevel, const Room& room, const Wall& wall);

// Where the slope meets its wall: a y in the plane of its front face.
float GetFoot(const RoofBevel& bevel);

// The upright planes in which the slope ends.
CoordinateSpace2d GetRoofBevelLeftFrontFaceCoordinateSpace2D(const RoofBevel&, const Room& room, const Wall& wall);
CoordinateSpace2d GetRoofBevelLeftBackFaceCoordinateSpace2D(const RoofBevel&, const Room& room, const Wall& wall);
CoordinateSpace2d GetRoofBevelRightFrontFaceCoordinateSpace2D(const RoofBevel&, const Room& room, const Wall& wall);
CoordinateSpace2d GetRoofBevelRightBackFaceCoordinateSpace2D(const RoofBevel&, const Room& room, const Wall& wall);

}  // namespace RoofBevelExtensions

}  // namespace tessor
