#pragma once
#include <vector>

#include "math/vectors/Float3.h"

namespace tessor {

// The band of least area between two rings that run side by side in the same direction, as flat quadrangles and
// triangles. Each of these polygons starts with a corner on `b` and goes on along `a`. The rings may have any numbers
// of corners.
std::vector<std::vector<Float3>> BridgeRings(const std::vector<Float3>& a, const std::vector<Float3>& b);

}  // namespace tessor
