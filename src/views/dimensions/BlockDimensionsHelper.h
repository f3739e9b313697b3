#pragma once
#include <vector>

namespace tessor {

class DimensionRegistry;
enum class DimensioningType;
struct BoxObjectPositionInfo;
struct LineDimensionedShape;

// The lengths that say where a box stands.
namespace BlockDimensionsHelper {

// In the plan: to the nearest of the walls in the registry, and to the nearer one of its ends, or to both if the box
// stands square to it. None without a wall. Raises a NotImplementedError for DimensioningType::Lines.
std::vector<LineDimensionedShape> GetTopViewDimensionParameters(const DimensionRegistry& shapes,
                                                                const BoxObjectPositionInfo& position,
                                                                DimensioningType type);

}  // namespace BlockDimensionsHelper

}  // namespace tessor
