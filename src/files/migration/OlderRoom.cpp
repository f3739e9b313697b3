/*
 * Finds and rewrites parts of an older room's JSON for the migration steps. Tiles are reached
 * through the schemas, which are unpacked from their strings and packed again, and walls are
 * located through the knots at their ends.
 */
#include "files/migration/OlderRoom.h"

#include <nlohmann/json.hpp>

#include "files/BindingSerializer.h"
#include "math/measurements/Distance2.h"
#include "utility/Errors.h"

namespace tessor {

using namespace JsonExtensions;

namespace {

bool Names(const Json& knot, const char* key, int wallId) { return knot.contains(key) && ReadInt(knot, key) == wallId; }

// Whether the knot is the wall's start. A joint stores the ids of both its walls, an open end a single "wallId".
bool IsStart(const Json& knot, int wallId) {
  // A joint with the "previousWallId" 1 and the "nextWallId" 2 is the end of wall 1 and the start
  // of wall 2. "isEndKnot" is read only when "wallId" matches, so joints needn't have it.
  return Names(knot, "nextWallId", wallId) || (Names(knot, "wallId", wallId) && !ReadBool(knot, "isEndKnot"));
}
bool IsEnd(const Json& knot, int wallId) {
  return Names(knot, "previousWallId", wallId) || (Names(knot, "wallId", wallId) && ReadBool(knot, "isEndKnot"));
}

}  // namespace

void OlderRoom::RewriteSchemas(Json& room, const std::function<void(Json& schema)>& rewrite) {
  if (!room.is_structured()) return;
  for (auto& [key, value] : room.items()) {
    // Goes down until a key contains "Schema". That value must be a string with JSON in it, or an
    // error is raised. Schemas nested inside a schema aren't visited on their own.
    if (!room.is_object() || key.find("Schema") == std::string::npos) {
      RewriteSchemas(value, rewrite);
      continue;
    }
    Json schema = ParseJson(value.get<std::string>());
    rewrite(schema);
    value = WriteJson(schema);
  }
}

void OlderRoom::RewriteTiles(Json& room, const std::function<void(Json& metadata)>& rewrite) {
  RewriteSchemas(room, [&](Json& schema) {
    for (Json& tile : schema.at("Tiles")) rewrite(tile.at("Metadata"));
  });
}

void OlderRoom::Add(Json& object, const char* key, Json value) {
  if (object.contains(key))
    throw FormatError("A tile of the older project has the value \"" + std::string(key) + "\".");
  object[key] = std::move(value);
}

// The pointer leads into the list, so it must not be used after elements are added or removed.
// Elements up to the match need an "id".
Json* OlderRoom::Find(Json& list, int id) {
  for (Json& element : list)
    if (ReadInt(element, "id") == id) return &element;
  return nullptr;
}

bool OlderRoom::IsSide(const Json& side, const std::string& kind) {
  return ReadString(side, "type") == std::string(BindingSerializer::TypePrefix) + kind;
}

std::optional<OlderRoom::WallEnds> OlderRoom::FindWallEnds(const Json& room, int wallId) {
  std::optional<Float2> start, end;
  for (const Json& knot : room.at("wall-knots")) {
    // The first match counts for each end. Both tests run on every knot, since its two ends are
    // found independently, and a wall with just one of them gives no result.
    if (!start && IsStart(knot, wallId)) start = ReadLength2(knot, "location").ToMM();
    if (!end && IsEnd(knot, wallId)) end = ReadLength2(knot, "location").ToMM();
  }
  if (!start || !end) return {};
  return WallEnds{*start, *end};
}

}  // namespace tessor
