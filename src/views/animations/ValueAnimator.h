#pragma once
#include <functional>
#include <utility>

#include "math/vectors/Float4.h"
#include "utility/Errors.h"
#include "utility/NumberText.h"

namespace tessor {

// The value of an animated property at a time from 0, its start, to 1, its end.
template <class T>
using ValueAnimator = std::function<T(double time)>;

template <class T>
ValueAnimator<T> LinearAnimator(T start, T end) {
  return [start, end](double time) { return start * (1 - float(time)) + end * float(time); };
}

using EasingFunction = double (*)(double time);
constexpr double QuarticEase(double time) { return time * time * time * time; }

// Which end of a movement is slow.
enum class EasingMode { EaseIn = 0, EaseOut = 1, EaseInOut = 2 };

constexpr double Ease(double time, EasingFunction easing, EasingMode mode) {
  if (mode == EasingMode::EaseIn) return easing(time);
  if (mode == EasingMode::EaseOut) return 1 - easing(1 - time);
  return time < 0.5 ? easing(2 * time) / 2 : 1 - easing(2 * (1 - time)) / 2;
}

template <class T>
ValueAnimator<T> WithEase(ValueAnimator<T> animator, EasingFunction easing, EasingMode mode) {
  return [animator = std::move(animator), easing, mode](double time) { return animator(Ease(time, easing, mode)); };
}

// Not used by the planner:
// Animates only the alpha. The other channels are read from `getter` at each step, so they may change meanwhile.
inline ValueAnimator<Float4> ColorAlphaAnimator(std::function<Float4()> getter, float start, float end) {
  if (!(start >= 0 && start <= end && end <= 1))
    throw ArgumentError("Invalid range: [" + NumberText::Shortest(start) + ", " + NumberText::Shortest(end) + "]");
  return [getter = std::move(getter), alpha = LinearAnimator(start, end)](double time) {
    Float4 color = getter();
    color.W = alpha(time);
    return color;
  };
}
constexpr double LinearEase(double time) { return time; }
constexpr double QuadraticEase(double time) { return time * time; }

}  // namespace tessor
