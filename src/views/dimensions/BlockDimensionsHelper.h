#pragma once
#include <vector>

namespace tessor {

enum class DimensioningType;
struct BoxObjectPositionInfo;
struct CoordinateSpace2d;
struct DimensionParameters;
struct LineDimensionedShape;
struct Room;
struct Segment;

// Computes the dimension lines that show where a mural or room object stands relative to the walls.
namespace BlockDimensionsHelper {

// The box's dimension lines in the plan: to the wall behind it, and to that wall's nearer end, or to both ends if the
// box stands square to it. Empty without a wall. Raises a NotImplementedError for DimensioningType::Lines.
std::vector<LineDimensionedShape> GetTopViewDimensionParameters(const Room& room, const BoxObjectPositionInfo& position,
                                                                DimensioningType type);

// The box's dimension lines in an elevation: two chains, along the wall's top edge and up its left edge. For
// DimensioningType::Sides they run to both sides of the box, otherwise to its middle.
std::vector<DimensionParameters> GetWallViewDimensionParameters(const CoordinateSpace2d& wallSpace,
                                                                const Segment& topSegment, const Segment& leftSegment,
                                                                const BoxObjectPositionInfo& position,
                                                                DimensioningType type);

}  // namespace BlockDimensionsHelper

}  // namespace tessor
