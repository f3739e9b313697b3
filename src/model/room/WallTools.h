#pragma once
#include <vector>

#include "math/vectors/Angle.h"
#include "model/elements/WallKnot.h"

// Joins and separates walls at their knots. Each change updates both the wall's pointer to the knot and the knot's
// pointer to the wall.
namespace tessor::WallTools {

template <class TKnot>
Ref<TKnot> MakeKnotAt(Distance2 location) {
  Ref<TKnot> knot = New<TKnot>();
  knot->Location = location;
  return knot;
}

// The wall at an open end, or the previous and the next wall at a joint.
std::vector<Ref<Wall>> GetWalls(const WallKnot& knot);
// These raise an InvalidOperationError for a wall that isn't at the knot.
Ref<WallKnot> GetAnotherKnot(const Wall& wall, const WallKnot& knot);
Ref<Wall> GetAnotherWall(const WallKnot2& knot, const Wall& wall);

// Whether a wall arrives at one of its knots or leaves it.
enum class WallDrawDirection { Unknown = 0, Incoming = 1, Outgoing = 2 };

void AttachStartKnot(const Ref<Wall>& wall, const Ref<WallKnot1>& knot);
void AttachEndKnot(const Ref<Wall>& wall, const Ref<WallKnot1>& knot);
void SetWalls(const Ref<WallKnot2>& knot, const Ref<Wall>& previous, const Ref<Wall>& next);

// Replaces the open end `knot` by a joint with `wall`, which continues the direction of the wall already there. Raises
// an InvalidOperationError if `knot` is a joint, as no more than two walls meet.
void AddWall(const Ref<WallKnot>& knot, const Ref<Wall>& wall);
// Gives the wall that stays at a joint an open end of its own. The removed wall and the joint keep their links, so that
// the two can be joined again. An open end stays as it is.
void RemoveWall(const Ref<WallKnot>& knot, const Wall& wall);

// The angle from the next wall counterclockwise to the previous wall, with y up: from 0° to below 360°, and 180° for a
// straight joint.
Angle GetAngleBetweenWalls(const WallKnot2& knot);
// Whether the two walls are in line. Up to 0.1° counts as straight: nothing fits into a corner so flat, and on which
// side of the line it lies is a matter of rounding.
bool IsStraight(const WallKnot2& knot);
// Whether the corner points out of the room, as each corner of a rectangular room does. A corner mural fits into it.
bool IsConvex(const WallKnot2& knot);
// A unit vector from the start to the end, or zero for a wall without a length.
Float2 GetDirection(const Wall& wall);

// Not used by the planner:
// Unknown for a wall with two open ends, which no neighbour gives a direction. Raises an InvalidOperationError for a
// wall that isn't at the knot.
WallDrawDirection GetDrawDirection(const Wall& wall, const WallKnot& knot);
// Whether a new wall can run from one knot to the other: both are open ends.
bool CanConnectWallWithKnots(const WallKnot& knot1, const WallKnot& knot2);

}  // namespace tessor::WallTools
