#pragma once
#include <cmath>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <string>

#include "files/FaceJson.h"
#include "files/RoomJson.h"

namespace tessor {

// Replaces each "area" in the JSON by its bounds and size, because a recomputed outline may start at another corner.
inline void SumUpOutlines(Json& value) {
  if (!value.is_structured()) return;
  if (value.contains("area")) {
    const Area area = ReadArea(value, "area");
    const Rectangle2D bounds = area.GetBounds();
    value["area"] = {bounds.X, bounds.Y, bounds.Width, bounds.Height, std::sqrt(area.CalculateArea())};
  }
  for (Json& part : value) SumUpOutlines(part);
}

// Everything that is saved of the room, as JSON with its outlines summed up.
inline std::string TextOf(const Room& room) {
  Json saved = SerializeRoom(room);
  SumUpOutlines(saved);
  return WriteJson(saved);
}

// Describes where two results of TextOf differ by more than the rounding of recomputed outlines; empty if nowhere.
inline std::string FindDifference(const std::string& a, const std::string& b) {
  constexpr double Tolerance = 0.1;  // mm
  const char *atA = a.c_str(), *atB = b.c_str();
  while (*atA && *atB) {
    char *endA, *endB;
    const double numberA = std::strtod(atA, &endA), numberB = std::strtod(atB, &endB);
    const bool areNumbers = endA != atA && endB != atB;
    if (areNumbers ? std::abs(numberA - numberB) > Tolerance : *atA != *atB) break;
    atA = areNumbers ? endA : atA + 1;
    atB = areNumbers ? endB : atB + 1;
  }
  const auto excerpt = [](const std::string& text, const char* at) {
    const size_t start = at - text.c_str();
    return text.substr(start < 60 ? 0 : start - 60, 90);
  };
  return !*atA && !*atB ? "" : excerpt(a, atA) + "\ninstead of\n" + excerpt(b, atB);
}

}  // namespace tessor
