#pragma once
#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

// What must not be done to the walls of a room. Every answer is true for a change that is forbidden. Changes are tried
// on copies; the room stays as it is.
namespace tessor {

struct Room;
struct Wall;
struct WallKnot;

namespace WallConstraint {

// Moving a knot. In orthogonal mode no wall turns.
bool IsConstrainedKnot(const Room& room, const WallKnot& knot, Distance2 delta, bool isOrthogonal);
// Moving a whole wall.
bool IsConstrainedWall(const Room& room, const Wall& wall, Distance2 delta, bool isOrthogonal);
// Drawing a wall that goes on from the previous one, whose other knot is given too. It is inverse where it goes on from
// the start of that wall.
bool IsConstrainedWallCreation(const Room& room, Distance2 wallStart, Distance2 mousePosition, const Wall& previousWall,
                               const WallKnot& previousKnot, bool inverseConnection);
bool IsConstrainedWallSize(const Wall& wall, Distance2 newEndKnotPosition, Distance width, const Room& room,
                           bool orthogonal);

}  // namespace WallConstraint

namespace WallConnectionConstraint {

// Joining two knots: one wall has to end and another one to start there. Either knot may be none.
bool ConstrainKnotConnection(const Room& room, const Ref<WallKnot>& knot1, const Ref<WallKnot>& knot2);

}  // namespace WallConnectionConstraint

}  // namespace tessor
