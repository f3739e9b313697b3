#pragma once
#include <optional>

#include "commands/core/CommandBase.h"
#include "commands/walls/WallPlaces.h"
#include "model/elements/WallKnot.h"

// How an open outline closes. MeantOutline tells what it was meant to be: which walls give way, and whether one is
// missing. The best explanation counts that the room has space for.
namespace tessor {

struct Room;

// Two open ends, and the places that the walls take before the ends are joined or get the missing wall between them.
struct Meeting {
  Ref<WallKnot1> Brought, Other;
  WallPlaces Places;
  bool IsWallMissing = false;

  Distance2 GetCorner() const;  // where the ends are joined
};

// How `brought`, which has just come to its place, joins the nearest open end that it meets, or the one on which it was
// put on purpose, which is `meant`. Returns nothing if more walls are to be drawn, or if the room has no space for it.
//
// An outline closes by itself if less than 10 cm are missing, if its last wall runs into the first one, or if walls
// only have to lean a little for it. Else it waits for more walls, or until somebody closes it.
std::optional<Meeting> FindMeeting(const Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& meant = {});

// How the missing wall may run: as it likes, without right angles; hardly slanted; or only straight, if it is drawn by
// hand with right angles.
enum class LastWall { Free, Square, DrawnSquare };

// How the outline closes between its two ends, if somebody asks for that. A room from which walls were removed closes
// as it was, whatever the prices in MeantOutline say. It may find nothing for a wall that is drawn by hand with right
// angles: a click on the first point, far beside the last wall, then means a corner straight beside it.
std::optional<Meeting> FindLastMeeting(const Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& other,
                                       LastWall last);

// Joins the two ends. The bodies of a room that this closes lie outside.
Ref<CommandBase> MakeJoiningCommand(Room& room, const Meeting& meeting);

// Joins them or draws the missing wall.
void Close(Room& room, const Meeting& meeting, Distance thickness, ICommandsAcceptor& acceptor);

}  // namespace tessor
