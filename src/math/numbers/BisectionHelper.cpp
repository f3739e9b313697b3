/*
 * Finds numbers by halving an interval whose two ends lie on different sides of the answer. The
 * searches that lack an end first walk outwards until they have passed the answer, then hand the
 * interval to the search that narrows it. The callbacks are called repeatedly and must give the
 * same answer for the same number, because earlier results decide which half is kept.
 */
#include "math/numbers/BisectionHelper.h"

#include <cmath>

#include "utility/Errors.h"

namespace tessor {
namespace {

void RequireFinite(float number) {
  if (!std::isfinite(number)) throw InvalidOperationError("The search has no end.");
}

}  // namespace

float BisectionHelper::BinarySearch(const std::function<bool(float)>& criteria, float start, float end, float epsilon) {
  // Written as a negation so that NaN also returns here.
  if (!(std::abs(end - start) > epsilon)) return start;
  float low = start, high = end;
  while (std::abs(high - low) > epsilon) {
    float middle = low + (high - low) * 0.5f;
    if (middle == low || middle == high) break;  // adjacent floats can be further apart than epsilon
    (criteria(middle) ? low : high) = middle;
  }
  return high;
}

float BisectionHelper::BinarySearchOpen(const std::function<bool(float)>& criteria, float start, float startStep,
                                        float epsilon) {
  // A step of zero would never leave `start`, and the doubling below would go on forever.
  if (!(std::abs(startStep) > epsilon * 0.5f)) return start;
  float step = startStep;
  // With a start of 0, a step of 1 and a criteria of x < 5, this tests 1, 2, 4 and 8, then
  // searches between 0 and 8.
  while (criteria(start + step)) {
    step *= 2;
    RequireFinite(start + step);
  }
  return BinarySearch(criteria, start, start + step, epsilon);
}

float BisectionHelper::Bisection(const std::function<float(float)>& f, float target, float epsilon, float start,
                                 float end, BisectionConstraint constraint) {
  float low = start, high = end;
  while (true) {
    float middle = low + (high - low) * 0.5f;
    if (middle == low || middle == high) return constraint == BisectionConstraint::NotLess ? high : low;
    float value = f(middle);
    bool fits = constraint == BisectionConstraint::DontCare ||
                (constraint == BisectionConstraint::NotGreater ? value <= target : value >= target);
    if (fits && std::abs(value - target) < epsilon * 0.5f) return middle;
    (value < target ? low : high) = middle;
  }
}

float BisectionHelper::Bisection(const std::function<float(float)>& f, float target, float epsilon, float start,
                                 BisectionConstraint constraint) {
  float value = f(start);
  if (std::abs(value - target) <= epsilon) return start;
  // Doubling or halving a number at zero gets nowhere, so the walk begins one epsilon beside it.
  float x = std::abs(start) < epsilon ? start + epsilon : start;
  const bool isBelow = value < target;
  // Looks for the other end of the interval by doubling or halving `next` until f passes the target. Where halving no
  // longer changes f, `next` changes its sign, so that the search can cross zero.
  float next = isBelow ? x * 2 : x * 0.5f, nextValue = f(next);
  while ((nextValue < target) == isBelow) {
    bool isStalled = std::abs(nextValue - value) < epsilon, grows = isBelow == (next > 0);
    x = next;
    value = nextValue;
    // Growing moves a positive number up but a negative one down, so the sign of `next` decides
    // whether to double or halve.
    next *= grows ? 2 : isStalled ? -0.5f : 0.5f;
    RequireFinite(next);
    if (next == 0) throw InvalidOperationError("The search has no end.");
    nextValue = f(next);
  }
  if (std::abs(value - target) <= epsilon) return x;
  // The last two numbers enclose the target, and their order is chosen so that f rises from the
  // first to the second.
  return isBelow ? Bisection(f, target, epsilon, x, next, constraint)
                 : Bisection(f, target, epsilon, next, x, constraint);
}

}  // namespace tessor
