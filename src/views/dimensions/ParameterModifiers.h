#pragma once
#include <optional>
#include <vector>

#include "views/dimensions/DimensionParameters.h"

// Two ways to deal with lines that are shorter than the smallest dimension.
namespace tessor {

namespace LengthParameterModifier {

// Leaves them out.
std::optional<DimensionParameters> ProcessDimensionParameter(const DimensionParameters& line);
std::vector<DimensionParameters> ProcessDimensionParameters(std::vector<DimensionParameters> lines);

}  // namespace LengthParameterModifier

namespace JoinParameterModifier {

// Joins each with the longer lines that continue it, and leaves it out if there are none. Joined lines come last.
std::vector<DimensionParameters> JoinShortDimensions(const std::vector<DimensionParameters>& lines);

}  // namespace JoinParameterModifier

}  // namespace tessor
