#pragma once
#include "math/vectors/Float2.h"

namespace tessor {

constexpr bool IsZero(const Float2& v) { return v.X == 0 && v.Y == 0; }

// These turn counterclockwise for positive angles, with y up. Plain numbers are radians.
Float2 Rotate(const Float2& v, float radians);
Float2 Rotate(const Float2& v, const Angle& angle);
Float2 RotateAround(const Float2& v, const Float2& around, float radians);
Float2 RotateAround(const Float2& v, const Float2& around, const Angle& angle);

// The polar angle of v1 minus that of v2, from -180 to 180 degrees.
Angle GetAngle(const Float2& v1, const Float2& v2);

// Rounds to this many decimals, halves to even.
Float2 Round(const Float2& v, int digits);

}  // namespace tessor
