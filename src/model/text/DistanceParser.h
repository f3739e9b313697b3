#pragma once
#include <optional>
#include <string_view>

#include "math/measurements/Distance.h"

// Reads lengths as people type them, with the units of the current language. Longer ones than the settings allow become
// the longest that they do.
namespace tessor::DistanceParser {

// The nearest length that can be typed, with either sign.
Distance Limit(Distance length);

// "25", "25 mm", "2,5 m", "5 1/2\"". Without a unit these are centimetres, or inches when the planner shows inches.
std::optional<Distance> TryParse(std::string_view text);
// The same; raises an ArgumentError for anything else.
Distance Parse(std::string_view text);
// "5", "3/4", "5 3/4", with or without a quote character.
std::optional<Distance> TryParseFromInchesString(std::string_view text);

}  // namespace tessor::DistanceParser
