#pragma once
#include "math/measurements/Distance.h"
#include "math/primitives/LineSegment.h"

namespace tessor {

enum class OpeningType;
struct Wall;

// The default heights of new doors and windows, and the part of a wall in which they fit. Where one goes in the plan is
// found by views/wallfloor/AperturePlacement.h.
namespace AperturePlacementHelper {

// The default heights of an opening's lower and upper edge above the base of its host. A window that would come too
// near to the top is lowered. Doors stand on the floor.
Distance GetApertureMountingHeight(OpeningType apertureType, Distance apertureHeight, Distance aperturableHeight);
Distance GetApertureMountingHeightPoint(OpeningType apertureType, Distance apertureHeight, Distance aperturableHeight);

// The part of the wall's inner side, in mm of the plan, along which the wall has its full thickness: without the mitred
// ends.
LineSegment GetPlacableSegment(const Wall& wall);

}  // namespace AperturePlacementHelper

}  // namespace tessor
