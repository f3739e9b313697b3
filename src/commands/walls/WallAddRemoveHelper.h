#pragma once
#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

// Adds, joins and removes walls while a room is drawn. These functions don't notify the updates manager: the commands
// do that, and copies of rooms don't need it.
namespace tessor {

struct Room;
struct Wall;
struct WallKnot;
struct WallKnot1;
struct WallKnot2;

namespace WallAddRemoveHelper {

// The open end of a wall within Settings::WallKnotAttachEpsilon of the location, or null.
Ref<WallKnot1> FindOpenEnd(const Room& room, Distance2 location);

// Whether a wall has to run from end to start instead, so that it goes on in the direction of the wall that it meets.
// Where it meets one at both ends, the one at its start decides.
bool IsReversed(const Room& room, Distance2 start, Distance2 end);

// Adds the wall, and joins each of its ends to an open end that lies there, if the two walls run in the same direction.
// With `doNotAttachOpenWalls` it is joined only where the user began to draw it: at `end` if `reverse`, else at
// `start`.
void CreateAttachedWall(Room& room, Distance2 start, Distance2 end, const Ref<Wall>& wall, bool doNotAttachOpenWalls,
                        bool reverse);
// This overload makes a new wall of the default thickness and returns it.
Ref<Wall> CreateAttachedWall(Room& room, Distance2 start, Distance2 end, bool doNotAttachOpenWalls, bool reverse);

// Removes the wall and the bindings to it and to its knots. Its neighbours get open ends.
void RemoveWall(Room& room, const Ref<Wall>& wall);

}  // namespace WallAddRemoveHelper

namespace JoinKnotsHelper {

enum class WallKnotType { StartKnot = 0, EndKnot = 1 };
WallKnotType GetWallKnotType(const WallKnot1& wallKnot);

// Makes a joint of two open ends. Raises an InvalidOperationError for two starts or two ends.
Ref<WallKnot2> JoinKnots(const WallKnot1& knot1, const WallKnot1& knot2, Distance2 location);

}  // namespace JoinKnotsHelper

}  // namespace tessor
