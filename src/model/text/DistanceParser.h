#pragma once
#include <optional>
#include <string_view>

#include "math/measurements/Distance.h"

// Parses lengths as people type them, with the unit names of the current language. The results are clamped to
// Settings::DistanceMaximumValue.
namespace tessor::DistanceParser {

// Clamps the length to plus or minus Settings::DistanceMaximumValue.
Distance Limit(Distance length);

// "25", "-25 mm", "2,5 m", "5 1/2\"". Without a unit these are centimetres, or inches when the planner shows inches. A
// text of which only a part is a length, such as "8 ft", is none.
std::optional<Distance> TryParse(std::string_view text);
// Like TryParse, but raises an ArgumentError for a text that is no length.
Distance Parse(std::string_view text);
// "5", "3/4", "5 3/4", with or without a quote character or the name of the unit.
std::optional<Distance> TryParseFromInchesString(std::string_view text);

}  // namespace tessor::DistanceParser
