#pragma once
#include <nlohmann/json.hpp>

#include "engine/services/Preferences.h"
#include "files/StringCompressor.h"
#include "model/text/JsonValues.h"
#include "utility/Base64.h"

namespace tessor {

// Makes the autosaved copy one of an older planner, which told the state of the room's project in another way.
inline void MakeCopyOlder() {
  const std::string copy = BytesFromBase64String(engine::Preferences::Get("autosave"));
  Json room = ParseJson(StringCompressor::Decompress(Bytes(copy.begin(), copy.end())));
  Json& project = room["Project"];
  project.erase("Contents");
  project["State"] = "as it was written once";
  const Bytes older = StringCompressor::Compress(WriteJson(room));
  engine::Preferences::Set("autosave", ToBase64String({reinterpret_cast<const char*>(older.data()), older.size()}));
}

}  // namespace tessor
