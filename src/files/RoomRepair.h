#pragma once

namespace tessor {

struct Room;

// Brings a room that was read from a file into the state on which the rest of the planner relies, and tells the
// DamageReport of each change. A sound room stays as it is. Raises a FormatError for a wall without a length.
void RepairRoom(Room& room);

}  // namespace tessor
