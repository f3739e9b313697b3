#pragma once
#include <array>
#include <optional>

#include "math/numbers/AlgorithmProblemException.h"
#include "math/vectors/Float3.h"

namespace tessor {

// The tolerance for parallel lines where a caller has none of its own.
constexpr float ParallelLinesTestEpsilon = 1e-6f;

// An endless line in the plane (Float2) or in space (Float3).
template <IVector T>
struct LineN {
  T Direction;  // of length 1
  T SecondPoint;
  T Start;

  // The direction may have any length above 1e-5.
  LineN(const T& start, const T& direction) : Start(start) {
    if (direction.Length() <= 1e-5f) throw UnknownAlgorithmProblemException();
    Direction = direction.Normalize();
    SecondPoint = start + Direction;
  }
  static LineN FromPoints(const T& point1, const T& point2) { return {point1, point2 - point1}; }
  static std::optional<LineN> TryMakeFromPoints(const T& point1, const T& point2, float epsilon) {
    if (point1.EpsilonEquals(point2, epsilon)) return std::nullopt;
    return FromPoints(point1, point2);
  }

  // The point at this signed distance from the start.
  T CalculatePoint(float t) const { return Start + Direction * t; }
  T GetNearestPoint(const T& point) const {
    T v = Start - point;
    return point + (v - Direction * T::Dot(v, Direction));
  }

  // Not used by the planner:
  // Exists for Float2 only. Whole quarter turns give exact directions.
  static LineN FromAngleAndPoint(const Angle& angle, const T& point);
  // The signed distance from the start to the point's projection. It is computed from x, or from y if the direction's x
  // is within epsilon of 0.
  float TForPoint(const T& point, float epsilon) const {
    int i = std::abs(Direction[0]) <= epsilon ? 1 : 0;
    return (GetNearestPoint(point) - Start)[i] / Direction[i];
  }
  bool IsParallelTo(const LineN& other, float epsilon) const {
    return Direction.EpsilonEquals(other.Direction, epsilon) || Direction.EpsilonEquals(-other.Direction, epsilon);
  }
  LineN Shift(const T& by) const { return {Start + by, Direction}; }
  // A normalized line starts where its first coordinate is 0.
  bool IsNormalized(float epsilon) const { return std::abs(Start[0]) <= epsilon; }
  LineN Normalize(float epsilon) const {
    if (IsNormalized(epsilon)) return *this;
    std::array<float, T::Dimensions> crossing{};
    for (int i = 1; i < T::Dimensions; i++) crossing[i] = Start[i] - Start[0] * Direction[i] / Direction[0];
    return {T::Make(crossing), Direction};
  }
};

// Not used by the planner:
template <>
LineN<Float2> LineN<Float2>::FromAngleAndPoint(const Angle& angle, const Float2& point);

}  // namespace tessor
