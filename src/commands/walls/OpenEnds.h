#pragma once
#include <optional>
#include <vector>

#include "commands/walls/WallPlaces.h"

// The ends of an outline that isn't closed yet.
namespace tessor {

struct WallKnot1;

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room);

// With right angles, the pointer means an open end that is at most this far away, however near the view is.
constexpr Distance PointerReach = Distance::FromMM(50);

// The open end nearest to `position`, at most `reach` away, to which `brought` can be joined; null if there is none.
Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, Distance reach);

// Two open ends that become a corner, and the places that the walls take for it.
struct Meeting {
  Ref<WallKnot1> Brought, Other;
  WallPlaces Places;
  Distance2 Corner;
};

// How the open end `brought` is joined to the nearest end that it meets, or only to the one that is `meant`. Returns
// nothing if a wall is missing between them, or if the room has no space for it.
std::optional<Meeting> FindMeeting(const Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& meant = {});

// Joins the two ends. The bodies of a room that this closes lie outside.
Ref<CommandBase> MakeJoiningCommand(Room& room, const Meeting& meeting);

}  // namespace tessor
