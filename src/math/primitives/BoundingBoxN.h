#pragma once
#include <algorithm>
#include <initializer_list>
#include <optional>
#include <span>

#include "math/vectors/Float3.h"

namespace tessor {

// An axis-aligned box in the plane (Float2) or in space (Float3). The borders belong to it.
template <IVector T>
struct BoundingBoxN {
  T Maximum, Minimum;

  // The zero-sized box at the origin.
  constexpr BoundingBoxN() = default;
  // Takes any two opposite corners, in any order.
  constexpr BoundingBoxN(const T& minimum, const T& maximum) {
    auto sorted = minimum.SortComponents(maximum);
    Minimum = sorted.Min;
    Maximum = sorted.Max;
  }

  // The smallest box that holds the points. Without points it is the zero-sized box in space, but the unbounded box in
  // the plane.
  static BoundingBoxN FromPoints(std::span<const T> points);
  static BoundingBoxN FromPoints(std::initializer_list<T> points) {
    return FromPoints(std::span(points.begin(), points.size()));
  }
  static constexpr BoundingBoxN FromStartAndDimensions(const T& minimum, const T& dimensions) {
    return {minimum, minimum + dimensions};
  }
  static constexpr BoundingBoxN FromStartAndDimensions(float x, float y, float w, float h) {
    return {T(x, y), T(x + w, y + h)};
  }
  // The box of this size around a centre.
  static constexpr BoundingBoxN Inflate(const T& center, const T& dimensions) {
    return {center - dimensions * 0.5f, center + dimensions * 0.5f};
  }
  static constexpr BoundingBoxN Inflate(const T& center, float dimensions) { return Inflate(center, T(dimensions)); }

  bool operator==(const BoundingBoxN&) const = default;

  constexpr T GetDimensions() const { return Maximum - Minimum; }
  constexpr float GetMaxExtent() const { return Largest(GetDimensions()); }
  constexpr T GetCenter() const { return T::Lerp(Minimum, Maximum, 0.5f); }
  // The area or the volume.
  constexpr float Size() const { return Product(GetDimensions()); }

  constexpr BoundingBoxN Combine(const BoundingBoxN& other) const {
    return {Minimum.SortComponents(other.Minimum).Min, Maximum.SortComponents(other.Maximum).Max};
  }
  constexpr BoundingBoxN Combine(const T& point) const {
    return {Minimum.SortComponents(point).Min, Maximum.SortComponents(point).Max};
  }
  // GrowBy moves every side outwards by sizeDelta, ShrinkBy inwards.
  constexpr BoundingBoxN GrowBy(const T& sizeDelta) const { return {Minimum - sizeDelta, Maximum + sizeDelta}; }
  constexpr BoundingBoxN GrowBy(float sizeDelta) const { return GrowBy(T(sizeDelta)); }
  constexpr BoundingBoxN ShrinkBy(const T& sizeDelta) const { return GrowBy(-sizeDelta); }
  constexpr BoundingBoxN ShrinkBy(float sizeDelta) const { return GrowBy(-sizeDelta); }

  constexpr bool Contains(const T& point) const {
    return T::All([](float x, float min, float max) { return !(x < min) && !(x > max); }, point, Minimum, Maximum);
  }
  // Whether the boxes overlap, touch, or have a gap of at most epsilon between them.
  constexpr bool Intersects(const BoundingBoxN& box, float epsilon) const {
    return T::All(
        [epsilon](float min1, float max1, float min2, float max2) { return Overlap(min1, max1, min2, max2, epsilon); },
        Minimum, Maximum, box.Minimum, box.Maximum);
  }

  // Compares two intervals, each with min <= max.
  static constexpr bool Overlap(float min1, float max1, float min2, float max2, float epsilon) {
    return (min1 < min2 ? max1 - min2 : max2 - min1) >= -epsilon;
  }

  // Not used by the planner:
  constexpr float GetMinExtent() const { return -Largest(-GetDimensions()); }
  constexpr bool IsNormalized() const {
    return T::All([](float min, float max) { return !(min > max); }, Minimum, Maximum);
  }
  constexpr bool IsSubBoxOf(const BoundingBoxN& other) const {
    return other.Contains(Minimum) && other.Contains(Maximum);
  }
  // What the boxes have in common, or nothing for boxes that lie apart.
  constexpr std::optional<BoundingBoxN> TryGetIntersection(const BoundingBoxN& other) const {
    if (!Intersects(other, 0)) return std::nullopt;
    return BoundingBoxN(Minimum.SortComponents(other.Minimum).Max, Maximum.SortComponents(other.Maximum).Min);
  }
  constexpr float GetIntersectionSize(const BoundingBoxN& box) const { return Product(CommonLengths(box)); }
  constexpr float GetIntersectionMaxExtent(const BoundingBoxN& box) const { return Largest(CommonLengths(box)); }
  // The shortest way along one axis that moves this box off the other one.
  T CalculateIntersectionAvoidDirection(const BoundingBoxN& staticBox) const;
  // The range from the later start to the end of the interval that starts first.
  static constexpr Range<float> GetOverlap(float min1, float max1, float min2, float max2) {
    return min1 < min2 ? Range<float>{min2, max1} : Range<float>{min1, max2};
  }
  // How far the interval that starts first reaches beyond the start of the other one.
  static constexpr float GetOverlapLength(float min1, float max1, float min2, float max2) {
    if (!Overlap(min1, max1, min2, max2, 0)) return 0;
    return min1 < min2 ? max1 - min2 : max2 - min1;
  }
  std::string ToString() const {
    return "Minimum: " + Minimum.ToString() + ", Maximum: " + Maximum.ToString() +
           ", IsNormalized: " + (IsNormalized() ? "True" : "False");
  }

 private:
  static constexpr float Product(const T& v) {
    float product = 1;
    for (int i = 0; i < T::Dimensions; i++) product *= v[i];
    return product;
  }
  static constexpr float Largest(const T& v) {
    float largest = v[0];
    for (int i = 1; i < T::Dimensions; i++) largest = std::max(largest, v[i]);
    return largest;
  }
  // How long the range is that the boxes share on each axis.
  constexpr T CommonLengths(const BoundingBoxN& box) const {
    return T::Map([](float min1, float max1, float min2,
                     float max2) { return std::max(0.0f, std::min(max1, max2) - std::max(min1, min2)); },
                  Minimum, Maximum, box.Minimum, box.Maximum);
  }
};

template <IVector T>
BoundingBoxN<T> BoundingBoxN<T>::FromPoints(std::span<const T> points) {
  if (points.empty()) return {};
  BoundingBoxN box(points[0], points[0]);
  for (const T& point : points) box = box.Combine(point);
  return box;
}

// Coordinates that are NaN are passed over.
template <>
inline BoundingBoxN<Float2> BoundingBoxN<Float2>::FromPoints(std::span<const Float2> points) {
  constexpr float infinity = std::numeric_limits<float>::infinity();
  Float2 min(infinity), max(-infinity);
  for (const Float2& point : points) {
    min = Float2::Minimize(point, min);
    max = Float2::Maximize(point, max);
  }
  return {min, max};
}

// Not used by the planner:
template <IVector T>
T BoundingBoxN<T>::CalculateIntersectionAvoidDirection(const BoundingBoxN& staticBox) const {
  float components[T::Dimensions] = {};
  float best = std::numeric_limits<float>::infinity();
  for (int i = 0; i < T::Dimensions; i++) {
    float min = Minimum[i], max = Maximum[i], staticMin = staticBox.Minimum[i], staticMax = staticBox.Maximum[i];
    if (!Overlap(min, max, staticMin, staticMax, 0)) continue;
    float length = GetOverlapLength(min, max, staticMin, staticMax);
    if (!(std::abs(length) < best)) continue;
    std::fill_n(components, i, 0.0f);
    components[i] = min < staticMin ? -length : length;
    best = std::abs(length);
  }
  return T::Make(components);
}

}  // namespace tessor
