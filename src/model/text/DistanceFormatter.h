#pragma once
#include <string>

#include "math/measurements/Distance.h"

// Formats lengths and areas for display, in the planner's units. Numbers are the same in every language, unit names are
// translated. An area is passed as a Distance whose millimetres stand for square millimetres.
namespace tessor::DistanceFormatter {

// With a unit: "56.7 cm", "567 mm", "1.25 m²", "13.45 sq ft". Inches always carry their mark: 48 1/2".
std::string GetCurrentUnitsDimensionString(Distance length, bool withUnit);
// In place of cm: mm with up to two decimals, since joints can be 1.5 mm wide.
std::string GetCurrentSmallUnitsDimensionString(Distance length, bool withUnit);
std::string GetCurrentUnitsAreaString(Distance area, bool withUnit);

std::string GetCMString(Distance length, bool withUnit);
std::string GetMMString(Distance length, bool withUnit);
std::string GetInchesString(Distance length);
std::string GetSquareMetersString(Distance area, bool withUnit);
std::string GetSquareFootString(Distance area, bool withUnit);

}  // namespace tessor::DistanceFormatter
