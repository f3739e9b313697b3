/*
 * Opaque colours as red, green, blue and alpha, to compare pixels with.
 */
#pragma once
#include "math/vectors/Float4.h"

namespace tessor::engine {

inline constexpr Float4 Red{1, 0, 0, 1}, Blue{0, 0, 1, 1}, White{1, 1, 1, 1}, Grey{0.5f, 0.5f, 0.5f, 1};

}  // namespace tessor::engine
