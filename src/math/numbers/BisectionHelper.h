#pragma once
#include <cstdint>
#include <functional>

// Searches for a number by narrowing an interval. A search that would never end raises an InvalidOperationError.
// Not used by the planner.
namespace tessor::BisectionHelper {

// `criteria` must hold at `start` and fail at `end`, which may lie below it. Returns the failing number nearest to
// where that changes, within epsilon, or `start` if the two are no further apart than that.
float BinarySearch(const std::function<bool(float)>& criteria, float start, float end, float epsilon);

// BinarySearch for a caller that knows no `end`: `startStep` is doubled until `criteria` fails that far from `start`.
float BinarySearchOpen(const std::function<bool(float)>& criteria, float start, float startStep, float epsilon);

// On which side of the target f may lie at the number that Bisection returns.
enum class BisectionConstraint : int32_t { DontCare = 0, NotGreater = 1, NotLess = 2 };

// Where f, which rises from start to end, comes within half of epsilon of the target. If f jumps over the target, the
// result is the number beside the jump; if f never reaches it, `start` or `end`.
float Bisection(const std::function<float(float)>& f, float target, float epsilon, float start, float end,
                BisectionConstraint constraint);

// Bisection for a caller that knows no `end`: it first searches from `start` for an interval that holds the target.
float Bisection(const std::function<float(float)>& f, float target, float epsilon, float start,
                BisectionConstraint constraint);

}  // namespace tessor::BisectionHelper
