#pragma once
#include <string>

#include "math/measurements/Distance.h"

// Lengths and areas as people read them, in the planner's units. Numbers are the same in every language, units are not.
// Areas are lengths in square millimetres.
namespace tessor::DistanceFormatter {

// With a unit: "56.7 cm", "567 mm", "1.25 m²", "13.45 sq ft". Inches always carry their mark: 48 1/2".
std::string GetCurrentUnitsDimensionString(Distance length, bool withUnit);
std::string GetCurrentSmallUnitsDimensionString(Distance length, bool withUnit);  // millimetres for centimetres
std::string GetCurrentUnitsAreaString(Distance area, bool withUnit);

std::string GetCMString(Distance length, bool withUnit);
std::string GetMMString(Distance length, bool withUnit);
std::string GetInchesString(Distance length);
std::string GetSquareMetersString(Distance area, bool withUnit);
std::string GetSquareFootString(Distance area, bool withUnit);

}  // namespace tessor::DistanceFormatter
