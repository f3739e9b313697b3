#pragma once
#include <vector>

#include "math/LineN.h"
#include "math/LineSegment.h"

namespace tessor {

// The lines on which the joints of a tiling lie, each once. In a bond every tile has a joint of its own, thousands on a
// large floor, but they line up.
std::vector<LineN<Float2>> GetJointLines(const std::vector<LineSegment>& joints);

}  // namespace tessor
