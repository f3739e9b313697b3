#pragma once
#include <optional>
#include <vector>

#include "commands/walls/WallPlaces.h"

// The ends of an outline that isn't closed yet.
namespace tessor {

struct WallKnot1;

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room);

// Open ends with a smaller gap are meant to meet, since it comes from errors in measuring. A larger one may be a real
// offset of the walls.
constexpr Distance SmallestOffset = Distance::FromMM(50);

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

// Who asks whether two open ends meet. The surer it is that they are meant to, the larger an error in measuring may be.
enum class JoinedBy {
  Place,             // nobody: a wall ends near another one, and the outline may still go on
  Pointer,           // the user has pointed at the other end
  CloseRoom,         // the user wants the outline to be closed
  CloseRoomSquarely  // with right angles
};

// How the open end `brought` is joined to the end that is `meant`, or else to the nearest one that it meets. Returns
// nothing if there is none, or if the room has no space for it.
std::optional<Meeting> FindMeeting(const Room& room, const Ref<WallKnot1>& brought, JoinedBy by = JoinedBy::Place,
                                   const Ref<WallKnot1>& meant = {});

// Joins the two ends. The bodies of a room that this closes lie outside.
Ref<CommandBase> MakeJoiningCommand(Room& room, const Meeting& meeting);

}  // namespace tessor
