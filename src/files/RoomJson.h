#pragma once
#include "model/text/JsonValues.h"
#include "utility/Errors.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;

// The catalogue lacks a door or window of the room, or can't be read. The room itself may be sound.
struct UnknownOpeningError : Error {
  using Error::Error;
};

// The room as JSON, with all its elements and coverings but without what the update pass derives. Project files, room
// templates and the AutoSaveMonitor all use this form.
Json SerializeRoom(const Room& room);
// Raises an error for a room that is damaged, and an UnknownOpeningError for one whose openings can't be built.
Ref<Room> ParseRoom(const Json& object);
// The same for a room with which somebody goes on: in a project, or in a copy that is restored. Which of its lengths
// were measured isn't stored, so all of them count as measured.
Ref<Room> ParseMeasuredRoom(const Json& object);

}  // namespace tessor
