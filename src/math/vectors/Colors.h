/*
 * Holds colours as red, green, blue and alpha, each from 0 to 1, and builds variants of them.
 */
#pragma once
#include "math/vectors/Float4.h"

// The named colours.
namespace tessor::Colors {

inline constexpr Float4 Black{0, 0, 0, 1};
inline constexpr Float4 Blue{0, 0, 1, 1};
inline constexpr Float4 Brown{0.5f, 0.3f, 0.2f, 1};
inline constexpr Float4 Green{0, 1, 0, 1};
inline constexpr Float4 Magenta{1, 0, 1, 1};
inline constexpr Float4 Red{1, 0, 0, 1};
inline constexpr Float4 White{1, 1, 1, 1};
inline constexpr Float4 Empty{0, 0, 0, 0};
inline constexpr Float4 Yellow{1, 1, 0, 1};
inline constexpr Float4 Orange{1, 0.8f, 0, 1};
inline constexpr Float4 Pink{0.86f, 0, 1, 1};

// Replaces the alpha and leaves the other components as they are, not multiplied by it.
constexpr Float4 WithAlpha(const Float4& color, float alpha) { return {color.XYZ(), alpha}; }
constexpr Float4 BlackAlpha(float alpha) { return WithAlpha(Black, alpha); }
// Counts from white: 0 is white, 0.2 gives 0.8 in each component, and 1 is black.
constexpr Float4 Gray(float darkness) { return {1 - darkness, 1 - darkness, 1 - darkness, 1}; }

}  // namespace tessor::Colors
