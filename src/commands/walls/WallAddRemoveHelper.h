#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

// How walls are put together while a room is drawn. These report nothing: commands do that, and copies of rooms need it
// not.
namespace tessor {

struct Room;
struct Wall;
struct WallKnot;
struct WallKnot1;
struct WallKnot2;

namespace WallAddRemoveHelper {

// The end of a wall that no other wall is joined to, within attaching distance of the location; else empty.
Ref<WallKnot1> FindOpenEnd(const Room& room, Distance2 location, const std::vector<Ref<WallKnot>>& except = {});

// Whether a wall has to run from end to start instead, so that it goes on in the direction of the wall that it meets.
// Where it meets one at both ends, the one at its start decides.
bool IsReversed(const Room& room, Distance2 start, Distance2 end);

// Adds the wall and joins it to the open ends at its own two, as far as it goes on in their direction. With
// `doNotAttachOpenWalls` only where the drawing of it began: at its end if it runs in reverse.
void CreateAttachedWall(Room& room, Distance2 start, Distance2 end, const Ref<Wall>& wall, bool doNotAttachOpenWalls,
                        bool reverse);
// A new wall of the default thickness.
Ref<Wall> CreateAttachedWall(Room& room, Distance2 start, Distance2 end, bool doNotAttachOpenWalls, bool reverse);

// Leaves open ends at its neighbours, and takes its bindings away.
void RemoveWall(Room& room, const Ref<Wall>& wall);

}  // namespace WallAddRemoveHelper

namespace JoinKnotsHelper {

enum class WallKnotType { StartKnot = 0, EndKnot = 1 };
WallKnotType GetWallKnotType(const WallKnot1& wallKnot);

// Makes a joint of two open ends. Raises an InvalidOperationError for two starts or two ends.
Ref<WallKnot2> JoinKnots(const WallKnot1& knot1, const WallKnot1& knot2, Distance2 location);

}  // namespace JoinKnotsHelper

}  // namespace tessor
