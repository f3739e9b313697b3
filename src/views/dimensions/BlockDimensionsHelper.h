#pragma once
#include <vector>

namespace tessor {

class DimensionRegistry;
enum class DimensioningType;
struct BoxObjectPositionInfo;
struct CoordinateSpace2d;
struct DimensionParameters;
struct LineDimensionedShape;
struct Segment;

// The lengths that say where a box stands.
namespace BlockDimensionsHelper {

// In the plan: to the nearest of the walls in the registry, and to the nearer one of its ends, or to both if the box
// stands square to it. None without a wall. Raises a NotImplementedError for DimensioningType::Lines.
std::vector<LineDimensionedShape> GetTopViewDimensionParameters(const DimensionRegistry& shapes,
                                                                const BoxObjectPositionInfo& position,
                                                                DimensioningType type);

// In an elevation: two chains of lengths, along the wall's top edge and up its left edge. They go to both sides of a
// box of the type Sides, and to the middle of any other.
std::vector<DimensionParameters> GetWallViewDimensionParameters(const CoordinateSpace2d& wallSpace,
                                                                const Segment& topSegment, const Segment& leftSegment,
                                                                const BoxObjectPositionInfo& position,
                                                                DimensioningType type);

}  // namespace BlockDimensionsHelper

}  // namespace tessor
