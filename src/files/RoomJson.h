#pragma once
#include "model/text/JsonValues.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;

// The room as JSON, with all its elements and coverings but without what the update pass derives. Project files, room
// templates and the AutoSaveMonitor all use this form.
Json SerializeRoom(const Room& room);
// Raises an error for a room that is damaged, or has a door or window that the catalogue doesn't know.
Ref<Room> ParseRoom(const Json& object);

}  // namespace tessor
