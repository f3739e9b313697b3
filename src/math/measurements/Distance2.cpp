/*
 * Converts arrays of points to and from plain Float2 values, and does plane geometry by handing
 * the native millimetres to the Float2 functions and wrapping their results again.
 */
#include "math/measurements/Distance2.h"

#include "math/vectors/Float2Extensions.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {

std::vector<Distance2> Distance2::FromNativeArray(std::span<const Float2> points) {
  return SelectArray(points, [](Float2 point) { return FromNativeUnits(point); });
}

std::vector<Float2> Distance2::ToNativeArray(std::span<const Distance2> points) {
  return SelectArray(points, &Distance2::ToNativeUnits);
}

std::vector<Float2> Distance2::ToCmArray(std::span<const Distance2> points) {
  return SelectArray(points, &Distance2::ToCM);
}

// Turns a vector that lies on the x axis, so an angle of zero points along x.
Distance2 Distance2::InDirection(Angle angle, Distance distance) {
  return FromNativeUnits(Rotate(Float2(distance.ToNativeUnits(), 0), angle));
}

Distance2 Distance2::RotateAround(Distance2 around, Angle angle) const {
  // Unqualified, the name would find this member, which hides the free function for Float2.
  return FromNativeUnits(tessor::RotateAround(ToNativeUnits(), around.ToNativeUnits(), angle));
}

Distance Distance2::DistanceTo(Distance2 other) const {
  return Distance::FromNativeUnits(ToNativeUnits().DistanceTo(other.ToNativeUnits()));
}

Float2 Distance2::DirectionTo(Distance2 other) const { return (other - *this).ToNativeUnits().Normalize(); }

// Each axis is sorted by itself: (5, 1) and (2, 3) give (2, 1) and (5, 3), neither of which is an
// input point.
Range<Distance2> Distance2::SortComponents(Distance2 other) const {
  auto [min, max] = ToNativeUnits().SortComponents(other.ToNativeUnits());
  return {FromNativeUnits(min), FromNativeUnits(max)};
}

std::string Distance2::ToString() const { return "X: " + X.ToString() + ", Y: " + Y.ToString(); }

}  // namespace tessor
