#pragma once
#include <functional>
#include <optional>

#include "math/vectors/Float2.h"
#include "model/text/JsonValues.h"

// Helpers that several migration steps use on the JSON of an older room.
namespace tessor::OlderRoom {

// These call `rewrite` on every tiling schema of the room, or on the metadata of every tile. Each schema is stored as a
// JSON string of its own, which is parsed and written back.
void RewriteSchemas(Json& room, const std::function<void(Json& schema)>& rewrite);
void RewriteTiles(Json& room, const std::function<void(Json& metadata)>& rewrite);

// Raises a FormatError if the object has the key already.
void Add(Json& object, const char* key, Json value);

Json* Find(Json& list, int id);  // null if no element has this id

// Whether the parent or child of a binding is of this kind, such as "WallBindingParent".
bool IsSide(const Json& side, const std::string& kind);

struct WallEnds {
  Float2 Start, End;  // in millimetres
  Float2 Direction() const { return (End - Start).Normalize(); }
};
std::optional<WallEnds> FindWallEnds(const Json& room, int wallId);

}  // namespace tessor::OlderRoom
