#pragma once
#include <cmath>

// Mathematical functions in single precision. Those that have no exact result run in double precision and are
// rounded once, so that every platform gets the same bits. Angles are in radians.
namespace tessor::MathF {

inline constexpr float PI = 3.1415927f;

constexpr float Abs(float f) { return std::abs(f); }

inline float Sin(float f) { return float(std::sin(double(f))); }
inline float Cos(float f) { return float(std::cos(double(f))); }
inline float Tan(float f) { return float(std::tan(double(f))); }
inline float Acos(float f) { return float(std::acos(double(f))); }
inline float Atan2(float y, float x) { return float(std::atan2(double(y), double(x))); }
inline float Log10(float f) { return float(std::log10(double(f))); }

inline float Floor(float f) { return std::floor(f); }

// Rounds to 0 to 15 decimals, halves to even.
float Round(float f, int digits);

// Min and Max give b where either number is NaN.
constexpr float Min(float a, float b) { return a < b ? a : b; }
constexpr float Max(float a, float b) { return a > b ? a : b; }

// Unlike MathHelper::Clamp, this leaves NaN as it is.
constexpr float Clamp(float value, float min, float max) { return value < min ? min : value > max ? max : value; }

// Not used by the planner:
inline float Atan(float f) { return float(std::atan(double(f))); }
inline float Pow(float x, float y) { return float(std::pow(double(x), double(y))); }
inline float Sqrt(float f) { return std::sqrt(f); }
inline float Ceiling(float f) { return std::ceil(f); }

}  // namespace tessor::MathF
