#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "math/numbers/MathF.h"

namespace tessor {

struct Float2;

// Comparisons with a tolerance, interpolation and angles, on plain numbers. Angles are in radians.
namespace MathHelper {

inline constexpr float Pi = MathF::PI;

// True up to a difference of exactly epsilon, and never for NaN.
constexpr bool EpsilonEquals(float f, float other, float epsilon) { return MathF::Abs(f - other) <= epsilon; }

constexpr float ToRadians(float angle) { return float(angle * 3.141592653589793) / 180; }

// angle1 - angle2. If one angle is above π/2 and the other below -π/2, the difference is taken the short way, across
// ±π.
float AngleDelta(float angle1, float angle2);
inline float AngleDeltaAbs(float angle1, float angle2) { return MathF::Abs(AngleDelta(angle1, angle2)); }

// The factor by which `size` just fits into `fitTo`; NaN when either ratio is.
float CalculateScaleToFit(const Float2& size, const Float2& fitTo);

// Not used by the planner:
constexpr bool IsNegative(float number) { return number < 0; }
constexpr bool IsPositive(float number) { return number > 0; }

// Whether d lies at most epsilon above a whole number.
inline bool IsIntegral(float d, float epsilon) { return EpsilonEquals(d, MathF::Floor(d), epsilon); }

// The maximum wins where it is below the minimum. NaN becomes the minimum.
template <class T>
constexpr T Clamp(T x, T min, T max) {
  T raised = x > min ? x : min;
  return raised < max ? raised : max;
}
constexpr float Lerp(float x, float y, float s) { return y * s + (1 - s) * x; }

// Returns toLow + (x - fromLow) * (length of the "from" range) / (length of the "to" range), so it doesn't map one
// range onto the other. Where a curve is split at s, Map(t, 0, 1, 0, s) = t / s is the place of t on the first piece.
constexpr float Map(float x, float fromLow, float fromHigh, float toLow, float toHigh) {
  return (x - fromLow) * ((fromHigh - fromLow) / (toHigh - toLow)) + toLow;
}
// Spreads the numbers evenly so that the smallest becomes `from` and the largest `to`.
std::vector<float> Map(std::span<const float> numbers, float from, float to);
constexpr float ToDegrees(float angle) { return angle / Pi * 180; }
// n! for n up to 20, the largest that fits into 64 bits.
int64_t Factorial(int n);
// How many ways there are to choose k of n things. Raises an error when that doesn't fit.
int64_t BinomialCoefficient(int n, int k);

}  // namespace MathHelper
}  // namespace tessor
