#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

// The ends of an outline that isn't closed yet.
namespace tessor {

struct CommandBase;
struct Room;
struct WallKnot1;

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room);

// Open ends with a smaller gap are meant to meet, since it comes from errors in measuring. A larger one may be a real
// offset of the walls.
constexpr Distance SmallestOffset = Distance::FromMM(50);

// Whether two open ends are meant to meet. A gap that is too small for a drawn wall can be a real offset, but only if a
// wall fits there that stands square to another one and doesn't run back along any.
bool AreMeantToMeet(const Room& room, const WallKnot1& first, const WallKnot1& second);

// The open end of another wall that `brought` would be joined to at `position`, or null. An end counts if it is at most
// `reach` away, and always within the `SmallestOffset`.
Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, Distance reach = {});
// Like `FindEndNear`, but null if the wall constraints forbid moving `brought` to the end that was found.
Ref<WallKnot1> FindEndToJoin(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, Distance reach = {});

// The reach with which to join an end that a typed length has brought to its place.
Distance GetReachOfTypedEnd(const Room& room, const Ref<WallKnot1>& end);

// Moves an open end onto another one and joins them. If its wall stands square to the wall before it, that wall becomes
// longer or shorter, so that the right angle stays. The bodies of a room that this closes lie outside.
Ref<CommandBase> MakeJoiningCommand(Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& end);

}  // namespace tessor
