#pragma once
#include <vector>

#include "math/measurements/Distance2.h"

namespace tessor::PolygonBuilder {

// The corners of a rectangle that is turned about its centre. Unturned, they run counterclockwise with y up from the
// one at the largest x and the smallest y.
std::vector<Float2> MakeRectangle(Float2 center, Float2 size, Angle rotation = Angle::Zero);
std::vector<Distance2> MakeRectangle(Distance2 center, Distance2 size, Angle rotation = Angle::Zero);

}  // namespace tessor::PolygonBuilder
