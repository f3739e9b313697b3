#pragma once
#include <numbers>
#include <vector>

#include "math/vectors/Float2Extensions.h"

// What works the same way on vectors of the plane and of space.
namespace tessor {

template <IVector T>
float DistanceTo(const T& vector, const T& other) {
  return T::Distance(vector, other);
}
template <IVector T>
constexpr float Dot(const T& vector, const T& other) {
  return T::Dot(vector, other);
}
// The unit direction, or zero when the points coincide.
template <IVector T>
T DirectionTo(const T& from, const T& to) {
  return (to - from).Normalize();
}

// Turns all items about `point`, by radians.
std::vector<Float2> RotateAround(std::span<const Float2> items, const Float2& point, float radians);

// Not used by the planner:
template <IVector T>
constexpr T Lerp(const T& vector, const T& other, float t) {
  return T::Lerp(vector, other, t);
}

template <IVector T>
constexpr float DistanceToSquared(const T& vector, const T& other) {
  return T::DistanceSquared(vector, other);
}
constexpr Float2 Inverse(const Float2& vector) { return 1.0f / vector; }

template <IVector T>
constexpr bool GreaterEqualByAllComponents(const T& vector, const T& other) {
  return T::All([](float x, float y) { return !(x < y); }, vector, other);
}

template <IVector T>
constexpr bool LessEqualByAllComponents(const T& vector, const T& other) {
  return GreaterEqualByAllComponents(other, vector);
}

// Despite its name, this is false for unit vectors less than a right angle apart, and true for all others.
template <IVector T>
bool PointInSameHalfSpace(const T& vector, const T& other) {
  return !(std::acos(double(T::Dot(vector, other))) < std::numbers::pi / 2);
}

template <IVector T>
std::vector<float> EnumerateComponents(const T& vector) {
  std::vector<float> components;
  for (int i = 0; i < T::Dimensions; i++) components.push_back(vector[i]);
  return components;
}

// Drops every item whose point, as told by the selector, is within epsilon of that of an item kept before it.
template <class Item, class Selector>
std::vector<Item> EliminateClose(const std::vector<Item>& items, Selector selector, float epsilon) {
  std::vector<Item> result;
  std::vector<std::decay_t<decltype(selector(items[0]))>> kept;
  for (const Item& item : items) {
    auto key = selector(item);
    bool isClose = false;
    for (const auto& other : kept) isClose = isClose || key.EpsilonEquals(other, epsilon);
    if (isClose) continue;
    result.push_back(item);
    kept.push_back(key);
  }
  return result;
}

// Keeps the first item and those whose points are within epsilon of the first one's.
template <class Item, class Selector>
std::vector<Item> EliminateNonCloseToFirst(const std::vector<Item>& items, Selector selector, float epsilon) {
  std::vector<Item> result;
  for (const Item& item : items)
    if (result.empty() || selector(items[0]).EpsilonEquals(selector(item), epsilon)) result.push_back(item);
  return result;
}

}  // namespace tessor
