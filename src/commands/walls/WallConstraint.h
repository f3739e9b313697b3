#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

// The rules for changing the walls of a room. Each function returns true if the change is forbidden. Changes are tried
// on copies; the room stays as it is. In a closed room no two walls may overlap; in an open one only their inner sides
// must not cross. An end that comes to where it is meant to meet another one is allowed if the two can be joined.
namespace tessor {

struct Meeting;
struct Room;
struct Wall;
struct WallKnot;
struct WallMeasure;
struct WallPlace;

namespace WallConstraint {

// How short a wall of this length may become. One that closed a small gap is shorter than others from the beginning,
// and may stay so: otherwise nothing beside it could be moved.
Distance GetLeastLength(Distance present);

// Whether moving the knot by delta is forbidden. In orthogonal mode no wall turns. The `measure` is what was typed for
// the wall at an open end.
bool IsConstrainedKnot(const Room& room, const WallKnot& knot, Distance2 delta, bool isOrthogonal,
                       const WallMeasure* measure = nullptr);
// Whether moving the whole wall by delta is forbidden.
bool IsConstrainedWall(const Room& room, const Wall& wall, Distance2 delta, bool isOrthogonal);
// Whether drawing a wall from wallStart to mousePosition is forbidden. It goes on from the open end at its start.
bool IsConstrainedWallCreation(const Room& room, Distance2 wallStart, Distance2 mousePosition,
                               const WallMeasure* measure = nullptr);
bool IsConstrainedWallSize(const Wall& wall, Distance2 newEndKnotPosition, Distance width, const Room& room,
                           bool orthogonal);

// Whether the walls can't stand there, however thin they get, once the closed outline goes on without the wall `gone`.
bool IsConstrainedOutline(const Room& room, const std::vector<WallPlace>& places, const Ref<Wall>& gone = {});
// Whether the two ends can't be joined like that, or have no space for the missing wall between them.
bool IsConstrainedMeeting(const Room& room, const Meeting& meeting);

}  // namespace WallConstraint

namespace WallConnectionConstraint {

// Whether joining two knots is forbidden: one wall has to end and the other to start there. False if either is null.
bool ConstrainKnotConnection(const Room& room, const Ref<WallKnot>& knot1, const Ref<WallKnot>& knot2);

}  // namespace WallConnectionConstraint

}  // namespace tessor
