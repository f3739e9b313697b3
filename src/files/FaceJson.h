#pragma once
#include "geometry/shapes/Area.h"
#include "model/text/JsonValues.h"
#include "utility/Guid.h"

namespace tessor {

class ConstructionFace;
struct Construction;
struct RoomObjectData;

// Faces with what covers them, and catalogue objects, as project files hold them.

// Without the outline and the plane, which follow from the room.
Json WriteConstructionFace(const ConstructionFace& face);
Ref<ConstructionFace> ReadConstructionFace(Construction& owner, const Json& object, bool canJoin = true);

Json WriteRoomObjectData(const RoomObjectData& data);
Ref<RoomObjectData> ReadRoomObjectData(const Json& object);

// Ids, as elements have them of their attachments.
void WriteGuids(Json& object, std::string_view key, const std::vector<Guid>& ids);
std::vector<Guid> ReadGuids(const Json& object, std::string_view key);

void WriteArea(Json& object, std::string_view key, const Area& area);
// Empty for a text that makes no outline.
Area ReadArea(const Json& object, std::string_view key);

}  // namespace tessor
