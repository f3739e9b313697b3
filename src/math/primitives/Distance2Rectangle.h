#pragma once
#include <array>
#include <optional>
#include <span>

#include "math/measurements/Distance2.h"
#include "math/primitives/BoundingBoxN.h"

namespace tessor {

// An axis-aligned rectangle on a plan.
struct Distance2Rectangle {
  Distance2 Maximum, Minimum;

  Distance2Rectangle() = default;
  // Takes any two opposite corners, in any order.
  Distance2Rectangle(Distance2 p1, Distance2 p2);
  static Distance2Rectangle Inflate(Distance2 center, Distance2 size) { return {center - size / 2, center + size / 2}; }
  // The smallest rectangle around the points; nothing if there are none.
  static std::optional<Distance2Rectangle> FromPoints(std::span<const Distance2> points);
  static Distance2Rectangle FromNative(const BoundingBoxN<Float2>& box) {
    return {Distance2::FromNativeUnits(box.Minimum), Distance2::FromNativeUnits(box.Maximum)};
  }
  BoundingBoxN<Float2> ToNative() const { return {Minimum.ToNativeUnits(), Maximum.ToNativeUnits()}; }

  bool operator==(const Distance2Rectangle&) const = default;

  Distance2 GetDimensions() const { return Maximum - Minimum; }
  Distance2 GetCenter() const { return Minimum + GetDimensions() / 2; }
  Distance Width() const { return GetDimensions().X; }
  Distance Height() const { return GetDimensions().Y; }
  Distance Area() const { return Width() * Height(); }
  Distance GetMaxExtent() const { return std::max(Width(), Height()); }
  // The corners, counterclockwise with y up, from the minimum.
  std::array<Distance2, 4> GetPolygon() const;

  // The rectangle with the same centre and both dimensions multiplied by the scale.
  Distance2Rectangle Scale(float scale) const { return Inflate(GetCenter(), GetDimensions() * scale); }
  // The smallest rectangle that holds this one and the point.
  Distance2Rectangle Combine(Distance2 point) const;
  // The factor by which this rectangle just fits into the given size.
  float CalculateScaleToFit(Distance2 fitTo) const;

  // Not used by the planner:
  // As FromPoints, but the rectangle is unbounded if there are no points.
  static Distance2Rectangle FromNativePoints(std::span<const Float2> points) {
    return FromNative(BoundingBoxN<Float2>::FromPoints(points));
  }
  Distance GetMinExtent() const { return std::min(Width(), Height()); }
};

}  // namespace tessor
