#pragma once
#include "model/text/JsonValues.h"

namespace tessor {

struct Room;

// A room with all that stands in it and covers it. What the update pass derives is left out. Also what is kept of a
// room between two savings, and what room templates are.
Json SerializeRoom(const Room& room);
// Raises an error for a room that is damaged, or has a door or window that the catalogue doesn't know.
Ref<Room> ParseRoom(const Json& object);

}  // namespace tessor
