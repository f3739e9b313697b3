#pragma once
#include <optional>
#include <vector>

#include "views/dimensions/DimensionParameters.h"

// Two ways to deal with dimension lines that are shorter than `Settings::MinimumDimensionSize`.
namespace tessor {

namespace LengthParameterModifier {

// The lines without those that are too short.
std::vector<DimensionParameters> ProcessDimensionParameters(std::vector<DimensionParameters> lines);

// Not used by the planner:
// The line, or nothing if it is too short.
std::optional<DimensionParameters> ProcessDimensionParameter(const DimensionParameters& line);

}  // namespace LengthParameterModifier

namespace JoinParameterModifier {
// Not used by the planner:
// Joins each dimension line shorter than `Settings::MinimumDimensionSize` with the longer lines that continue it, and
// drops it if there are none. Joined lines come last in the result.
std::vector<DimensionParameters> JoinShortDimensions(const std::vector<DimensionParameters>& lines);

}  // namespace JoinParameterModifier

}  // namespace tessor
