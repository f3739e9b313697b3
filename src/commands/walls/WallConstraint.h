#pragma once
#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

// The rules for changing the walls of a room. Each function returns true if the change is forbidden. Changes are tried
// on copies; the room stays as it is. In a closed room no two walls may overlap; in an open one only their inner sides
// must not cross. A moved end is tried as it will be joined to an open end near it: `reach` is that of FindEndNear.
namespace tessor {

struct Room;
struct Wall;
struct WallKnot;

namespace WallConstraint {

// Whether a wall of this length is forbidden. Rounding may take a little from a slanted wall of the minimum length.
bool IsTooShort(Distance length);

// Whether moving the knot by delta is forbidden. In orthogonal mode no wall turns.
bool IsConstrainedKnot(const Room& room, const WallKnot& knot, Distance2 delta, bool isOrthogonal, Distance reach = {});
// Whether moving the whole wall by delta is forbidden.
bool IsConstrainedWall(const Room& room, const Wall& wall, Distance2 delta, bool isOrthogonal);
// Whether drawing a wall from wallStart to mousePosition is forbidden. It goes on from the open end at its start.
bool IsConstrainedWallCreation(const Room& room, Distance2 wallStart, Distance2 mousePosition, Distance reach = {});
bool IsConstrainedWallSize(const Wall& wall, Distance2 newEndKnotPosition, Distance width, const Room& room,
                           bool orthogonal, Distance reach = {});

}  // namespace WallConstraint

namespace WallConnectionConstraint {

// Whether joining two knots is forbidden: one wall has to end and the other to start there. False if either is null.
bool ConstrainKnotConnection(const Room& room, const Ref<WallKnot>& knot1, const Ref<WallKnot>& knot2);

}  // namespace WallConnectionConstraint

}  // namespace tessor
