#pragma once

namespace tessor {

struct Room;

// Makes room for the walls of an outline that has just been closed. Where it leaves less space between two walls than
// they are thick, as in a narrow pilaster, they get thinner until they touch. Their inner sides stay.
void ThinOverlappingWalls(Room& room);

}  // namespace tessor
