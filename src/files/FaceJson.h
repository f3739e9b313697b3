#pragma once
#include "geometry/shapes/Area.h"
#include "model/text/JsonValues.h"
#include "utility/Guid.h"

namespace tessor {

class ConstructionFace;
struct Construction;
struct RoomObjectData;

// Writes and reads faces with their regions, and catalogue objects, as the JSON of project files.

// A face's outline and plane aren't stored: the update pass derives them from the room.
Json WriteConstructionFace(const ConstructionFace& face);
Ref<ConstructionFace> ReadConstructionFace(Construction& owner, const Json& object, bool canJoin = true);

Json WriteRoomObjectData(const RoomObjectData& data);
Ref<RoomObjectData> ReadRoomObjectData(const Json& object);

// A list of ids, such as those of an element's attachments.
void WriteGuids(Json& object, std::string_view key, const std::vector<Guid>& ids);
std::vector<Guid> ReadGuids(const Json& object, std::string_view key);

void WriteArea(Json& object, std::string_view key, const Area& area);
// Returns an empty area for a text that is no valid outline, and adds that to the DamageReport.
Area ReadArea(const Json& object, std::string_view key);

}  // namespace tessor
